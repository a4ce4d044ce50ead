#pragma once
#include "foundation/definitions/CharacterType.h"
#include "puzzle/level/Level.h"
#include "services/levels/ChapterConfig.h"
#include "services/levels/LevelPools.h"
#include <array>

namespace zarn {

enum class LevelDifficulty { Normal = 0, Hard = 1, Extreme = 2 };
BOOST_DESCRIBE_ENUM(LevelDifficulty, Normal, Hard, Extreme)

// What the map and the screens before a level know about chapters and levels without reading the levels themselves.
struct LevelInfoConfig {
    static constexpr std::array HARD_LEVEL_TAGS{"HardLevels"};
    static constexpr std::array EXTREME_LEVEL_TAGS{"ExtremeLevels", "NightmareLevels"};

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

        LevelDifficulty GetDifficulty() const;
        // For the log.
        std::string ToString() const;
    };
    struct Chapter {
        std::vector<LevelMetaData> levels = {};
        std::string name = {};
        int themeIndex = 0;
        // Levels in all chapters before this one.
        int previousLevels = 0;
        int totalLevelAmount = 0;
        // How it looks.
        const ChapterConfig::Chapter* chapter = nullptr;
    };
    // In the order in which they are played.
    struct LevelPack {
        std::vector<Chapter> chapters = {};
        std::string orvelTag = {};

        // Made anew with each call.
        LevelPoolContainer GetLevelPools() const;
    };
};
BOOST_DESCRIBE_STRUCT(LevelInfoConfig::LevelMetaData, (),
    (levelName, goalCount, levelObjectiveType, scrollLocks, stars, grobs, tirlos, recommendedTirlo, recommendedGrob, tags, firstTimeOccuringType))
BOOST_DESCRIBE_STRUCT(LevelInfoConfig::Chapter, (), (levels, name, themeIndex, totalLevelAmount))
BOOST_DESCRIBE_STRUCT(LevelInfoConfig::LevelPack, (), (chapters, orvelTag))

}
