#pragma once
#include "foundation/IntVec2.h"
#include "puzzle/grid/Directions.h"
#include "puzzle/tiles/Modifiers.h"
#include "puzzle/tiles/TileObjectType.h"

namespace zarn {

class GameGrid;
class TileObject;

// Everything that a level tells about one of its tiles. Tiles made during play need only a type and a cell.
struct TileObjectSpec {
    TileObjectType type = TileObjectType::Empty;
    IntVec2 pos = {};
    Directions direction = Directions::Right;
    Modifiers modifier = Modifiers::None;
    int variant = 0;
    int groupId = 0;
    // Above 0 a bubble hangs over its cell, as those do that were just shot.
    int layer = 0;
};

class ITileObjectFactory {
public:
    virtual ~ITileObjectFactory() = default;

    // Puts the new object on the grid. A type that fills two cells makes two objects, of which the first is given back.
    virtual TileObject& CreateTileObject(const TileObjectSpec& spec, GameGrid& grid) = 0;
};

}
