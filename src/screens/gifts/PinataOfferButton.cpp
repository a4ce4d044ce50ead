/*
 * Shows one offer on a button: its localized name, its price and, where the template has the
 * decorator, how much of the price the player holds. Setup keeps the offer, and the refresh
 * methods read it again later, so they need Setup first.
 */
#include "screens/gifts/PinataOfferButton.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "meta/inventory/ZarnInventory.h"
#include "screens/gifts/PinataOfferDecorators.h"
#include "services/ILocalization.h"
#include "ui/widgets/TextSprite.h"

using namespace engine;

namespace zarn {

static const ComponentType<PinataOfferButton> TYPE;

void PinataOfferButton::Inject(Container& container) { container.Get(m_localization, m_inventory); }

void PinataOfferButton::Setup(const PinataOffer& offer)
{
    m_offer = offer;
    m_offerName->SetText(m_localization->GetString(offer.pinata.pinataName));
    RefreshPrice();
    RefreshTokensProgress();
}

// This also brings back a price tag that HidePrice has hidden, because SetPriceTagText switches it
// on.
void PinataOfferButton::RefreshPrice() { SetPriceTagText(TextSprite::FormatPrice(m_offer.currency, m_offer.cost)); }

void PinataOfferButton::RefreshTokensProgress()
{
    if (m_pinataTokensProgressDecorator)
        m_pinataTokensProgressDecorator->SetProgress(m_inventory->GetCurrency(m_offer.currency), m_offer.cost);
}

void PinataOfferButton::SetPriceTagText(std::string_view text)
{
    m_priceTag->GetObject().SetActive(true);
    m_priceTag->SetText(text);
}

void PinataOfferButton::HidePrice() { m_priceTag->GetObject().SetActive(false); }

}
