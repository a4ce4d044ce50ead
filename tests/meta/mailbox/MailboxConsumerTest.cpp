/*
 * Runs the mailbox consumer against the player's mailbox, with handlers that write down what they
 * were given instead of opening screens. The consumer gets its handlers from the factory offered
 * in the container and runs them over several frames. The shared notes then show the order, and by
 * the word closed whether a handler got to its end. Among the messages that qualify, a lower
 * priority number comes first.
 */
#include "meta/mailbox/MailboxConsumer.h"
#include "engine/core/Log.h"
#include "engine/core/TemporaryFolder.h"
#include "meta/mailbox/MessageHandler.h"
#include "meta/mailbox/MessageHandlerFactory.h"
#include "tests/services/PlayerServices.h"
#include <gtest/gtest.h>

namespace zarn {

namespace {

using Persistent = Mailbox::PersistentMessage;
using enum MessageImportance;

// Handles every message in one frame, and writes down which.
class NotingHandler : public MessageHandler {
public:
    NotingHandler(engine::Container& services, std::string& notes)
        : MessageHandler(services)
        , m_notes(notes)
    {
    }

    // The shared pointer is taken by value, so the message outlives the pause between frames. A
    // failure comes after that pause, so the content is noted but no closing.
    engine::Routine HandleMessage(std::shared_ptr<const Mailbox::Message> message) override
    {
        m_notes += *message->content + " ";
        co_await engine::NextFrame();
        if (message->content == "broken")
            throw std::runtime_error("no screen");
        m_notes += "closed ";
    }

private:
    std::string& m_notes;
};

// Owns the notes that its handlers write to by reference, so it must outlive them. It makes a
// handler for whatever it is asked for.
class NotingHandlers : public MessageHandlerFactory {
public:
    explicit NotingHandlers(engine::Container& services)
        : m_services(services)
    {
    }
    std::unique_ptr<MessageHandler> Create(std::string_view) override { return std::make_unique<NotingHandler>(m_services, notes); }
    std::string notes;

private:
    engine::Container& m_services;
};

class MailboxConsumerTest : public testing::Test {
protected:
    MailboxConsumerTest()
        : m_player(m_folder.GetPath())
        , m_handlers(m_player.services)
    {
        m_player.services.Offer<MessageHandlerFactory>(m_handlers);
        m_consumer.Inject(m_player.services);
        m_consumer.Initialize();
    }

    // Takes importance before priority, the other way round than AddMessage.
    void Add(const char* id, const char* content, MessageImportance importance, int priority = 1)
    {
        m_player.mailbox->AddMessage<Persistent>(id, content, priority, importance);
    }
    // What was handled, and when its screen closed.
    std::string Run(engine::Routine routine)
    {
        m_handlers.notes.clear();
        const engine::RoutineHandle handle = m_player.runtime.GetRoutines().Begin(std::move(routine));
        // Gives up after 20 frames, so a routine that does not end fails the check instead of
        // hanging the test.
        for (int frame = 0; frame < 20 && handle.IsRunning(); frame++)
            m_player.Step();
        EXPECT_FALSE(handle.IsRunning());
        return m_handlers.notes;
    }

    const engine::LogCapture m_log;
    const engine::TemporaryFolder m_folder;
    PlayerServices m_player;
    NotingHandlers m_handlers;
    MailboxConsumer m_consumer;
};

}

TEST_F(MailboxConsumerTest, ShowsEverythingMandatoryOrOneOfTheOthers)
{
    Add("rating_prompt", "rate", Important);
    Add("feature", "offer", Important, 2);
    Add("feature", "quests", Mandatory, 5);
    Add("badge_unlock", "badge", Mandatory, 4);
    Add("facebook_connection", "friends", Discardable);
    const MessageImportance hub = Important | Mandatory;
    // Mandatory messages go together, 4 before 5, and nothing merely important joins them. Once
    // they are gone each run shows a single message: rate with priority 1 first, and offer with 2
    // only in a later hub run.
    EXPECT_EQ(Run(m_consumer.ConsumeMails(hub)), "badge closed quests closed ");
    EXPECT_EQ(Run(m_consumer.ConsumeMails(hub)), "rate closed ");
    EXPECT_EQ(Run(m_consumer.ConsumeMails(Mandatory | Discardable)), "friends closed ");
    EXPECT_EQ(Run(m_consumer.ConsumeMails(hub)), "offer closed ");
    EXPECT_EQ(Run(m_consumer.ConsumeMails(hub)), "");
    Run(m_consumer.ConsumeMails(static_cast<MessageImportance>(8)));
    EXPECT_TRUE(m_log.Has(engine::LogLevel::Error, "correct importance"));
}

TEST_F(MailboxConsumerTest, ShowsOnlyWhatIsAskedFor)
{
    Add("feature", "quests", Mandatory);
    Add("feature", "pinata", Mandatory);
    // ConsumeMail looks only at the first feature message, which is quests; ConsumeMails reaches
    // past it.
    EXPECT_EQ(Run(m_consumer.ConsumeMail("feature", "pinata")), "") << "another one comes first";
    EXPECT_EQ(Run(m_consumer.ConsumeMails("feature", "pinata")), "pinata closed ");
    EXPECT_EQ(Run(m_consumer.ConsumeMail("feature", "quests")), "quests closed ");
}

TEST_F(MailboxConsumerTest, KeepsWhatFailedAndDropsWhatNobodyHandles)
{
    Add("feature", "broken", Mandatory, 1);
    Add("dailyquests", "new", Mandatory, 2);
    Add("feature", "quests", Mandatory, 3);
    // The handler of broken throws, yet the run goes on to quests, and the message stays in the
    // mailbox. The one for dailyquests is dropped with an error; the factory here refuses nothing,
    // so that decision is made elsewhere.
    EXPECT_EQ(Run(m_consumer.ConsumeMails(Mandatory)), "broken quests closed ");
    EXPECT_TRUE(m_log.Has(
        engine::LogLevel::Error, "Message was not handled, message:\nMessage: ID = dailyquests, priority = 2, importance = Mandatory\nnew"));
    ASSERT_EQ(m_player.mailbox->GetMessages(Mandatory).size(), 1u);
    EXPECT_EQ(m_player.mailbox->GetMessage("feature")->content, "broken");
}

TEST_F(MailboxConsumerTest, PassesOverWhatWasReadOrCameMeanwhile)
{
    Add("feature", "first", Mandatory, 1);
    Add("feature", "second", Mandatory, 2);
    // Begin already runs far enough to fix the list of messages, so late, added afterwards, has to
    // wait for another run. The second one is on the list, but being read by its turn it is
    // skipped.
    const engine::RoutineHandle handle = m_player.runtime.GetRoutines().Begin(m_consumer.ConsumeMails(Mandatory));
    m_player.mailbox->MarkMessageRead(*m_player.mailbox->GetMessages("feature").back());
    Add("feature", "late", Mandatory, 3);
    for (int frame = 0; frame < 5; frame++)
        m_player.Step();
    EXPECT_FALSE(handle.IsRunning());
    EXPECT_EQ(m_handlers.notes, "first closed ");
    EXPECT_EQ(m_player.mailbox->GetMessage("feature")->content, "late");
}

}
