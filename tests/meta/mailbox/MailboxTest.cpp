/*
 * Checks the order in which a mailbox hands out its messages, what takes the place of what, and
 * what outlives a restart or a change of player. Describe turns the messages into one line of
 * text, so that a single comparison covers order, id and content. The second test opens
 * PlayerServices twice on one folder, and the first has to step and finish its writing before the
 * second reads.
 */
#include "engine/core/Log.h"
#include "engine/core/TemporaryFolder.h"
#include "services/ServiceSignals.h"
#include "tests/services/PlayerServices.h"
#include <gtest/gtest.h>
#include <stdexcept>

namespace zarn {

namespace {

using Persistent = Mailbox::PersistentMessage;
using enum MessageImportance;

std::string Describe(const Mailbox::Messages& messages)
{
    std::string text;
    for (const auto& message : messages)
        text += message->id + ":" + message->content.value_or("none") + " ";
    return text;
}

constexpr MessageImportance ALL = Mandatory | Important | Discardable;

}

TEST(Mailbox, TellsTheMostUrgentFirstAndNothingTwice)
{
    const engine::LogCapture log;
    const engine::TemporaryFolder folder;
    const PlayerServices player(folder.GetPath());
    Mailbox& mailbox = *player.mailbox;
    mailbox.AddMessage<Persistent>("rating_prompt", "", 1, Important);
    mailbox.AddMessage<Persistent>("feature", "Quests", 5, Mandatory);
    mailbox.AddMessage<Persistent>("feature", "Pinata", 5, Mandatory);
    mailbox.AddMessage<Persistent>("badge_unlock", "EnterPortal", 4, Mandatory);
    // Importance decides first and the number second, with lower ones earlier: badge_unlock with 4
    // stands before both features with 5, and rating_prompt comes last in spite of its 1. Equals
    // stay in the order in which they were added.
    EXPECT_EQ(Describe(mailbox.GetMessages(ALL)), "badge_unlock:EnterPortal feature:Quests feature:Pinata rating_prompt: ");

    // The same message again takes the place of the first one, with its new urgency; without content it is another one.
    const auto replaced = mailbox.GetMessage("feature");
    mailbox.AddMessage<Persistent>("feature", "Quests", 1, Mandatory);
    mailbox.AddMessage<Persistent>("rating_prompt", std::nullopt, 2, Discardable);
    EXPECT_EQ(Describe(mailbox.GetMessages(ALL)), "feature:Quests badge_unlock:EnterPortal feature:Pinata rating_prompt: rating_prompt:none ");
    EXPECT_TRUE(replaced->IsDisposed());

    EXPECT_EQ(Describe(mailbox.GetMessages(Important | Discardable)), "rating_prompt: rating_prompt:none ");
    EXPECT_EQ(Describe(mailbox.GetMessages(None)), "");
    // The replaced message has the same id and content as its successor, yet marking it read must
    // leave the new one in place.
    mailbox.MarkMessageRead(*replaced);
    EXPECT_EQ(Describe(mailbox.GetMessages("feature")), "feature:Quests feature:Pinata ");
    EXPECT_THROW(Persistent("feature", "Quests", 1, None), std::invalid_argument);
}

TEST(Mailbox, KeepsForEachPlayerWhatIsWorthKeeping)
{
    const engine::LogCapture log;
    const engine::TemporaryFolder folder;
    const std::string kept = "feature:Quests dailyquests:none ";
    {
        PlayerServices player(folder.GetPath());
        // Not persistent, so it is missing from what the second PlayerServices finds.
        player.mailbox->AddMessage<Mailbox::NonPersistentMessage>("tutorial", "character_upgrade", 1, Important);
        // Brings the dailyquests message without content that the later checks expect.
        player.runtime.GetSignals().Get<GameSignals::DailyQuestsStarted>().Dispatch();
        // Late in the game's last frame.
        const engine::Connection winning
            = player.runtime.Listen(engine::Phase::LateUpdate, [&] { player.mailbox->AddMessage<Persistent>("feature", "Quests", 5, Mandatory); });
        // The listener adds its message during this step, so the same step must still store it
        // after LateUpdate.
        player.Step();
        player.userFolder.Finish();
    }
    PlayerServices player(folder.GetPath());
    EXPECT_EQ(Describe(player.mailbox->GetMessages(ALL)), kept);

    player.LogIn("anna");
    EXPECT_EQ(Describe(player.mailbox->GetMessages(ALL)), kept) << "the player only got a name";
    player.mailbox->AddMessage<Persistent>("badge_unlock", "EnterPortal", 4, Mandatory);
    player.LogIn("ben");
    EXPECT_EQ(Describe(player.mailbox->GetMessages(ALL)), "");
    player.LogIn("anna");
    EXPECT_EQ(Describe(player.mailbox->GetMessages(ALL)), "badge_unlock:EnterPortal " + kept);

    // JSON that breaks off. UserChanged makes the mailbox read the stored text again.
    player.prefs->SetString("Mailbox", "[{");
    player.runtime.GetSignals().Get<GameSignals::UserChanged>().Dispatch();
    EXPECT_EQ(Describe(player.mailbox->GetMessages(ALL)), "") << "a broken record counts as none";
}

}
