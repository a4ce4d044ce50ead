/*
 * Packs a tile into one int and unpacks it again with the same masks and shifts. Older cells are
 * brought up to date by a round trip through Decode and Encode. A version above Version is refused
 * before any bit is read.
 */
#include "puzzle/level/TileDataEncoder.h"
#include "puzzle/tiles/TileTypeEncoder.h"
#include <stdexcept>

namespace zarn::TileDataEncoder {

namespace {

constexpr int TYPE_MASK = 0xFFF;
constexpr int DIRECTION_MASK = 0x7;
// Direction 2 and variant 3 add 2 * 4096 + 3 * 65536 = 204800 to the type code; bit 15 stays
// unused.
constexpr int DIRECTION_SHIFT = 12;
constexpr int VARIANT_MASK = 0xF;
constexpr int VARIANT_SHIFT = 16;
constexpr int MODIFIER_MASK = 0xFF;
constexpr int MODIFIER_SHIFT = 20;

}

int Encode(const TileObjectSpec& tile)
{
    return (TileTypeEncoder::Encode(tile.type) & TYPE_MASK) | (static_cast<int>(tile.direction) & DIRECTION_MASK) << DIRECTION_SHIFT
        | (tile.variant & VARIANT_MASK) << VARIANT_SHIFT | (static_cast<int>(tile.modifier) & MODIFIER_MASK) << MODIFIER_SHIFT;
}

TileObjectSpec Decode(int data, int version)
{
    if (version > Version)
        throw std::invalid_argument("Unsupported tile data version (" + std::to_string(version) + ")");
    const int direction = data >> DIRECTION_SHIFT & DIRECTION_MASK;
    // Three bits can hold up to 7, so the value is checked before the cast.
    if (direction >= static_cast<int>(DIRECTIONS.size()))
        throw std::invalid_argument("tile data " + std::to_string(data) + " has no direction");
    return {.type = TileTypeEncoder::Decode(data & TYPE_MASK),
        .direction = static_cast<Directions>(direction),
        .modifier = static_cast<Modifiers>(data >> MODIFIER_SHIFT & MODIFIER_MASK),
        .variant = data >> VARIANT_SHIFT & VARIANT_MASK};
}

int Convert(int data, int version) { return version == Version ? data : Encode(Decode(data, version)); }

void Convert(std::span<int> data, int version)
{
    // Works in place, so cells before one that throws are already converted.
    for (int& cell : data)
        cell = Convert(cell, version);
}

}
