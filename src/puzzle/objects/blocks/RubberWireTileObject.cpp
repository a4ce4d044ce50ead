/*
 * Strings rubber bands between the posts of a group. In SetupCollider each post looks up its
 * successor by index, links both ways and owns the band to it, so the successor has to be in the
 * group by then. Moves and removals then touch two bands: the post's own and the one owned by the
 * post before.
 */
#include "puzzle/objects/blocks/RubberWireTileObject.h"
#include "puzzle/playfield/Playfield.h"

namespace zarn {

RubberWireTileObject::RubberWireTileObject(Type type, IntVec2 pos, int health, int groupId)
    : TileObject(type, pos, Directions::Right, health)
{
    SetGroupId(groupId);
}

void RubberWireTileObject::SetupCollider(const GameGrid& grid)
{
    TileObject::SetupCollider(grid);
    const TileObjectGroup* posts = grid.FindTileObjectGroup(GetGroupId());
    // The cast passes a null on, so a post without a successor ends up without a band.
    RubberWireTileObject* next = posts ? dynamic_cast<RubberWireTileObject*>(posts->GetObject(GetIndexInGroup() + 1)) : nullptr;
    if (!next || next->IsDisposed())
        return;
    m_next = next;
    next->m_previous = this;
    m_band
        = std::make_unique<SegmentCollider>(this, SegmentCollider::Style{.width = grid.GetHexColliderSize() - grid.GetHexColliderSphereCastSize()});
    PlaceBand();
}

void RubberWireTileObject::PlaceBand()
{
    // A band exists only once m_next is set, so this check also guards the access below.
    if (!m_band)
        return;
    m_band->Clear();
    m_band->AddBand(GridUtils::HexToCoord(GetTilePos()), GridUtils::HexToCoord(m_next->GetTilePos()));
}

std::vector<GameCollider*> RubberWireTileObject::GetColliders() const
{
    std::vector<GameCollider*> colliders = TileObject::GetColliders();
    if (m_band)
        colliders.push_back(m_band.get());
    return colliders;
}

void RubberWireTileObject::ApplyMove(const GameGrid& grid)
{
    TileObject::ApplyMove(grid);
    PlaceBand();
    if (m_previous)
        m_previous->PlaceBand();
}

void RubberWireTileObject::OnDisposed(Playfield& playfield)
{
    TileObject::OnDisposed(playfield);
    RemoveWire(playfield);
}

void RubberWireTileObject::RemoveWire(Playfield& playfield)
{
    RemoveBand(playfield);
    if (m_previous)
        m_previous->RemoveBand(playfield);
}

void RubberWireTileObject::RemoveBand(Playfield& playfield)
{
    // The collision comes first, since the reset destroys the band. Without a band nothing
    // happens, so a post can still be disposed of after its wire has snapped.
    if (m_band)
        playfield.GetCollision().RemoveCollider(*m_band);
    m_band.reset();
}

}
