#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
}

namespace zarn {

// A framed picture of a character that the player can buy. See CardOfferConfig.
class CardOffer : public engine::Component {
public:
    void SetCharacterSprite(engine::ImageName sprite);

private:
    engine::Ref<engine::Image> m_character;
    BOOST_DESCRIBE_CLASS(CardOffer, (Component), (), (), (m_character))
};

}
