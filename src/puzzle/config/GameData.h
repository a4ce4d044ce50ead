#pragma once
#include "puzzle/config/EngineConfig.h"
#include "puzzle/config/ZarnScoringConfig.h"
#include <string>

namespace zarn {

// How high above the bottom a marked cell must lie to hold a goal rather than a collectible, from the lowest goal on.
struct BonusSpawnConfig {
    std::vector<int> GoalSpawnHeights;
};
BOOST_DESCRIBE_STRUCT(BonusSpawnConfig, (), (GoalSpawnHeights))

// The design data that every level is played with.
struct GameData {
    EngineConfig engineConfig = {};
    ZarnScoringConfig scoringConfig = {};
    BonusSpawnConfig bonusConfig = {};

    // From the files named after the configurations. Throws a JsonError that names what is wrong.
    static GameData Load(const std::string& folder);
};

}
