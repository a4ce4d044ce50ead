#pragma once
#include "engine/core/Name.h"
#include "foundation/definitions/CharacterType.h"
#include "foundation/definitions/GachaTier.h"
#include <vector>

namespace engine {
class Container;
class SceneObject;
class Templates;
}

namespace zarn {

class CardOffer;
class CharacterDatabase;

// Makes the cards on which characters are offered. Each rarity has a frame of its own.
class CardOfferConfig {
public:
    struct Item {
        GachaTier rarity = GachaTier::Common;
        engine::TemplateName card;
    };

    void Inject(engine::Container& services);

    // As the last child of the parent. None, with an error in the log, when there is no such character or no card for it.
    CardOffer* InstantiateCard(CharacterType characterType, engine::SceneObject& parent) const;
    // A small one, tilted to the other side.
    CardOffer* InstantiateRewardCard(CharacterType characterType, engine::SceneObject& parent) const;

private:
    std::vector<Item> m_cards;
    BOOST_DESCRIBE_CLASS(CardOfferConfig, (), (), (), (m_cards))

    const CharacterDatabase* m_characters = nullptr;
    engine::Templates* m_templates = nullptr;
};
BOOST_DESCRIBE_STRUCT(CardOfferConfig::Item, (), (rarity, card))

}
