/*
 * Lets the usual replacement finish, then sets off the bombs.
 */
#include "puzzle/boosters/grobs/ChargingBoosterGrobDunmo.h"
#include "puzzle/playfield/TileObject.h"

namespace zarn {

void ChargingBoosterGrobDunmo::DisposeReplacedTiles(Playfield& playfield, std::span<TileObject* const> replaced, std::span<TileObject* const> thrown)
{
    ChargingBoosterThrowingGrob::DisposeReplacedTiles(playfield, replaced, thrown);
    // Damage equal to its own health is meant to use up each bomb.
    for (TileObject* bomb : thrown)
        bomb->ApplyDamage(nullptr, playfield, bomb->GetHealth());
}

}
