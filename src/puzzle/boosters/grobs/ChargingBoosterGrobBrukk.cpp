/*
 * Hits the tiles that the throwing base class finds, without creating new ones.
 */
#include "puzzle/boosters/grobs/ChargingBoosterGrobBrukk.h"
#include "puzzle/playfield/Playfield.h"

namespace zarn {

void ChargingBoosterGrobBrukk::ExecuteShot(Playfield& playfield)
{
    std::vector<TileObject*> items;
    for (const IntVec2 target : FindTargets(playfield))
        items.push_back(playfield.GetGrid().GetTileObjectAtPosition(target));
    // Announced before the damage, so listeners get the tiles as they were before the hit.
    playfield.GetEvents().BoosterLaunched(items, ShotLaunchReason::GrobShotBrukk);
    for (TileObject* t : items)
        t->ApplyDamage(nullptr, playfield, playfield.GetBoosterShotValues().booster2ExplosionDamage);
}

}
