/*
 * Gives a bubble a health of 1 and reports lost health as popped, whatever the source.
 */
#include "puzzle/objects/blocks/BubbleTileObject.h"

namespace zarn {

BubbleTileObject::BubbleTileObject(Type type, IntVec2 pos, Modifiers modifier)
    : TileObject(type, pos, modifier)
{
    SetHealth(1);
}

void BubbleTileObject::ApplyDamage(TileObject*, Playfield& playfield, int damage) { LoseHealth(playfield, damage, DisposeReasons::Popped); }

}
