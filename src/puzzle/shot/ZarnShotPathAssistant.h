#pragma once
#include "engine/core/Geometry.h"
#include "foundation/Flags.h"
#include "foundation/IntVec2.h"
#include "puzzle/playfield/GameCollider.h"
#include "puzzle/tiles/TileObjectType.h"
#include <optional>
#include <unordered_map>

namespace zarn {

class Playfield;
class ShotPath;
class ZarnShotPathCalculator;

enum class AssistanceResult { NoNeedForAssistance, AssistanceWasUsed, NoPathFoundToTarget };

// The player touches the place where the bubble shall go. When the straight aim does not lead there, this looks for one that does. The
// search for a difficult place goes on with every update of the aim, and what was found is kept as long as it is true.
class ZarnShotPathAssistant {
public:
    ZarnShotPathAssistant(ZarnShotPathCalculator& pathCalculator, Playfield& playfield);

    // The path is the one that the direction leads to. Leaves the best path in the calculator's output, and the way there in the direction.
    AssistanceResult DetermineAssistedShot(
        const ShotPath& path, TileObjectType bubbleType, engine::Vec2 cursorPosition, float maxShotAngle, engine::Vec2& shotDirection);
    void ClearCache();

private:
    // How a path can reach its target: it ends there, or beside it, or flies over the touched point.
    enum class TouchMode { DirectHitToTarget = 1, DirectHitToNeighbour = 2, FlyPathTouches = 4, DirectHitOrFlyPathTouch = 5, Any = 7 };
    friend constexpr bool IsSetOfFlags(TouchMode) { return true; }

    // Angles are counted clockwise from the left, in radians.
    struct Search {
        std::optional<float> angle;
        int failures = 0;
    };

    struct AimingCache {
        // Where the player's own aims have led.
        std::unordered_map<IntVec2, float> manuallyFoundHitAngles;
        std::unordered_map<IntVec2, Search> assistedHits;
        std::unordered_map<IntVec2, Search> assistedPassThroughs;
    };

    // What the player wants now.
    struct Aim {
        engine::Vec2 cursorPosition;
        // Straight to the cursor.
        float angle = 0;
        float minAngle = 0;
        float maxAngle = 0;
    };

    // The free cells around the touched one, the nearest first.
    std::vector<IntVec2> FindCellsBeside(IntVec2 touched) const;
    // Leaves the path that was found in the calculator's output.
    std::optional<float> FindPathToTarget(IntVec2 target, bool pathShouldEndAtTarget);
    std::optional<float> TryAngles(IntVec2 target, bool pathShouldEndAtTarget, int failures);
    std::optional<float> GetAngleFromOtherSearches(IntVec2 target, bool pathShouldEndAtTarget) const;
    bool TouchesTarget(const ShotPath& path, IntVec2 target, TouchMode touchMode) const;
    bool FliesOverCursor(const ShotPath& path) const;

    ZarnShotPathCalculator& m_hostPathCalculator;
    Playfield& m_playfield;
    float m_cursorRadius;
    Aim m_aim;
    AimingCache m_cache;
    // What the cache is true for.
    TileObjectType m_bubbleType = TileObjectType::Empty;
    int m_collisionRevision = 0;
};

}
