#pragma once
#include "meta/mailbox/MessageHandler.h"

namespace zarn {

// Welcomes the player to the race beyond the end of the saga, and hands over its rewards.
class EOCMessageHandler : public MessageHandler {
public:
    using MessageHandler::MessageHandler;
    engine::Routine HandleMessage(std::shared_ptr<const Mailbox::Message> message) override;

private:
    engine::Routine CoWelcome();
    void OnAccepted();
};

// Tells that a win streak has begun, or ended.
class WinStreakMessageHandler : public MessageHandler {
public:
    using MessageHandler::MessageHandler;
    engine::Routine HandleMessage(std::shared_ptr<const Mailbox::Message> message) override;
};

// Welcomes the player to a star tournament, asks for a name to be seen under, and hands over the rewards.
class StarTournamentMessageHandler : public MessageHandler {
public:
    using MessageHandler::MessageHandler;
    engine::Routine HandleMessage(std::shared_ptr<const Mailbox::Message> message) override;

private:
    engine::Routine CoWelcome();

    bool m_starTournamentAccepted = false;
};

}
