#pragma once
#include "engine/core/Callback.h"
#include "meta/gacha/GachaConfig.h"
#include "meta/mailbox/MessageHandler.h"

namespace zarn {

// A piñata that the player opens. One that stars pay for says when it has been paid.
struct PinataScreen {
    Pinata pinata = {};
    engine::Callback<> onStarPinataOpened = {};
};

// Tells of the free piñata.
struct FreePinataInfoScreen { };

// A word beside the piñata on the status bar, which does not keep the player waiting.
struct PinataTooltipScreen { };

// Leads to the piñatas that the player has earned: by coming back the next day, or with stars.
class PinataMessageHandler : public MessageHandler {
public:
    using MessageHandler::MessageHandler;
    engine::Routine HandleMessage(std::shared_ptr<const Mailbox::Message> message) override;

private:
    engine::Routine CoTellOfFreePinata();
    engine::Routine CoOpenStarPinata();
};

}
