#pragma once
#include "engine/scene/Component.h"
#include "screens/map/IOfferButton.h"

namespace engine {
class Button;
class Text;
}

namespace zarn {

class CardOfferConfig;
class ILocalization;
class PopupManager;

// Leads to an offer for as long as it lasts. From time to time, and when it has ended, the button asks for another one.
class TargetedOfferButton : public engine::Component, public IOfferButton {
public:
    void Setup(Offer offer, engine::Callback<Offer> onTimeOut) override;
    void SetButtonEnabled(bool enabled) override;

private:
    void Inject(engine::Container& container) override;
    void OnTapped();
    void ShowCharacter();
    engine::Routine CoCountDown();
    engine::Routine CoWaitForNextOffer();

    engine::Ref<engine::Button> m_button;
    engine::Ref<engine::Text> m_discount;
    engine::Ref<engine::Text> m_countdown;
    // Exactly one of these three is seen.
    engine::Ref<engine::SceneObject> m_characterVariant;
    engine::Ref<engine::SceneObject> m_plainVariant;
    engine::Ref<engine::SceneObject> m_referencePriceVariant;
    engine::Ref<engine::SceneObject> m_cardAnchor;
    float m_nextOfferTimeSec = 8;
    // An offer that ends sooner than this stays to its end.
    float m_changeOfferThresholdSec = 60;
    BOOST_DESCRIBE_CLASS(TargetedOfferButton, (Component), (), (),
        (m_button, m_discount, m_countdown, m_characterVariant, m_plainVariant, m_referencePriceVariant, m_cardAnchor, m_nextOfferTimeSec,
            m_changeOfferThresholdSec, OnTapped))

    const CardOfferConfig* m_cardOffers = nullptr;
    const ILocalization* m_localization = nullptr;
    PopupManager* m_popupManager = nullptr;
    Offer m_offer;
    engine::Callback<Offer> m_onTimeOut;
};

}
