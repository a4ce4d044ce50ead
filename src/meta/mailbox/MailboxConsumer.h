#pragma once
#include "engine/core/Object.h"
#include "engine/core/Routine.h"
#include "meta/mailbox/Mailbox.h"
#include <map>

namespace zarn {

class MessageHandler;
class MessageHandlerFactory;

// Shows the player what waits in the mailbox, one message after the other. Its routines run within that of whoever has time for it:
//
//     engine::Routine mails = m_mailboxConsumer->ConsumeMails(MessageImportance::Important | MessageImportance::Mandatory);
//     co_await mails;
class MailboxConsumer : public engine::Object {
public:
    MailboxConsumer();
    ~MailboxConsumer() override;
    void Inject(engine::Container& services);
    void Initialize();
    void AddMessageHandler(const std::string& id);

    // All mandatory messages; without any, the most urgent one of the others. Those whose screens are missing do not count. Throws when the
    // mask holds no importance.
    engine::Routine ConsumeMails(MessageImportance mask);
    // Every message that says just this.
    engine::Routine ConsumeMails(std::string id, std::optional<std::string> content);
    // Only the first message with this id, and only if it says this.
    engine::Routine ConsumeMail(std::string id, std::optional<std::string> content);
    // The message leaves the mailbox afterwards.
    engine::Routine HandleMessage(std::shared_ptr<const Mailbox::Message> message);

private:
    Mailbox::Messages Select(MessageImportance mask) const;
    Mailbox::Messages GetShowable(MessageImportance importance) const;
    engine::Routine CoHandleAll(Mailbox::Messages messages);

    Mailbox* m_mailbox = nullptr;
    MessageHandlerFactory* m_messageHandlerFactory = nullptr;
    std::map<std::string, std::unique_ptr<MessageHandler>, std::less<>> m_messageHandlers;
    // Found without a screen since the mail was last consumed.
    Mailbox::Messages m_waiting;
};

}
