#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include <array>

namespace engine {
class Templates;
}

namespace zarn {

enum class GachaTier;

// Gives a card the look of its rarity.
class CardRarityDecorator : public engine::Component {
public:
    void ApplyTier(GachaTier tier);

private:
    void Inject(engine::Container& container) override;

    // From common to legendary.
    std::array<engine::TemplateName, 6> m_rarityVisuals;
    BOOST_DESCRIBE_CLASS(CardRarityDecorator, (Component), (), (), (m_rarityVisuals))

    engine::Templates* m_templates = nullptr;
};

}
