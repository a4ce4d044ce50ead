#pragma once
#include "puzzle/playfield/TileObject.h"

namespace zarn {

// Hangs in the air until a shot passes by; it can be caught from further away than a bubble can be hit.
class FloatingCollectibleTileObject : public TileObject {
public:
    FloatingCollectibleTileObject(Type type, IntVec2 pos, float relativeRadius)
        : TileObject(type, pos)
        , m_relativeRadius(relativeRadius)
    {
    }

    void SetupCollider(const GameGrid& grid) override { SetupCircleCollider(grid, m_relativeRadius); }

private:
    float m_relativeRadius;
};

}
