#pragma once
#include "engine/core/Platform.h"
#include "meta/mailbox/MessageHandler.h"

namespace zarn {

// Asks the player to rate the game, as it is done on each kind of device.
class RatingMessageHandler : public MessageHandler {
public:
    explicit RatingMessageHandler(engine::Container& services, engine::Platform platform = engine::PLATFORM);
    engine::Routine HandleMessage(std::shared_ptr<const Mailbox::Message> message) override;

    // The system asks by itself.
    void IosPromptV1();
    engine::Routine AndroidPrompt();
    engine::Routine EditorPrompt();

private:
    engine::Routine ShowRateUsPopup(std::function<void(bool)> callback);

    engine::Platform m_platform;
};

}
