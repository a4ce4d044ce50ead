/*
 * Gives a walking enemy a blast on its way out. Dispose asks the Explosive part whether the reason
 * ignites it, lets the walking part leave the board, and only then damages the cells that
 * AppendBlast collects around its tile position.
 */
#include "puzzle/objects/movers/ExplodingEnemyTileObject.h"
#include "puzzle/grid/GridUtils.h"

namespace zarn {

ExplodingEnemyTileObject::ExplodingEnemyTileObject(Type type, IntVec2 pos, int health, const Charge& charge)
    : OneTileMovingEnemyTileObject(type, pos, health)
    , Explosive(*this, charge.damage, charge.igniteReasons)
    , m_explosionRadius(charge.radius)
{
}

void ExplodingEnemyTileObject::Dispose(Playfield& playfield, DisposeReasons reason)
{
    if (IsDisposed())
        return;
    // The answer is taken before the base class runs, since it decides which reason is passed on.
    const bool explodes = Ignite(reason);
    // Like every explosive it leaves without a reason if anything but damage set it off.
    OneTileMovingEnemyTileObject::Dispose(playfield, explodes ? reason & DisposeReasons::Damaged : reason);
    if (explodes)
        DamageAffectedObjects(playfield);
}

void ExplodingEnemyTileObject::AppendBlast(const Playfield&, std::vector<IntVec2>& tiles) const
{
    GridUtils::AppendHexesInRadius(GetTilePos(), m_explosionRadius, tiles);
}

}
