#pragma once
#include "puzzle/playfield/GameCollider.h"
#include "puzzle/tiles/TileObjectType.h"
#include <optional>

namespace zarn {

class GameGrid;
struct DebugVisualization;

// Tells what a flying bubble touches first. It knows the colliders of all tile objects and the sides of the play area, and tests
// those that lie inside of it. Colliders belong to their tile objects.
class GameCollision {
public:
    // The radius of an ordinary tile and that of a flying bubble.
    GameCollision(float hexColliderSize, float sphereCastSize);
    GameCollision(const GameCollision&) = delete;
    GameCollision& operator=(const GameCollision&) = delete;

    // Until the play area is set, nothing is hit.
    void SetClipRect(const engine::Rect& clipRect);
    const engine::Rect& GetClipRect() const { return m_clipRect; }

    // Starts again with the colliders of all objects on the grid, which they make anew.
    void SetupColliders(GameGrid& grid);
    // A collider that is known already, or whose host is disposed, changes nothing.
    void AddCollider(GameCollider& collider);
    void RemoveCollider(GameCollider& collider);
    void OnColliderChanged() { m_revision++; }

    // Differs as soon as a shot could meet anything else than before.
    int GetRevision() const { return m_revision; }

    // Some colliders let some types of shots through. Of several hits at the same distance the collider added first counts.
    std::optional<CollisionHit> FindCollision(TileObjectType shot, engine::Vec2 start, engine::Vec2 end, float radius);
    // The same for a thin line, which sees nothing beyond its end.
    std::optional<CollisionHit> FindCollision(TileObjectType shot, engine::Vec2 start, engine::Vec2 end);
    // Every hit, the nearest first. The list is used again by the next call.
    std::span<const CollisionHit> FindCollisions(TileObjectType shot, engine::Vec2 start, engine::Vec2 end, float radius);

    // For developers: all colliders with their boxes, and the sides. With a width, where the center of such a bubble is stopped.
    void DebugDraw(DebugVisualization& drawing, float width = 0) const;
    // From the colliders to where the level is drawn.
    void SetDebugViewOffset(engine::Vec2 offset) { m_debugViewOffset = offset; }

private:
    // A collider inside of the play area, with a circle around all of it, so that most can be passed over at a glance.
    struct Target {
        engine::Vec2 center;
        float reach = 0;
        const GameCollider* collider = nullptr;
        // In which the colliders were added.
        int order = 0;
    };

    void RefreshTargets();
    // Visits hits as long as they may lie nearer than the limit, which the visitor may lower.
    template <class Visit> void ForEachHit(TileObjectType shot, engine::Vec2 start, engine::Vec2 end, float radius, const float& limit, Visit visit);

    std::vector<GameCollider*> m_allColliders;
    // By their lowest points, so that a shot from below meets the nearest ones first and passes over the others.
    std::vector<Target> m_targets;
    std::vector<CollisionHit> m_hits;
    engine::Rect m_clipRect;
    EdgeOfScreenCollider m_sides;
    // How far the sides lie inside of the play area, so that a bubble turns when its edge reaches the screen's.
    float m_sideInset;
    engine::Vec2 m_debugViewOffset;
    int m_revision = 0;
    int m_revisionOfTargets = -1;
};

}
