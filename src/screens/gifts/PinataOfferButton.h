/*
 * Declares the button for one offer and gives its owner access to the parts that the owner has to
 * drive. The button refreshes its own price and progress, while clicks, the lock and the free
 * timer are left to whoever holds it.
 */
#pragma once
#include "engine/scene/Component.h"
#include "meta/gacha/GachaConfig.h"

namespace engine {
class Button;
class Element;
class Text;
}

namespace zarn {

class FreePinataOfferDecorator;
class ILocalization;
class PinataOfferLockedDecorator;
class PinataTokensProgressDecorator;
class ZarnInventory;

// A piñata that the player can choose, with its price.
class PinataOfferButton : public engine::Component {
public:
    void Setup(const PinataOffer& offer);
    void RefreshPrice();
    // Call it again when the player's currency changes; it does nothing without the progress
    // decorator.
    void RefreshTokensProgress();
    // Replaces the price with any text until the next RefreshPrice or Setup.
    void SetPriceTagText(std::string_view text);
    void HidePrice();

    // Before Setup this is a default offer.
    const PinataOffer& GetOffer() const { return m_offer; }
    engine::Button& GetOfferButton() const { return *m_button; }
    engine::Button& GetInfoButton() const { return *m_infoButton; }
    // None where the offer does not need it.
    FreePinataOfferDecorator* GetFreeOfferDecorator() const { return m_freeOfferDecorator.Get(); }
    // Like the other decorators it may be null, so check it before use.
    PinataOfferLockedDecorator* GetOfferLockedDecorator() const { return m_offerLockedDecorator.Get(); }
    PinataTokensProgressDecorator* GetTokensProgressDecorator() const { return m_pinataTokensProgressDecorator.Get(); }
    // Where a tutorial points.
    engine::Element& GetArrowTarget() const { return *m_arrowTarget; }

private:
    void Inject(engine::Container& container) override;

    engine::Ref<engine::Text> m_offerName;
    engine::Ref<engine::Text> m_priceTag;
    engine::Ref<engine::Button> m_button;
    engine::Ref<engine::Button> m_infoButton;
    // Optional, because templates differ in which decorators they carry.
    engine::OptionalRef<FreePinataOfferDecorator> m_freeOfferDecorator;
    engine::OptionalRef<PinataOfferLockedDecorator> m_offerLockedDecorator;
    engine::OptionalRef<PinataTokensProgressDecorator> m_pinataTokensProgressDecorator;
    engine::Ref<engine::Element> m_arrowTarget;
    BOOST_DESCRIBE_CLASS(PinataOfferButton, (Component), (), (),
        (m_offerName, m_priceTag, m_button, m_infoButton, m_freeOfferDecorator, m_offerLockedDecorator, m_pinataTokensProgressDecorator,
            m_arrowTarget))

    const ILocalization* m_localization = nullptr;
    const ZarnInventory* m_inventory = nullptr;
    // The button's own copy, so the offer given to Setup need not outlive the call.
    PinataOffer m_offer;
};

}
