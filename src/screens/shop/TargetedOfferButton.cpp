/*
 * Shows one offer at a time on a button, with its discount and a countdown, and opens the offer's
 * popup on a tap. Setup picks the variant and starts two routines: one follows the offer to its
 * end, the other looks once, after a while, whether to move on. Both report through the same
 * callback, and whoever set the button up decides what comes next.
 */
#include "screens/shop/TargetedOfferButton.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "meta/offers/TargetedOffer.h"
#include "meta/shop/ShopConfig.h"
#include "screens/shop/CardOfferConfig.h"
#include "screens/shop/PopupSpecialOffer.h"
#include "services/ILocalization.h"
#include "ui/popups/PopupManager.h"
#include "ui/scene/CountdownTextUpdater.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<TargetedOfferButton> TYPE;

void TargetedOfferButton::Inject(Container& container) { container.Get(m_cardOffers, m_localization, m_popupManager); }

void TargetedOfferButton::Setup(Offer offer, Callback<Offer> onTimeOut)
{
    m_offer = std::move(offer);
    // Without an offer, or with one whose product is not known, the button hides and starts no
    // routines.
    if (!m_offer || !m_offer->GetShopProduct())
        return GetObject().SetActive(false);
    m_onTimeOut = std::move(onTimeOut);
    GetObject().SetActive(true);
    const bool isCharacter = m_offer->GetInfo().offerType == OfferType::CharacterToken;
    const bool hasReference = !m_offer->GetReferenceIapID().empty();
    // The character variant goes first, whether or not there is a reference price; the other two
    // share the remaining cases, so that one variant is active.
    m_characterVariant->SetActive(isCharacter);
    m_plainVariant->SetActive(!isCharacter && !hasReference);
    m_referencePriceVariant->SetActive(!isCharacter && hasReference);
    m_discount->SetText(isCharacter ? "" : m_offer->GetDiscountPercentage());
    if (isCharacter)
        ShowCharacter();
    // The routines of the previous offer must not go on: they read m_offer, and would report the
    // new offer on the old one's time.
    StopRoutines();
    BeginRoutine(CoCountDown());
    BeginRoutine(CoWaitForNextOffer());
}

void TargetedOfferButton::ShowCharacter()
{
    // Setup can run again on the same button, and without this the cards would pile up.
    for (const std::unique_ptr<SceneObject>& card : m_cardAnchor->GetChildren())
        card->Destroy();
    const std::vector<BundleItem>& items = m_offer->GetShopProduct()->bundleItems;
    const auto tokens = std::ranges::find(items, ItemType::CharacterTokens, &BundleItem::type);
    if (tokens != items.end())
        m_cardOffers->InstantiateCard(CharacterTypeMethods::GetCharacterType(tokens->id), *m_cardAnchor);
}

void TargetedOfferButton::SetButtonEnabled(bool enabled) { m_button->SetEnabled(enabled); }

void TargetedOfferButton::OnTapped()
{
    PopupSpecialOffer::GetPopup(*m_popupManager, *m_offer).Open({.offer = m_offer, .originScreen = "offer_icon"});
}

Routine TargetedOfferButton::CoCountDown()
{
    Routine countdown = TimeUtils::CountdownTextUpdater([offer = m_offer] { return offer->GetTimeLeft(); }, m_countdown, *m_localization);
    co_await countdown;
    // Hidden before the callback: a Setup made from there activates the button again, and hiding
    // it afterwards would undo that.
    GetObject().SetActive(false);
    // It is over or was bought: another one may take its place.
    if (!m_offer->GetClaimable())
        m_onTimeOut(m_offer);
}

Routine TargetedOfferButton::CoWaitForNextOffer()
{
    co_await RealSeconds(m_nextOfferTimeSec);
    const std::chrono::duration<float> timeLeft = m_offer->GetTimeLeft();
    // By default this looks after 8 seconds. With 90 seconds left it asks for another offer; with
    // 45 it ends quietly, and the countdown does the rest.
    if (timeLeft.count() >= m_changeOfferThresholdSec)
        m_onTimeOut(m_offer);
}

}
