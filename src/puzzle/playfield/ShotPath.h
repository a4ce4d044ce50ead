#pragma once
#include "engine/core/Describe.h"
#include "engine/core/Geometry.h"
#include "foundation/IntVec2.h"
#include "puzzle/tiles/TileObjectType.h"
#include <array>
#include <span>
#include <vector>

namespace zarn {

class TileObject;

// What happens at a point of a shot's path.
enum class PathEvent {
    Nothing = 0,
    Start = 1,
    Bounce = 2,
    SideBounce = 3,
    // The bubble left through the bottom of the play area.
    ShotOutsideBounds = 4,
    ChangeDirection = 5,
    EnterPortal = 6,
    ExitPortal = 7,
    // It met a portal for the second time and is gone.
    Vanish = 8,
    DealDamagePassing = 9,
    DealSecondaryTirloExplosion = 10,
    Hit = 11,
    FlyOver = 12,
    CollectItem = 13,
    SnapRubberWire = 14,
    End = 15,
};
BOOST_DESCRIBE_ENUM(PathEvent, Nothing, Start, Bounce, SideBounce, ShotOutsideBounds, ChangeDirection, EnterPortal, ExitPortal, Vanish,
    DealDamagePassing, DealSecondaryTirloExplosion, Hit, FlyOver, CollectItem, SnapRubberWire, End)

struct PathPoint {
    // The bubble's center; at a portal's entry the point where it touches.
    engine::Vec2 coord = {};
    engine::Vec2 normal = {};
    PathEvent pathEvent = PathEvent::Nothing;
    TileObject* collisionObject = nullptr;
    // The wire whose band or beam was touched.
    TileObject* indirectCollisionObject = nullptr;

    bool HitSomething() const;
};

// The way of one bubble from the catapult to where it ends.
class ShotPath {
public:
    using PathEvent = zarn::PathEvent;
    using PathPoint = zarn::PathPoint;

    void AddPoint(const PathPoint& point) { m_pathPoints.push_back(point); }
    void Reset() { m_pathPoints.clear(); }

    const std::vector<PathPoint>& GetPathPoints() const { return m_pathPoints; }
    // It leads somewhere: from a start over at least one event to an end.
    bool IsValid() const;
    bool HitSomething() const;
    bool IsOutsideBounds() const;
    // The cell in which the bubble settles, or GridUtils::InvalidPos.
    IntVec2 GetHitHex() const;
    // The first object that the bubble touched, even if it only bounced off.
    TileObject* GetTileObjectCollidedWith() const;
    // Everything along the way but the wires that were cut, in order.
    std::vector<TileObject*> GetTilesFromShotPath() const;
    // Without the points that lie too close together to be drawn.
    std::vector<PathPoint> GetAimLineSegmentPoints() const;

private:
    std::vector<PathPoint> m_pathPoints;
};

// How a path's aim line looks.
enum class LineStyle {
    Normal = 0,
    DrisBooster = 1,
    UmbekBooster = 2,
    TriskaMain = 3,
    TriskaSide = 4,
    PirraBooster = 5,
    BorumBooster = 6,
    Rainbow = 7,
};
BOOST_DESCRIBE_ENUM(LineStyle, Normal, DrisBooster, UmbekBooster, TriskaMain, TriskaSide, PirraBooster, BorumBooster, Rainbow)

// One bubble of a shot.
struct ShotPathResult {
    ShotPath path;
    TileObjectType bubbleType = TileObjectType::Empty;
    LineStyle style = LineStyle::Normal;
};

// All bubbles of a shot: one, or three that fly side by side. The next calculation uses the results again, so whoever needs a
// path for longer copies it.
class ShotPathResultCollection {
public:
    static constexpr int MAX_RESULTS = 3;

    ShotPathResult& AttachNext(TileObjectType bubbleType, LineStyle style);
    void Reset();

    std::span<const ShotPathResult> GetResults() const { return {m_results.data(), m_count}; }
    bool HitSomething() const;
    bool IsOutsideBounds() const;
    // Whether it can be shot at all.
    bool IsValid() const;

private:
    std::array<ShotPathResult, MAX_RESULTS> m_results;
    std::size_t m_count = 0;
};

}
