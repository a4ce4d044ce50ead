#pragma once
#include "foundation/IntVec2.h"
#include <optional>
#include <span>
#include <vector>

namespace zarn {

class IGameRandom;
class Playfield;
class TileObject;

// What all rewards and boosters do that turn tiles on the grid into others.
namespace TileReplacement {

// One of the cells, if possible none next to a cell taken before. Takes two numbers from the random source unless there is no cell.
std::optional<IntVec2> PickCellApart(const std::vector<IntVec2>& cells, std::span<const IntVec2> taken, IGameRandom& random);

// After the new objects were created where the old ones are: the old ones leave, and shots hit the new ones.
void Finish(Playfield& playfield, std::span<TileObject* const> replaced, std::span<TileObject* const> created);

}

}
