/*
 * Works through mailbox messages one after the other, giving each to the handler registered for
 * its id. ConsumeMails with a mask picks them by importance through Select; the variants with an
 * id go by id and content. All of them end in HandleMessage, which marks a message read, puts it
 * in m_waiting for want of a screen, or leaves it in the mailbox after an error.
 */
#include "meta/mailbox/MailboxConsumer.h"
#include "engine/core/Log.h"
#include "engine/scene/Container.h"
#include "meta/mailbox/MessageHandler.h"
#include "meta/mailbox/MessageHandlerFactory.h"
#include <algorithm>
#include <stdexcept>

using namespace engine;

namespace zarn {

MailboxConsumer::MailboxConsumer() = default;
// Defined here, where MessageHandler is a complete type, because the unique_ptr values of the map
// need that to delete it.
MailboxConsumer::~MailboxConsumer() = default;

void MailboxConsumer::Inject(Container& services) { services.Get(m_mailbox, m_messageHandlerFactory); }

void MailboxConsumer::Initialize()
{
    // The factory throws for an id that it does not know, so an id added here needs a row in its
    // table as well.
    for (const char* id : {Mailbox::ID_SPECIAL_OFFER, Mailbox::ID_FEATURE, Mailbox::ID_LEVEL_TUTORIAL_COMPLETE, Mailbox::ID_BADGE_UNLOCK,
             Mailbox::ID_FACEBOOK_CONNECT_SUGGESTION, Mailbox::ID_END_OF_CONTENT, Mailbox::ID_WIN_STREAK, Mailbox::ID_STAR_TOURNAMENT,
             Mailbox::ID_TUTORIAL, Mailbox::ID_PINATA, Mailbox::ID_RATING_PROMPT})
        AddMessageHandler(id);
}

void MailboxConsumer::AddMessageHandler(const std::string& id) { m_messageHandlers.emplace(id, m_messageHandlerFactory->Create(id)); }

Routine MailboxConsumer::ConsumeMails(MessageImportance mask)
{
    m_waiting.clear();
    for (Mailbox::Messages messages = Select(mask); !messages.empty(); messages = Select(mask)) {
        // Two mandatory messages without screens bring m_waiting to 2 of 2, so the loop goes on to
        // an important one; once that is shown, 2 < 3 ends it. A handler that fails in another way
        // ends it too, as its message is not in m_waiting. Going on means that the whole batch
        // waits and Select leaves it out, so the same messages do not come round again.
        const std::size_t allWaiting = m_waiting.size() + messages.size();
        Routine handling = CoHandleAll(std::move(messages));
        co_await handling;
        // Others have their turn only when none of these could be shown.
        if (m_waiting.size() < allWaiting)
            co_return;
    }
}

Mailbox::Messages MailboxConsumer::GetShowable(MessageImportance importance) const
{
    Mailbox::Messages messages = m_mailbox->GetMessages(importance);
    std::erase_if(messages, [this](const auto& message) { return std::ranges::find(m_waiting, message) != m_waiting.end(); });
    return messages;
}

Mailbox::Messages MailboxConsumer::Select(MessageImportance mask) const
{
    if (!HasAny(mask, MessageImportance::Mandatory | MessageImportance::Important | MessageImportance::Discardable))
        throw std::invalid_argument("Try again with correct importance value: importance");
    if (HasAny(mask, MessageImportance::Mandatory))
        if (Mailbox::Messages mandatory = GetShowable(MessageImportance::Mandatory); !mandatory.empty())
            return mandatory;
    // At most one message is taken: an Important one goes before a Discardable one, however small
    // the priority number of the latter.
    for (const MessageImportance importance : {MessageImportance::Important, MessageImportance::Discardable})
        if (HasAny(mask, importance))
            if (const Mailbox::Messages messages = GetShowable(importance); !messages.empty())
                return {messages.front()};
    return {};
}

Routine MailboxConsumer::ConsumeMails(std::string id, std::optional<std::string> content)
{
    Mailbox::Messages messages = m_mailbox->GetMessages(id);
    std::erase_if(messages, [&](const auto& message) { return message->content != content; });
    Routine handling = CoHandleAll(std::move(messages));
    co_await handling;
}

Routine MailboxConsumer::ConsumeMail(std::string id, std::optional<std::string> content)
{
    // If the most urgent message with this id says A and the next one B, asking for B does nothing
    // here, while ConsumeMails would show it.
    const std::shared_ptr<const Mailbox::Message> message = m_mailbox->GetMessage(id);
    if (!message || message->content != content)
        co_return;
    Routine handling = HandleMessage(message);
    co_await handling;
}

Routine MailboxConsumer::CoHandleAll(Mailbox::Messages messages)
{
    for (const std::shared_ptr<const Mailbox::Message>& message : messages) {
        // While an earlier one was shown, this one may have been read elsewhere, or another player may have come.
        if (message->IsDisposed())
            continue;
        Routine handling = HandleMessage(message);
        co_await handling;
    }
}

Routine MailboxConsumer::HandleMessage(std::shared_ptr<const Mailbox::Message> message)
{
    const auto found = m_messageHandlers.find(message->id);
    if (found == m_messageHandlers.end()) {
        // Without a handler it would fail each time, so it is logged and then marked read below.
        LogError("Message was not handled, message:\n" + message->ToString());
    } else {
        try {
            // The call belongs in the try block as well as the wait: a handler that is a plain
            // function throws MissingScreen from the call itself, a coroutine while it runs.
            Routine handling = found->second->HandleMessage(message);
            co_await handling;
        } catch (const MissingScreen& missing) {
            LogInfo(std::string("A message waits: ") + missing.what());
            m_waiting.push_back(message);
            co_return;
        } catch (...) {
            // It stays for the next time, and does not keep the others from being shown.
            LogException("handling a message (" + message->ToString() + ")");
            co_return;
        }
    }
    m_mailbox->MarkMessageRead(*message);
}

}
