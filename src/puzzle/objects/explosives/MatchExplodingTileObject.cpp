/*
 * When the reason ignites it, the bubble goes through its normal disposal first and then damages
 * what its pattern reaches. Any other reason disposes it without a blast.
 */
#include "puzzle/objects/explosives/MatchExplodingTileObject.h"
#include "puzzle/tiles/ExplosionPattern.h"

namespace zarn {

MatchExplodingTileObject::MatchExplodingTileObject(Type type, IntVec2 pos, int health, const Charge& charge)
    : TileObject(type, pos, Directions::Right, health)
    , Explosive(*this, charge.damage, charge.igniteReasons)
    , m_explosionPattern(charge.pattern)
{
}

void MatchExplodingTileObject::Dispose(Playfield& playfield, DisposeReasons reason)
{
    if (IsDisposed())
        return;
    const bool explodes = Ignite(reason);
    TileObject::Dispose(playfield, reason);
    if (!explodes)
        return;
    // Not DamageAffectedObjects, which would leave the delay set on the objects after the hit.
    for (TileObject* t : FindAffectedObjects(playfield)) {
        t->SetDistanceFromDamageSource(GetDistanceFromDamageSource());
        // Passes on its current damage value, which SetExplosionDamage may have changed since
        // construction.
        t->ApplyDamage(this, playfield, GetExplosionDamage());
        // What survives is not late for its next hit.
        t->SetDistanceFromDamageSource(0);
    }
}

void MatchExplodingTileObject::AppendBlast(const Playfield&, std::vector<IntVec2>& tiles) const
{
    ExplosionPattern::AppendPattern(GetTilePos(), m_explosionPattern, tiles);
}

}
