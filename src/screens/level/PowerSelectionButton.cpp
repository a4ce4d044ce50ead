/*
 * Fills the card that fits the character's people, hides the other one, and keeps the callback for
 * a later tap.
 */
#include "screens/level/PowerSelectionButton.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "meta/characters/CharacterConfig.h"
#include "services/ILocalization.h"

namespace zarn {

static const engine::ComponentType<PowerSelectionButton> TYPE;

void PowerSelectionButton::Initialize(const CharacterConfig& config, const ILocalization& localization, engine::Callback<> onSelected)
{
    const bool isTirlo = CharacterTypeMethods::IsTirlo(config.GetCharacter());
    // Both cards are set on each call, so that a second call with a character of the other people
    // leaves no old card showing.
    m_tirloCard.container->SetActive(isTirlo);
    m_grobCard.container->SetActive(!isTirlo);
    const PowerCard& card = isTirlo ? m_tirloCard : m_grobCard;
    card.powerIcon->SetPicture(config.GetAbilityImageAlternative());
    card.characterImage->SetPicture(config.GetCollectionImage());
    card.powerText->SetText(localization.GetString(config.GetCollectionAbilityNameKey()));
    m_onPressed = std::move(onSelected);
}

}
