#pragma once
#include "puzzle/turn/ZarnGameLogic.h"
#include "services/levels/LevelInfoConfig.h"
#include <map>
#include <string>
#include <vector>

namespace zarn {

class CharacterConfig;

// What people have and what they should meet when they first come to a level, as content/levels/players.json tells.
struct PlayersAtLevel {
    // So many of a hundred win at the first try.
    int planToWin = 0;
    // Whom they have met by then, and to which level each of those friends has grown.
    std::map<CharacterType, int> friends = {};
};
BOOST_DESCRIBE_STRUCT(PlayersAtLevel, (), (planToWin, friends))

// By the number of the level in the whole saga.
using PlayersByLevel = std::map<int, PlayersAtLevel>;

// The two friends that somebody takes along.
struct Crew {
    // For people: "TirloKavu 4, GrobTolk 2".
    std::string name = {};
    LevelCharacters characters = {};
};

// Whom people may take: those that the level recommends, the best grown ones that suit it, and the best grown ones of all. Each crew
// once. Navra and Vorrik stay at home: they lend the boosters of others, and nobody here chooses one for them.
std::vector<Crew> FindCrews(
    const LevelInfoConfig::LevelMetaData& level, const std::map<CharacterType, int>& friends, const std::vector<CharacterConfig>& characters);

}
