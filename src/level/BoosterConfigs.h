#pragma once
#include "puzzle/turn/ZarnGameLogic.h"

namespace zarn {

class CharacterConfig;
class CharacterDatabase;
struct GameStateObject;

// What characters can do in a level, as strong as the player has made them.
namespace BoosterConfigs {

ChargingBoosterConfig Get(const CharacterConfig& character, int level);
// Of those who play in the prepared level.
LevelCharacters GetLevelCharacters(const GameStateObject& gameState, const CharacterDatabase& database);

}

}
