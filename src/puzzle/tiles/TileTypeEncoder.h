#pragma once
#include "puzzle/tiles/TileObjectType.h"
#include <vector>

// Levels and some design data name tile types by stored codes, which never change, while the values in play may.
namespace zarn::TileTypeEncoder {

// A negative code is logged and read as Empty. Throws std::invalid_argument for a code that means no type.
TileObjectType Decode(int encodedValue);
std::vector<TileObjectType> Decode(const std::vector<int>& encodedValues);

// Throws std::invalid_argument for a type that is never stored.
int Encode(TileObjectType type);

}
