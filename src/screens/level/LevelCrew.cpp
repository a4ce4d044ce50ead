/*
 * Dresses the two figures from the characters in the game state as soon as the component is
 * created, and hides a figure that has no character.
 */
#include "screens/level/LevelCrew.h"
#include "engine/draw/Figure.h"
#include "engine/draw/Figures.h"
#include "engine/scene/ComponentType.h"
#include "meta/characters/CharacterConfig.h"
#include "services/levels/GameStateObject.h"

using namespace engine;

namespace zarn {

static const ComponentType<LevelCrew> TYPE;

void LevelCrew::Inject(Container& container) { container.Get(m_gameStateObject, m_figures); }

// Before the figures begin their clips, which needs their skins.
void LevelCrew::OnCreated()
{
    Show(*m_left, m_gameStateObject->leftCharacter);
    Show(*m_right, m_gameStateObject->rightCharacter);
    // Only a missing right character moves the left figure to x = 0; its height is kept.
    if (!m_gameStateObject->rightCharacter)
        m_left->GetObject().SetPosition({0, m_left->GetObject().GetPosition().y});
}

void LevelCrew::Show(Figure& figure, const CharacterConfig* character) const
{
    // Null switches the figure off, and the skin is then not looked up.
    figure.GetObject().SetActive(character != nullptr);
    if (character)
        figure.SetSkin(m_figures->GetSkin(character->GetCharacterLocalizationID()));
}

}
