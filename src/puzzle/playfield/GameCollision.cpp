/*
 * Sweeps a circle or a thin line and reports which colliders and sides it meets. Changes to the
 * colliders or the clip rectangle raise m_revision, and the next query rebuilds the sorted
 * m_targets in RefreshTargets only if that number has moved. The queries share ForEachHit, which
 * walks the list, drops what a cheap circle test rules out and hands real hits to a visitor.
 * FindCollision keeps the nearest one, FindCollisions sorts them all into m_hits.
 */
#include "puzzle/playfield/GameCollision.h"
#include "engine/core/Log.h"
#include "puzzle/playfield/DebugVisualization.h"
#include "puzzle/playfield/GameGrid.h"
#include "puzzle/playfield/TileObject.h"
#include <algorithm>
#include <limits>

namespace zarn {

using engine::Vec2;

namespace {

constexpr float NO_LIMIT = std::numeric_limits<float>::infinity();

}

GameCollision::GameCollision(float hexColliderSize, float sphereCastSize)
    : m_sideInset(hexColliderSize - sphereCastSize)
{
}

void GameCollision::SetClipRect(const engine::Rect& clipRect)
{
    if (clipRect == m_clipRect)
        return;
    m_clipRect = clipRect;
    // Only left and right move inwards: with an inset of 0.4, a rectangle from 0 to 10 gets its
    // sides at 0.4 and 9.6.
    m_sides.SetArea({{clipRect.min.x + m_sideInset, clipRect.min.y}, {clipRect.max.x - m_sideInset, clipRect.max.y}});
    OnColliderChanged();
}

void GameCollision::SetupColliders(GameGrid& grid)
{
    // AddCollider turns away colliders that still carry a link, so the old links are cut first,
    // before the objects make their colliders anew.
    for (GameCollider* collider : m_allColliders)
        collider->m_collision = nullptr;
    m_allColliders.clear();
    for (TileObject* t : grid.GetTileObjects())
        t->SetupCollider(grid);
    for (TileObject* t : grid.GetTileObjects())
        for (GameCollider* collider : t->GetColliders())
            AddCollider(*collider);
    // Needed when the grid brings no colliders: AddCollider then raises nothing, and m_targets
    // would keep the old pointers.
    OnColliderChanged();
}

void GameCollision::AddCollider(GameCollider& collider)
{
    if (!collider.IsAlive() || collider.m_collision)
        return;
    collider.m_collision = this;
    m_allColliders.push_back(&collider);
    OnColliderChanged();
}

void GameCollision::RemoveCollider(GameCollider& collider)
{
    if (std::erase(m_allColliders, &collider) == 0)
        engine::LogWarning("Tried to remove collider from GameCollisions but collider did not exist");
    collider.m_collision = nullptr;
    OnColliderChanged();
}

void GameCollision::RefreshTargets()
{
    if (m_revisionOfTargets == m_revision)
        return;
    m_revisionOfTargets = m_revision;
    m_targets.clear();
    // The order is taken before sorting, so it still tells which collider was added first when two
    // hits tie.
    for (const GameCollider* collider : m_allColliders)
        if (const engine::Rect box = collider->GetBoundingBox(); collider->IsAlive() && box.Overlaps(m_clipRect))
            m_targets.push_back({box.GetCenter(), collider->GetReach(), collider, static_cast<int>(m_targets.size())});
    std::ranges::stable_sort(m_targets, {}, [](const Target& target) { return target.center.y - target.reach; });
}

// The limit is read again for each target: FindCollision passes nearest.distance, so a nearer hit
// shortens the rest of the search.
template <class Visit> void GameCollision::ForEachHit(TileObjectType shot, Vec2 start, Vec2 end, float radius, const float& limit, Visit visit)
{
    // More than any rounding, so that the glance passes over nothing that the collider would report.
    constexpr float TOLERANCE = 0.001F;
    RefreshTargets();
    const Vec2 direction = (end - start).GetNormalized();
    CollisionHit hit;
    for (const Target& target : m_targets) {
        const Vec2 way = target.center - start;
        // Straight up with limit 5 and radius 0.5, a target 7 above the start with reach 1 is met
        // at about 5.5 at the earliest, which ends the loop.
        const float reach = target.reach + radius + TOLERANCE;
        // On its way up the shot has been stopped before it comes here, and before all that follow.
        if (direction.y > 0 && way.y - reach > direction.y * limit)
            break;
        // For direction (0, 1) and way (2, 5), ahead is 5 and aside is -2, so a reach of 1.5
        // passes over the target.
        const float ahead = engine::Dot(direction, way);
        const float aside = direction.x * way.y - direction.y * way.x;
        if (std::abs(aside) > reach || ahead < -reach || ahead - reach > limit)
            continue;
        if (target.collider->GetHost()->Filter(*target.collider, shot) || !target.collider->Collide(start, end, radius, hit))
            continue;
        hit.order = target.order;
        visit(hit);
    }
    // The sides get the highest order, so a tile at the same distance comes first. They are tested
    // even after the loop broke off.
    hit.order = static_cast<int>(m_targets.size());
    if (m_sides.Collide(start, end, radius, hit))
        visit(hit);
}

std::optional<CollisionHit> GameCollision::FindCollision(TileObjectType shot, Vec2 start, Vec2 end, float radius)
{
    CollisionHit nearest{.distance = NO_LIMIT};
    ForEachHit(shot, start, end, radius, nearest.distance, [&nearest](const CollisionHit& hit) {
        if (hit.IsBefore(nearest))
            nearest = hit;
    });
    if (!nearest.collidee)
        return std::nullopt;
    return nearest;
}

std::optional<CollisionHit> GameCollision::FindCollision(TileObjectType shot, Vec2 start, Vec2 end)
{
    // The search runs past the end and is cut afterwards: on a line of length 3, a nearest hit at
    // 4 gives nothing.
    const std::optional<CollisionHit> hit = FindCollision(shot, start, end, 0);
    return hit && hit->distance <= engine::Distance(start, end) ? hit : std::nullopt;
}

std::span<const CollisionHit> GameCollision::FindCollisions(TileObjectType shot, Vec2 start, Vec2 end, float radius)
{
    m_hits.clear();
    ForEachHit(shot, start, end, radius, NO_LIMIT,
        [this](const CollisionHit& hit) { m_hits.insert(std::ranges::upper_bound(m_hits, hit, &CollisionHit::IsBefore), hit); });
    return m_hits;
}

void GameCollision::DebugDraw(DebugVisualization& drawing, float width) const
{
    constexpr engine::Color GREEN{0, 1, 0};
    constexpr engine::Color GREY{0.5F, 0.5F, 0.5F};
    constexpr engine::Color CYAN{0, 1, 1};
    for (const GameCollider* collider : m_allColliders) {
        const engine::Rect box = collider->GetBoundingBox();
        collider->DebugDraw(drawing, m_debugViewOffset, GREEN, width);
        drawing.AddDebugRect({box.min + m_debugViewOffset, box.max + m_debugViewOffset}, GREY);
    }
    // They lie nowhere until the play area is set.
    if (m_clipRect != engine::Rect())
        m_sides.DebugDraw(drawing, m_debugViewOffset, CYAN, width);
}

}
