#pragma once
#include "engine/core/Json.h"
#include "puzzle/tiles/TileObjectType.h"

namespace zarn {

// A type of tile in design data, which name it or give its stored code.
struct StoredTileType {
    TileObjectType type = TileObjectType::Empty;
};
void FromJson(const engine::json::value& from, StoredTileType& to, const engine::JsonPlace& place);
engine::json::value ToJson(const StoredTileType& from);

}
