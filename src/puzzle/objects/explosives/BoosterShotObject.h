#pragma once
#include "puzzle/playfield/TileObject.h"

namespace zarn {

// What a booster shot leaves where it lands: it hangs over the grid, explodes in the next pass of the turn and is gone.
class BoosterShotObject : public TileObject {
public:
    BoosterShotObject(Type type, IntVec2 pos);

    bool UpdatePostCascade(Playfield& playfield) override;
};

}
