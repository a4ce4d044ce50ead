#pragma once
#include "meta/mailbox/MessageHandler.h"

namespace zarn {

// A level has taught something; the content is the tutorial. Some of them end with a gift.
class LevelTutorialCompleteMessageHandler : public MessageHandler {
public:
    using MessageHandler::MessageHandler;
    engine::Routine HandleMessage(std::shared_ptr<const Mailbox::Message> message) override;
};

// Explains the star piñata, once, or how friends grow.
class TutorialMessageHandler : public MessageHandler {
public:
    static constexpr const char* CHARACTER_UPGRADE = "character_upgrade";

    using MessageHandler::MessageHandler;
    engine::Routine HandleMessage(std::shared_ptr<const Mailbox::Message> message) override;

private:
    engine::Routine CoExplainStarPinata();
    engine::Routine CoExplainCharacters(std::shared_ptr<const Mailbox::Message> message);
};

}
