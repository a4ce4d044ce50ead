/*
 * Keeps a sorted list of messages for the player and stores the persistent ones in the user
 * preferences. Changes set a flag, and SaveIfNeeded writes the list when a frame or one of several
 * events calls for it. Inject must run before Initialize, which loads from the preferences.
 * Removed messages are marked as disposed, so that holders of a copied list can tell.
 */
#include "meta/mailbox/Mailbox.h"
#include "engine/core/RecordCode.h"
#include "engine/core/Runtime.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/Container.h"
#include "services/ServiceSignals.h"
#include "services/player/StoredRecord.h"
#include <stdexcept>

template struct engine::Record<zarn::Mailbox::PersistentMessage>;

using namespace engine;

namespace zarn {

namespace {

const std::string KEY_MAILBOX = "Mailbox";

const PolymorphicCollection<MailboxMessage>& GetStoredMessages()
{
    // Save hands over the messages whose IsPersistent is true, so another persistent class has to
    // be added here too.
    static const auto MESSAGES = PolymorphicCollection<MailboxMessage>().Add<Mailbox::PersistentMessage>("PersistentMessage");
    return MESSAGES;
}

bool IsMoreUrgent(const std::shared_ptr<MailboxMessage>& a, const std::shared_ptr<MailboxMessage>& b)
{
    // A Mandatory message with priority 9 comes before an Important one with priority 1; between
    // two Mandatory ones, 1 comes before 9.
    return a->importance != b->importance ? a->importance > b->importance : a->priority < b->priority;
}

}

MailboxMessage::MailboxMessage(std::string id, std::optional<std::string> content, int priority, MessageImportance importance)
    : id(std::move(id))
    , content(std::move(content))
    , priority(priority)
    , importance(importance)
{
    if (importance == MessageImportance::None)
        throw std::invalid_argument("MessageImportance cannot be 'None'");
}

std::string MailboxMessage::ToString() const
{
    return FormatText(
        "Message: ID = {0}, priority = {1}, importance = {2}\n{3}", id, priority, GetEnumeratorName(importance), content.value_or(std::string()));
}

void Mailbox::Inject(Container& services) { services.Get(m_userPrefs); }

void Mailbox::Initialize()
{
    // Id and content are the same each time, so a repeated signal replaces the waiting message
    // instead of adding another.
    Listen<GameSignals::DailyQuestsStarted>(
        [this] { AddMessage<PersistentMessage>(ID_DAILY_QUESTS, std::nullopt, 5, MessageImportance::Discardable); });
    Listen<GameSignals::UserChanged>([this] { Load(); });
    // Shortly before the player's values are stored: whoever has won a level must not lose the gift that it announces.
    m_saving = GetRuntime().Listen(Phase::Draw, [this] { SaveIfNeeded(); });
    // After these there may be no further frame, or another player's.
    Listen<GamePaused>([this] { SaveIfNeeded(); });
    Listen<GameQuitting>([this] { SaveIfNeeded(); });
    Listen<GameSignals::OnOrvelLoginStart>([this] { SaveIfNeeded(); });
    Load();
}

void Mailbox::SaveIfNeeded()
{
    // The flag is cleared in the same step, so several changes in one frame lead to a single
    // write.
    if (std::exchange(m_hasUnsavedChanges, false))
        Save();
}

template <class Predicate> void Mailbox::Remove(Predicate isRemoved)
{
    std::erase_if(m_messages, [&](const std::shared_ptr<Message>& message) {
        if (!isRemoved(*message))
            return false;
        // Routines such as MailboxConsumer::CoHandleAll may still hold this message in their copy
        // of the list, and skip it by this mark.
        message->m_isDisposed = true;
        return true;
    });
}

void Mailbox::AddMessage(std::shared_ptr<Message> message)
{
    Remove([&](const Message& other) { return other.id == message->id && other.content == message->content; });
    m_messages.push_back(std::move(message));
    // Stable, so messages of equal urgency keep the order in which they were added. GetMessage
    // relies on the sorting when it takes the first match.
    std::ranges::stable_sort(m_messages, IsMoreUrgent);
    m_hasUnsavedChanges = true;
}

std::shared_ptr<const Mailbox::Message> Mailbox::GetMessage(std::string_view id) const
{
    const auto found = std::ranges::find_if(m_messages, [&](const auto& message) { return message->id == id; });
    return found == m_messages.end() ? nullptr : *found;
}

bool Mailbox::HasAnyMessage(std::span<const std::string_view> ids) const
{
    return std::ranges::any_of(ids, [this](std::string_view id) { return GetMessage(id) != nullptr; });
}

Mailbox::Messages Mailbox::GetMessages(std::string_view id) const
{
    Messages found;
    std::ranges::copy_if(m_messages, std::back_inserter(found), [&](const auto& message) { return message->id == id; });
    return found;
}

Mailbox::Messages Mailbox::GetMessages(MessageImportance mask) const
{
    Messages found;
    // With Important | Mandatory, which is 6, a message of importance 2 is taken and one of
    // importance 1 is not.
    std::ranges::copy_if(m_messages, std::back_inserter(found), [&](const auto& message) { return HasAll(mask, message->importance); });
    return found;
}

void Mailbox::MarkMessageRead(const Message& message)
{
    Remove([&](const Message& other) { return &other == &message; });
    m_hasUnsavedChanges = true;
}

void Mailbox::Load()
{
    // This also marks the old messages as disposed, so a routine that is still working through
    // them skips the rest.
    Remove([](const Message&) { return true; });
    // Messages without importance are dropped, as the constructor would refuse them. The list is
    // not sorted again, because Save wrote it in order.
    for (std::unique_ptr<Message>& message : ReadStoredList(*m_userPrefs, KEY_MAILBOX, GetStoredMessages()))
        if (message->importance != MessageImportance::None)
            m_messages.push_back(std::move(message));
    m_hasUnsavedChanges = false;
}

void Mailbox::Save()
{
    std::vector<std::shared_ptr<Message>> persistent;
    std::ranges::copy_if(m_messages, std::back_inserter(persistent), &Message::IsPersistent);
    m_userPrefs->SetString(KEY_MAILBOX, GetStoredMessages().Serialize(persistent));
}

}
