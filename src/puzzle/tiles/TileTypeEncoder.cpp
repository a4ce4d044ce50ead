/*
 * Translates between stored codes and types by the storedCode column of TILE_TYPES, which Decode
 * searches and Encode reads directly.
 */
#include "puzzle/tiles/TileTypeEncoder.h"
#include "engine/core/Log.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <stdexcept>

namespace zarn::TileTypeEncoder {

namespace {

// Stood for a tile that the game no longer has.
constexpr int RUBBER_BAND = 36;

}

TileObjectType Decode(int encodedValue)
{
    // This has to come before the search, where -1 would equal NOT_STORED and find BoosterShot5.
    if (encodedValue < 0) {
        engine::LogError("Unsupported tile type version " + std::to_string(encodedValue));
        return TileObjectType::Empty;
    }
    // Stored codes take precedence over values in play. 17 is found here as GroupObject; 7 belongs
    // to no row and falls through to the value 7, which is GroupObject too.
    for (int type = 0; type < TILE_TYPE_COUNT; type++)
        if (TILE_TYPES[static_cast<std::size_t>(type)].storedCode == encodedValue)
            return static_cast<TileObjectType>(type);
    // Codes that were never given to a type stand for the value in play.
    if (encodedValue < TILE_TYPE_COUNT && encodedValue != RUBBER_BAND)
        return static_cast<TileObjectType>(encodedValue);
    throw std::invalid_argument("no tile type has the stored code " + std::to_string(encodedValue));
}

std::vector<TileObjectType> Decode(const std::vector<int>& encodedValues)
{
    std::vector<TileObjectType> types;
    for (const int value : encodedValues)
        types.push_back(Decode(value));
    return types;
}

int Encode(TileObjectType type)
{
    const int code = GetInfo(type).storedCode;
    if (code == TileTypeInfo::NOT_STORED)
        throw std::invalid_argument("tile type " + std::string(engine::GetEnumeratorName(type)) + " has no stored code");
    return code;
}

}
