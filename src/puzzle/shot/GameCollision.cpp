/*
 * Finds what a flying bubble touches. Colliders are gathered from the grid's objects, and a second
 * list narrows them to those inside the clip rect; only that list and the four sides are tested
 * for hits. Adding, removing and changing the clip rect keep both lists in step. The pointers are
 * borrowed, so a collider has to be removed before its object destroys it.
 */
#include "puzzle/shot/GameCollision.h"
#include "engine/core/Log.h"
#include "puzzle/grid/GameGrid.h"
#include "puzzle/tiles/TileObject.h"
#include <algorithm>

namespace zarn {

using engine::Vec2;

GameCollision::GameCollision(float hexColliderSize, float sphereCastSize)
    : m_sideInset(hexColliderSize - sphereCastSize)
{
}

void GameCollision::SetClipRect(const engine::Rect& clipRect)
{
    m_clipRect = clipRect;
    m_collidersInsideClipRect.clear();
    std::ranges::copy_if(m_allColliders, std::back_inserter(m_collidersInsideClipRect), [this](const GameCollider* c) { return IsInside(*c); });
    RefreshSides();
}

void GameCollision::RefreshSides()
{
    // Only left and right move inwards. With a collider size of 0.5 and a cast size of 0.4, each
    // moves by 0.1.
    const float left = m_clipRect.min.x + m_sideInset;
    const float right = m_clipRect.max.x - m_sideInset;
    const float bottom = m_clipRect.min.y;
    const float top = m_clipRect.max.y;
    m_sides.Clear();
    // Up, right, down and back: clockwise, so the normals look inwards, and each wall starts where
    // the last ended, as joined walls must.
    m_sides.AddSegment({left, bottom}, {left, top});
    m_sides.AddSegment({left, top}, {right, top});
    m_sides.AddSegment({right, top}, {right, bottom});
    m_sides.AddSegment({right, bottom}, {left, bottom});
}

void GameCollision::SetupColliders(GameGrid& grid)
{
    // Emptied first, because setting up an object may destroy the collider that the lists still
    // point to.
    m_allColliders.clear();
    m_collidersInsideClipRect.clear();
    for (TileObject* t : grid.GetTileObjects())
        t->SetupCollider(grid);
    for (TileObject* t : grid.GetTileObjects())
        for (GameCollider* collider : t->GetColliders())
            AddCollider(*collider);
}

void GameCollision::AddCollider(GameCollider& collider)
{
    // Dead colliders and those already listed are ignored, so adding twice does no harm.
    if (!collider.IsAlive() || std::ranges::find(m_allColliders, &collider) != m_allColliders.end())
        return;
    m_allColliders.push_back(&collider);
    if (IsInside(collider))
        m_collidersInsideClipRect.push_back(&collider);
}

void GameCollision::RemoveCollider(GameCollider& collider)
{
    if (std::erase(m_allColliders, &collider) == 0)
        engine::LogWarning("Tried to remove collider from GameCollisions but collider did not exist");
    std::erase(m_collidersInsideClipRect, &collider);
}

template <class Visit> void GameCollision::ForEachHit(TileObjectType shot, Vec2 start, Vec2 end, float radius, Visit visit) const
{
    CollisionHit hit;
    // Each listed collider needs a host, which is asked whether the shot passes. The sides have
    // none and are therefore tested apart, after the others.
    for (const GameCollider* collider : m_collidersInsideClipRect)
        if (collider->IsAlive() && !collider->GetHost()->Filter(*collider, shot) && collider->Collide(start, end, radius, hit))
            visit(hit);
    if (m_sides.Collide(start, end, radius, hit))
        visit(hit);
}

std::optional<CollisionHit> GameCollision::FindCollision(TileObjectType shot, Vec2 start, Vec2 end, float radius) const
{
    std::optional<CollisionHit> nearest;
    ForEachHit(shot, start, end, radius, [&nearest](const CollisionHit& hit) {
        // On equal distance the earlier hit stays, so an object wins over a side.
        if (!nearest || hit.distance < nearest->distance)
            nearest = hit;
    });
    return nearest;
}

std::span<const CollisionHit> GameCollision::FindCollisions(TileObjectType shot, Vec2 start, Vec2 end, float radius)
{
    // The buffer is used again, so the returned span holds only until the next call.
    m_hits.clear();
    ForEachHit(shot, start, end, radius, [this](const CollisionHit& hit) { m_hits.push_back(hit); });
    std::ranges::stable_sort(m_hits, {}, &CollisionHit::distance);
    return m_hits;
}

}
