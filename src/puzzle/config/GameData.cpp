/*
 * Reads the three design data files of a folder into one GameData.
 */
#include "puzzle/config/GameData.h"
#include "engine/core/RecordCode.h"

// Explicit instantiations, which emit the record code for these types here.
template struct engine::Record<zarn::EngineConfig>;
template struct engine::Record<zarn::ZarnScoringConfig>;
template struct engine::Record<zarn::BonusSpawnConfig>;

namespace zarn {

GameData GameData::Load(const std::string& folder)
{
    // Members are initialized in order, so an exception from the engine file keeps the others from
    // being read.
    return {.engineConfig = engine::Record<EngineConfig>::ReadFile(folder + "/engineConfig.json"),
        .scoringConfig = engine::Record<ZarnScoringConfig>::ReadFile(folder + "/scoringConfig.json"),
        .bonusConfig = engine::Record<BonusSpawnConfig>::ReadFile(folder + "/bonusSpawnConfig.json")};
}

}
