/*
 * Each hit on a live object ends in Dispose, whatever health is left. Dispose asks Ignite whether
 * the reason sets it off, and if so calls Explode after the base disposal.
 */
#include "puzzle/objects/explosives/ExplodingTileObject.h"
#include "puzzle/grid/GridUtils.h"

namespace zarn {

ExplodingTileObject::ExplodingTileObject(Type type, IntVec2 pos, const Charge& charge, Modifiers modifier)
    : BreakableTileObject(type, pos, Directions::Right, 1, modifier)
    , Explosive(*this, charge.damage, charge.igniteReasons)
    , m_explosionRadius(charge.radius)
{
}

void ExplodingTileObject::ApplyDamage(TileObject*, Playfield& playfield, int damage)
{
    if (IsDisposed())
        return;
    SetHealth(GetHealth() - damage);
    // Must be set before the call below, which reads it. When another reason ignites the object
    // without a hit, the base disposal gets None.
    m_originalDisposeReason = DisposeReasons::Damaged;
    Dispose(playfield, DisposeReasons::Damaged);
}

void ExplodingTileObject::Dispose(Playfield& playfield, DisposeReasons reason)
{
    if (IsDisposed())
        return;
    if (!Ignite(reason))
        return BreakableTileObject::Dispose(playfield, reason);
    BreakableTileObject::Dispose(playfield, m_originalDisposeReason);
    Explode(playfield);
}

void ExplodingTileObject::AppendBlast(const Playfield&, std::vector<IntVec2>& tiles) const
{
    GridUtils::AppendHexesInRadius(GetTilePos(), m_explosionRadius, tiles);
}

}
