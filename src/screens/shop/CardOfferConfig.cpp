/*
 * Makes a card in two lookups: the type leads to the character, and the character's rarity leads
 * to the template in m_cards. Inject has to run first, as it fills the pointers that the lookups
 * and the creation use.
 */
#include "screens/shop/CardOfferConfig.h"
#include "engine/core/RecordCode.h"
#include "engine/scene/Container.h"
#include "engine/scene/Templates.h"
#include "meta/characters/CharacterDatabase.h"
#include "screens/shop/CardOffer.h"

template struct engine::Record<zarn::CardOfferConfig>;

using namespace engine;

namespace zarn {

void CardOfferConfig::Inject(Container& services) { services.Get(m_characters, m_templates); }

CardOffer* CardOfferConfig::InstantiateCard(CharacterType characterType, SceneObject& parent) const
{
    const CharacterConfig* character = m_characters->FindByType(characterType);
    if (!character) {
        LogError("Could not find CharacterConfig for type '" + std::string(GetEnumeratorName(characterType)) + "'");
        return nullptr;
    }
    // The first entry for a rarity wins, so a second one for the same rarity would not be used.
    const auto item = std::ranges::find(m_cards, character->GetRarity(), &Item::rarity);
    if (item == m_cards.end()) {
        LogError("Could not find CardOffer for rarity '" + std::string(GetEnumeratorName(character->GetRarity())) + "'");
        return nullptr;
    }
    auto& card = m_templates->Create<CardOffer>(item->card, parent);
    card.SetCharacterSprite(character->GetCollectionImage());
    return &card;
}

CardOffer* CardOfferConfig::InstantiateRewardCard(CharacterType characterType, SceneObject& parent) const
{
    constexpr float SCALE = 0.3F;
    CardOffer* card = InstantiateCard(characterType, parent);
    if (card) {
        card->GetObject().SetScale(SCALE);
        // The tilt comes from the card itself and is only turned round: a rotation of 5 becomes
        // -5.
        card->GetObject().SetRotation(-card->GetObject().GetRotation());
    }
    return card;
}

}
