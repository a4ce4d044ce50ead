#pragma once
#include "puzzle/objects/explosives/ExplodingTileObject.h"

namespace zarn {

// Blasts along a line: its row, its column, or upwards from a mortar. Columns end where the player's view ends.
class ShapedExplodingTileObject : public ExplodingTileObject {
public:
    using ExplodingTileObject::ExplodingTileObject;

protected:
    void AppendBlast(const Playfield& playfield, std::vector<IntVec2>& tiles) const override;
};

}
