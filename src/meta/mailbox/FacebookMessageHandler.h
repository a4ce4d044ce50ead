#pragma once
#include "meta/mailbox/MessageHandler.h"

namespace zarn {

// Suggests to connect the social network.
class FacebookMessageHandler : public MessageHandler {
public:
    using MessageHandler::MessageHandler;
    engine::Routine HandleMessage(std::shared_ptr<const Mailbox::Message> message) override;
};

}
