#pragma once
#include "foundation/definitions/CharacterType.h"
#include "puzzle/level/Level.h"
#include <string>
#include <vector>

namespace zarn {

enum class LevelDifficulty { Normal = 0, Hard = 1, Extreme = 2 };
BOOST_DESCRIBE_ENUM(LevelDifficulty, Normal, Hard, Extreme)

// What the map and the screens before a level know about chapters and levels without reading the levels themselves.
struct LevelInfoConfig {
    struct LevelMetaData {
        std::string levelName = {};
        int goalCount = 0;
        LevelObjectiveType levelObjectiveType = LevelObjectiveType::PopAllBubbles;
        std::vector<LockObjectiveType> scrollLocks = {};
        Stars stars = {};
        std::vector<CharacterType> grobs = {};
        std::vector<CharacterType> tirlos = {};
        CharacterType recommendedTirlo = CharacterType::None;
        CharacterType recommendedGrob = CharacterType::None;
        std::vector<std::string> tags = {};
        std::string firstTimeOccuringType = {};
    };
    struct Chapter {
        std::vector<LevelMetaData> levels = {};
        std::string name = {};
        int themeIndex = 0;
        // Levels in all chapters before this one.
        int previousLevels = 0;
        int totalLevelAmount = 0;
    };
};

}
