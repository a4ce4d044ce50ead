/*
 * Looks up how a kind of tile is shown; a kind missing from the table is logged and gets the
 * dummy, never a null.
 */
#include "gridview/TileViewConfig.h"
#include "engine/core/Log.h"
#include "engine/core/RecordCode.h"

template struct engine::Record<zarn::TileViewConfig>;

namespace zarn {

const TileViewTemplate& TileViewConfig::GetTemplateForTileObjectType(TileObjectType type) const
{
    if (const auto found = tiles.find(type); found != tiles.end())
        return found->second;
    engine::LogWarning("No template exists for the tile object type " + std::string(engine::GetEnumeratorName(type)));
    return dummy;
}

}
