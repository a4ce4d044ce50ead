#pragma once
#include "puzzle/playfield/TileObject.h"

namespace zarn {

// A plain, glue or rainbow bubble. Whatever hits it makes it pop.
class BubbleTileObject : public TileObject {
public:
    BubbleTileObject(Type type, IntVec2 pos, Modifiers modifier);

    void ApplyDamage(TileObject* source, Playfield& playfield, int damage) override;
};

}
