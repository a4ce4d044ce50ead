/*
 * Gives a rubber block one closed outline of four segments. For a pair, the first half owns the
 * outline and the second passes its moves on, so the halves have to be joined before SetupCollider
 * runs.
 */
#include "puzzle/objects/blocks/RubberTileObject.h"
#include "puzzle/grid/GameMath.h"
#include "puzzle/grid/GridUtils.h"
#include "puzzle/playfield/Playfield.h"

namespace zarn {

void RubberTileObject::SetupCollider(const GameGrid&)
{
    if (GetFirstHalf())
        return;
    m_sides = std::make_unique<SegmentCollider>(this, SegmentCollider::Style{.hasCircularEnds = true});
    PlaceSides();
}

std::vector<GameCollider*> RubberTileObject::GetColliders() const
{
    if (!m_sides)
        return {};
    return {m_sides.get()};
}

void RubberTileObject::ApplyMove(const GameGrid& grid)
{
    // The halves move one after the other, and the sides go around both.
    if (GetFirstHalf())
        GetFirstHalf()->ApplyMove(grid);
    else if (m_sides)
        PlaceSides();
}

void RubberTileObject::OnDisposed(Playfield& playfield)
{
    if (!m_sides)
        return;
    // The collision is told first, as the reset destroys the collider.
    playfield.GetCollision().RemoveCollider(*m_sides);
    m_sides.reset();
}

void RubberTileObject::PlaceSides()
{
    const engine::Vec2 here = GridUtils::HexToCoord(GetTilePos());
    const engine::Vec2 there = GetSecondHalf() ? GridUtils::HexToCoord(GetSecondHalf()->GetTilePos()) : here;
    // A single block uses (-1, 0), so its corners lie about 0.87 HexSize to either side and half a
    // HexSize above and below. For a pair this points from the second cell to the first, and the
    // negated corner vectors give the far end.
    const engine::Vec2 outwards = GetSecondHalf() ? (here - there).GetNormalized() : engine::Vec2{-1, 0};
    const engine::Vec2 toCorner = GameMath::Rotate(outwards * GridUtils::HexSize, -30);
    const engine::Vec2 toOtherCorner = GameMath::Rotate(outwards * GridUtils::HexSize, 30);

    const engine::Vec2 corners[] = {here + toCorner, here + toOtherCorner, there - toCorner, there - toOtherCorner};
    m_sides->Clear();
    // The remainder closes the ring: segment 3 runs from corner 3 to corner 0.
    for (std::size_t i = 0; i < std::size(corners); i++)
        m_sides->AddSegment(corners[i], corners[(i + 1) % std::size(corners)]);
}

}
