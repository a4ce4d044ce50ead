#pragma once
#include "meta/mailbox/MessageHandler.h"

namespace zarn {

class TargetedOffer;

// Sells an offer. The type of the offer decides what the screen looks like.
struct SpecialOfferScreen {
    std::shared_ptr<TargetedOffer> offer = {};
    // From where the player came, for statistics.
    std::string originScreen = {};
};

// Shows an offer that has begun, if it is still the most important one; the content is its identifier.
class OfferMessageHandler : public MessageHandler {
public:
    using MessageHandler::MessageHandler;
    engine::Routine HandleMessage(std::shared_ptr<const Mailbox::Message> message) override;
};

}
