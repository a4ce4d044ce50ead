/*
 * Puts together what the characters of a level can do, from their settings and their levels. The
 * left and right characters and their levels come from the game state, while Tolk is looked up in
 * the database with a level of his own.
 */
#include "level/BoosterConfigs.h"
#include "meta/characters/CharacterDatabase.h"
#include "services/levels/GameStateObject.h"

namespace zarn::BoosterConfigs {

namespace {

LevelCharacters::Character GetCharacter(const CharacterConfig* character, int level)
{
    // A side without a character gets an empty entry.
    if (!character)
        return {};
    return {.type = character->GetCharacter(), .boosterConfig = Get(*character, level)};
}

}

ChargingBoosterConfig Get(const CharacterConfig& character, int level)
{
    // A copy, so the stats of one level do not end up in the shared settings.
    ChargingBoosterConfig config = character.GetBoosterConfig();
    config.SetBoosterStats(character.GetLevelConfig(level));
    return config;
}

LevelCharacters GetLevelCharacters(const GameStateObject& gameState, const CharacterDatabase& database)
{
    LevelCharacters characters{.left = GetCharacter(gameState.leftCharacter, gameState.leftCharacterLevel),
        .right = GetCharacter(gameState.rightCharacter, gameState.rightCharacterLevel)};
    if (const CharacterConfig* tolk = database.FindByType(CharacterType::GrobTolk))
        characters.tolk = tolk->GetLevelConfig(database.GetCharacterLevel(CharacterType::GrobTolk));
    return characters;
}

}
