/*
 * Finds the side the effect belongs to by its character type, and hands that character's area and
 * power at the present level to the subclass, which does the showing.
 */
#include "presentation/crew/BoosterEffectPlayer.h"
#include "engine/core/Log.h"
#include "engine/scene/Container.h"
#include "meta/characters/CharacterConfig.h"
#include "services/levels/GameStateObject.h"

using namespace engine;

namespace zarn {

void BoosterEffectPlayer::Inject(Container& container) { m_gameStateObject = container.Find<GameStateObject>(); }

void BoosterEffectPlayer::PlayEffect()
{
    const bool isLeft = CharacterTypeMethods::IsTirlo(m_characterType);
    const CharacterConfig* config = nullptr;
    if (m_gameStateObject)
        config = isLeft ? m_gameStateObject->leftCharacter : m_gameStateObject->rightCharacter;
    if (!config) {
        LogError("Nobody plays whose effect " + GetObject().GetName() + " could show");
        return;
    }
    // The state object can't be null here, since config could only have come from it.
    const int level = isLeft ? m_gameStateObject->leftCharacterLevel : m_gameStateObject->rightCharacterLevel;
    PlayEffect(config->GetAreaForLevel(level), config->GetPowerForLevel(level));
}

}
