/*
 * Opens the sales screen for a message about an offer, provided that the offer is still the
 * primary one.
 */
#include "meta/offers/OfferMessageHandler.h"
#include "engine/scene/Container.h"
#include "meta/offers/TargetedOffer.h"
#include "meta/offers/TargetedOfferManager.h"

namespace zarn {

engine::Routine OfferMessageHandler::HandleMessage(std::shared_ptr<const Mailbox::Message> message)
{
    const std::shared_ptr<TargetedOffer> primary = m_services.Get<TargetedOfferManager>().GetPrimaryOffer();
    // Another offer may have become primary since the message was posted, or the shop may lack the
    // product.
    if (!primary || primary->GetOfferID() != message->content || !primary->GetShopProduct())
        return {};
    return WaitPopup(SpecialOfferScreen{.offer = primary, .originScreen = "main_hub"});
}

}
