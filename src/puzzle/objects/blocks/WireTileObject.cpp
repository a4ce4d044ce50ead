/*
 * Posts with the same group id form one gate, and the post at index 0 of the group owns a single
 * collider that holds the beams of the whole gate. SetupCollider creates it, ApplyMove lays the
 * beams anew after a post has moved, and OnDisposed passes the end of one post on to the group.
 */
#include "puzzle/objects/blocks/WireTileObject.h"
#include "puzzle/grid/GameMath.h"
#include "puzzle/playfield/Playfield.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"

namespace zarn {

WireTileObject::WireTileObject(Type type, IntVec2 pos, int health, int groupId)
    : TileObject(type, pos, Directions::Right, health)
{
    SetGroupId(groupId);
}

void WireTileObject::SetupCollider(const GameGrid& grid)
{
    TileObject::SetupCollider(grid);
    const TileObjectGroup* gate = grid.FindTileObjectGroup(GetGroupId());
    // Posts other than the first stop here, and so does a lone post. With three posts the first
    // gets one collider with two bands.
    if (!gate || gate->GetObject(0) != this || gate->GetObjects().size() < 2)
        return;
    m_beams
        = std::make_unique<SegmentCollider>(this, SegmentCollider::Style{.width = grid.GetHexColliderSize() - grid.GetHexColliderSphereCastSize()});
    PlaceBeams(grid);
}

void WireTileObject::PlaceBeams(const GameGrid& grid)
{
    // Without this, the bands of the old positions would stay beside the new ones.
    m_beams->Clear();
    const std::vector<TileObject*>& posts = grid.FindTileObjectGroup(GetGroupId())->GetObjects();
    for (std::size_t i = 1; i < posts.size(); i++)
        m_beams->AddBand(GridUtils::HexToCoord(posts[i - 1]->GetTilePos()), GridUtils::HexToCoord(posts[i]->GetTilePos()));
}

std::vector<GameCollider*> WireTileObject::GetColliders() const
{
    std::vector<GameCollider*> colliders = TileObject::GetColliders();
    if (m_beams)
        colliders.push_back(m_beams.get());
    return colliders;
}

bool WireTileObject::Filter(const GameCollider& collider, Type shot) const
{
    // Relies on the gate types standing in a row in the enumeration: LaserGateColor1 gives 1, the
    // next one 2.
    const int color = static_cast<int>(GetTileObjectType()) - static_cast<int>(Type::LaserGateColor1) + 1;
    return &collider == m_beams.get() && (shot == Type::RainbowBubble || GetColorCode(shot) == color);
}

void WireTileObject::ApplyMove(const GameGrid& grid)
{
    TileObject::ApplyMove(grid);
    const TileObjectGroup* gate = grid.FindTileObjectGroup(GetGroupId());
    WireTileObject* firstPost = gate ? dynamic_cast<WireTileObject*>(gate->GetObject(0)) : nullptr;
    if (firstPost && firstPost->m_beams)
        firstPost->PlaceBeams(grid);
}

void WireTileObject::OnDisposed(Playfield& playfield)
{
    TileObject::OnDisposed(playfield);
    if (const TileObjectGroup* gate = playfield.GetGrid().FindTileObjectGroup(GetGroupId()))
        for (TileObject* post : gate->GetObjects())
            post->Dispose(playfield, GetDisposeReason());
    // The collision has to let go of the collider before the reset destroys it.
    if (m_beams)
        playfield.GetCollision().RemoveCollider(*m_beams);
    m_beams.reset();
}

}
