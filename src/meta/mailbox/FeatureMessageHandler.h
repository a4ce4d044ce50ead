#pragma once
#include "foundation/definitions/UnlockableFeature.h"
#include "meta/mailbox/MessageHandler.h"

namespace zarn {

// Announces a feature that has opened; the content is its name.
class FeatureMessageHandler : public MessageHandler {
public:
    using MessageHandler::MessageHandler;
    engine::Routine HandleMessage(std::shared_ptr<const Mailbox::Message> message) override;

private:
    engine::Routine WaitForFeatureUnlockPopup(UnlockableFeature feature);
    engine::Routine CoLeadToPremiumPinata(std::shared_ptr<const Mailbox::Message> message);
};

}
