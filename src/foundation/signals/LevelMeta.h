#pragma once
#include <string>

namespace zarn {

// Tells apart the levels, and the ways of playing them, whose playtests are counted separately.
struct LevelMeta {
    std::string levelName;
    std::string levelObjective;
    int turnCount = 0;
    std::string tirloCharacter;
    std::string grobCharacter;

    bool operator==(const LevelMeta&) const = default;
};

}
