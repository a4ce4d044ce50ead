/*
 * Declares a gift popup that replaces Close, so that leaving claims the gift first and shuts the
 * popup later.
 */
#pragma once
#include "engine/core/Easing.h"
#include "engine/core/Name.h"
#include "meta/mailbox/MessageScreens.h"
#include "ui/popups/Popup.h"

namespace engine {
class Element;
class Image;
class Text;
}

namespace zarn {

class IconConfig;
class ParticleFlowEffect;
class ZarnInventory;

// Hands over power-ups after a tutorial. However the player leaves, they are taken; the screen has closed when they have flown to their place.
class PopupPowerUpGift : public PopupWith<PowerUpGiftScreen> {
public:
    void OnClaimClicked() { Close(); }
    using Popup::Close;
    // Does nothing while the popup is not open or the gift is already claimed.
    void Close() override;
    void DebugOpen() override { Open({.gift = {.powerUp = PowerUp::Hammer, .amount = 3}}); }

private:
    void Inject(engine::Container& container) override;
    void UpdateView() override;
    // Ends by closing the popup, so it belongs after the claim.
    void StartFlight();

    engine::Ref<engine::SceneObject> m_frame;
    engine::Ref<engine::Text> m_amount;
    engine::Ref<engine::Image> m_powerUpImage;
    // Each icon takes its picture from m_powerUpImage when it spawns, so one template serves any
    // power-up.
    engine::TemplateName m_flyIconTemplate;
    engine::Ref<engine::Element> m_flightTarget;
    engine::Curve m_sizeByDistanceAndLifeTime;
    BOOST_DESCRIBE_CLASS(PopupPowerUpGift, (Popup), (), (),
        (m_frame, m_amount, m_powerUpImage, m_flyIconTemplate, m_flightTarget, m_sizeByDistanceAndLifeTime, OnClaimClicked))

    const IconConfig* m_iconConfig = nullptr;
    ParticleFlowEffect* m_flowEffect = nullptr;
    ZarnInventory* m_inventory = nullptr;
    // Tells an open popup still waiting for its claim from one whose icons are in flight.
    bool m_isClaimed = false;
};

}
