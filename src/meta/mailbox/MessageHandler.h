#pragma once
#include "engine/core/Enumeration.h"
#include "engine/core/Object.h"
#include "engine/core/Routine.h"
#include "meta/mailbox/Mailbox.h"
#include <any>
#include <stdexcept>

namespace zarn {

class IServiceScreens;

// The game has no screen for a message, so the message waits until it has.
struct MissingScreen : std::logic_error {
    using std::logic_error::logic_error;
};

// Deals with all messages of one id, usually by showing a screen.
class MessageHandler : public engine::Object {
public:
    explicit MessageHandler(engine::Container& services)
        : m_services(services)
    {
    }

    // Ends when the player has closed what the message led to. Then the message leaves the mailbox; when it fails, the message stays.
    virtual engine::Routine HandleMessage(std::shared_ptr<const Mailbox::Message> message) = 0;

protected:
    IServiceScreens& GetScreens() const;
    // Opens one of the screens that IServiceScreens knows, and ends when it has closed. Throws a MissingScreen if there is none.
    engine::Routine WaitPopup(std::any screen) const;
    // For a message that shows several screens: it waits as a whole while one of them is missing.
    void RequireScreen(const std::any& screen) const;
    // The value that the content names. None, with an error in the log, when there is no such value: nobody will ever understand the message.
    template <class E> static std::optional<E> ParseContent(const Mailbox::Message& message)
    {
        const std::optional<E> value = engine::FindEnumerator<E>(message.content.value_or(std::string()));
        if (!value)
            LogNotHandled(message);
        return value;
    }
    static void LogNotHandled(const Mailbox::Message& message);

    // Screens and tutorials come later than the handlers, so these ask for them when they need them.
    engine::Container& m_services;
};

}
