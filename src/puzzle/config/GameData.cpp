#include "puzzle/config/GameData.h"
#include "engine/core/Log.h"
#include "engine/core/RecordCode.h"

template struct engine::Record<zarn::EngineConfig>;
template struct engine::Record<zarn::ZarnScoringConfig>;
template struct engine::Record<zarn::BonusSpawnConfig>;
template struct engine::Record<zarn::TileViewConfig>;

namespace zarn {

GameData GameData::Load(const std::string& folder)
{
    return {.engineConfig = engine::Record<EngineConfig>::ReadFile(folder + "/engineConfig.json"),
        .scoringConfig = engine::Record<ZarnScoringConfig>::ReadFile(folder + "/scoringConfig.json"),
        .bonusConfig = engine::Record<BonusSpawnConfig>::ReadFile(folder + "/bonusSpawnConfig.json"),
        .tileViews = engine::Record<TileViewConfig>::ReadFile(folder + "/tileViewConfig.json")};
}

const TileViewTemplate& GameData::GetTemplateForTileObjectType(TileObjectType type) const
{
    if (const auto found = tileViews.tiles.find(type); found != tileViews.tiles.end())
        return found->second;
    engine::LogWarning("No template exists for the tile object type " + std::string(engine::GetEnumeratorName(type)));
    return tileViews.dummy;
}

}
