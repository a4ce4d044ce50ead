#pragma once
#include "puzzle/tiles/ITileObjectFactory.h"
#include <span>

// A stored cell is one number that holds the tile's type code, direction, variant and modifier.
namespace zarn::TileDataEncoder {

// The only layout so far. Files of version 0 use it too.
inline constexpr int Version = 1;

// Numbers too large for their place lose their upper bits. Throws std::invalid_argument for a type that is never stored.
int Encode(const TileObjectSpec& tile);
// Everything but the cell and the group. Throws std::invalid_argument for a newer version, and for data that means no tile.
TileObjectSpec Decode(int data, int version = Version);
// Brings stored cells of any version to the newest one.
int Convert(int data, int version);
void Convert(std::span<int> data, int version);

}
