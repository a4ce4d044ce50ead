/*
 * Reads a tile type from JSON, given as a string or as a stored number, and writes back the type
 * itself.
 */
#include "puzzle/tiles/StoredTileType.h"
#include "engine/core/RecordCode.h"
#include "puzzle/tiles/TileTypeEncoder.h"
#include <stdexcept>

namespace zarn {

void FromJson(const engine::json::value& from, StoredTileType& to, const engine::JsonPlace& place)
{
    if (from.is_string())
        return engine::ReadValue(from, to.type, place);
    int code = 0;
    engine::ReadValue(from, code, place);
    // Decode's exception becomes a failure at this JSON place; negative codes do not throw.
    try {
        to.type = TileTypeEncoder::Decode(code);
    } catch (const std::invalid_argument& error) {
        place.Fail(error.what());
    }
}

engine::json::value ToJson(const StoredTileType& from) { return engine::WriteValue(from.type); }

}
