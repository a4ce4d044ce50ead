/*
 * Declares a popup that gets its content as an argument of Open instead of through a properties
 * struct.
 */
#pragma once
#include "engine/core/Name.h"
#include "foundation/definitions/PowerUp.h"
#include "ui/popups/Popup.h"

namespace engine {
class Image;
class Text;
}

namespace zarn {

// A plain notice that a power-up can now be used in levels.
class PopupPowerUpUnlock : public Popup {
public:
    using Popup::Open;
    // Would hide the base class's Open without the using-declaration above, and the implementation
    // needs that one after Initialize has filled the view.
    void Open(PowerUp powerUp);
    void Initialize(PowerUp powerUp);
    void DebugOpen() override { Open(PowerUp::Hammer); }

private:
    engine::Ref<engine::Text> m_message;
    engine::Ref<engine::Image> m_image;
    engine::ImageName m_hammerSprite;
    engine::ImageName m_rainbowBubbleSprite;
    engine::ImageName m_superswapSprite;
    BOOST_DESCRIBE_CLASS(PopupPowerUpUnlock, (Popup), (), (), (m_message, m_image, m_hammerSprite, m_rainbowBubbleSprite, m_superswapSprite))
};

}
