#pragma once
#include "engine/scene/Service.h"
#include "foundation/Flags.h"
#include <boost/describe/class.hpp>
#include <boost/describe/enum.hpp>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class Container;
}

namespace zarn {

class IUserPrefs;

// A message has one of these; sets of them select messages.
enum class MessageImportance {
    None = 0,
    // Waits until its screen is opened for another reason.
    Discardable = 1,
    // One at a time, when the player comes to the map.
    Important = 2,
    // All of them, before anything else.
    Mandatory = 4,
};
BOOST_DESCRIBE_ENUM(MessageImportance, None, Discardable, Important, Mandatory)
constexpr bool IsSetOfFlags(MessageImportance) { return true; }

// Something that the player is to be told later. Nobody changes it once it is in the mailbox.
class MailboxMessage {
public:
    MailboxMessage() = default;
    // Throws for a message without importance.
    MailboxMessage(std::string id, std::optional<std::string> content, int priority, MessageImportance importance);
    virtual ~MailboxMessage() = default;

    // The kind, which decides who handles it.
    std::string id;
    // What it is about. None and an empty text are two different things.
    std::optional<std::string> content;
    // Among equally important messages, the smallest number comes first.
    int priority = 0;
    MessageImportance importance = MessageImportance::None;

    virtual bool IsPersistent() const = 0;
    // It is no longer in the mailbox.
    bool IsDisposed() const { return m_isDisposed; }
    std::string ToString() const;

private:
    friend class Mailbox;
    bool m_isDisposed = false;
    BOOST_DESCRIBE_CLASS(MailboxMessage, (), (id, content, priority, importance), (), ())
};

// What waits for the player until the map has time for it: news, gifts, unlocked features. A message outlives the session, unless it is a
// NonPersistentMessage.
//
//     mailbox.AddMessage<Mailbox::PersistentMessage>(Mailbox::ID_FEATURE, "Quests", 5, MessageImportance::Mandatory);
class Mailbox : public engine::Service {
public:
    using MessageImportance = zarn::MessageImportance;
    using Message = MailboxMessage;
    using Messages = std::vector<std::shared_ptr<const Message>>;

    class PersistentMessage : public Message {
    public:
        using Message::Message;
        bool IsPersistent() const override { return true; }
        BOOST_DESCRIBE_CLASS(PersistentMessage, (MailboxMessage), (), (), ())
    };
    class NonPersistentMessage : public Message {
    public:
        using Message::Message;
        bool IsPersistent() const override { return false; }
    };

    static constexpr const char* ID_TUTORIAL = "tutorial";
    static constexpr const char* ID_DAILY_QUESTS = "dailyquests";
    static constexpr const char* ID_FEATURE = "feature";
    static constexpr const char* ID_LEVEL_TUTORIAL_COMPLETE = "level_tutorial_complete";
    static constexpr const char* ID_BADGE_UNLOCK = "badge_unlock";
    static constexpr const char* ID_SPECIAL_OFFER = "special_offer";
    static constexpr const char* ID_FACEBOOK_CONNECT_SUGGESTION = "facebook_connection";
    static constexpr const char* ID_END_OF_CONTENT = "end_of_content";
    static constexpr const char* ID_WIN_STREAK = "win_streak";
    static constexpr const char* ID_STAR_TOURNAMENT = "star_tournament";
    static constexpr const char* ID_PINATA = "pinata";
    static constexpr const char* ID_RATING_PROMPT = "rating_prompt";

    using Service::Service;
    void Inject(engine::Container& services);
    void Initialize();

    // Takes the place of an earlier message with the same id and content.
    void AddMessage(std::shared_ptr<Message> message);
    template <std::derived_from<Message> T, class... Arguments> void AddMessage(Arguments&&... arguments)
    {
        AddMessage(std::make_shared<T>(std::forward<Arguments>(arguments)...));
    }

    // The most urgent one with this id, or none.
    std::shared_ptr<const Message> GetMessage(std::string_view id) const;
    bool HasAnyMessage(std::span<const std::string_view> ids) const;
    // These are copies, most urgent first: messages can be handled on the way.
    Messages GetMessages(std::string_view id) const;
    Messages GetMessages(MessageImportance mask) const;
    // Only this very message goes, not one that says the same.
    void MarkMessageRead(const Message& message);

private:
    void Load();
    void Save();
    void SaveIfNeeded();
    template <class Predicate> void Remove(Predicate isRemoved);

    IUserPrefs* m_userPrefs = nullptr;
    std::vector<std::shared_ptr<Message>> m_messages;
    bool m_hasUnsavedChanges = false;
    engine::Connection m_saving;
};

}
