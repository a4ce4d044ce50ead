#pragma once
#include "engine/core/Object.h"
#include "engine/core/Routine.h"
#include "meta/mailbox/Mailbox.h"

namespace zarn {

// Deals with all messages of one id, usually with a screen. The economy knows no screens, so a handler asks the services for a small
// interface that the screens implement, when it needs it: they come later than the handlers do.
class MessageHandler : public engine::Object {
public:
    explicit MessageHandler(engine::Container& services)
        : m_services(services)
    {
    }

    // Ends when the player has closed what the message led to. Then the message leaves the mailbox; when it fails, the message stays.
    virtual engine::Routine HandleMessage(std::shared_ptr<const Mailbox::Message> message) = 0;

protected:
    engine::Container& m_services;
};

}
