/*
 * Searches and edits the state that the map and a level share; a power-up enters the list at most
 * once through the setter, since the list is searched before each addition.
 */
#include "services/levels/GameStateObject.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Log.h"
#include "meta/characters/CharacterConfig.h"
#include <algorithm>

namespace zarn {

bool GameStateObject::IsPrelevelPowerUpSelected(PowerUp powerUp) const
{
    return std::ranges::find(selectedPrelevelPowerups, powerUp) != selectedPrelevelPowerups.end();
}

void GameStateObject::SetPrelevelPowerUpSelectedStatus(PowerUp powerUp, bool selected)
{
    if (!selected)
        std::erase(selectedPrelevelPowerups, powerUp);
    else if (!IsPrelevelPowerUpSelected(powerUp))
        selectedPrelevelPowerups.push_back(powerUp);
}

int GameStateObject::GetCharacterLevel(CharacterType type) const
{
    // Either side may be null, so each pointer is tested before it is asked; the left one wins if
    // both match.
    if (leftCharacter && leftCharacter->GetCharacter() == type)
        return leftCharacterLevel;
    if (rightCharacter && rightCharacter->GetCharacter() == type)
        return rightCharacterLevel;
    engine::LogWarning(std::string(engine::GetEnumeratorName(type)) + " is not set in GameStateObject");
    return 0;
}

}
