/*
 * Checks when the player is asked for a rating and how each platform does it. One test sends wins
 * as signals and looks for the prompt in the mailbox; the other runs the message's handler as a
 * routine, answers its screen if there is one, and looks at the store page and the stored counts.
 */
#include "engine/core/Log.h"
#include "engine/core/TemporaryFolder.h"
#include "meta/mailbox/MessageScreens.h"
#include "meta/mailbox/RatingMessageHandler.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "services/ServiceSignals.h"
#include "tests/services/PlayerServices.h"
#include <gtest/gtest.h>

namespace zarn {

namespace {

void WinLevel(PlayerServices& player, int level, bool playedBefore)
{
    // Level and results have to be in the game state before the signal goes out, because the
    // signal carries neither of them.
    player.gameState->levelSequenceNumber = level;
    player.gameState->results = GameStateObject::LevelResults{.levelPlayedBefore = playedBefore};
    LevelWinCondition won(10);
    player.runtime.GetSignals().Get<GameSignals::LevelCompleted>().Dispatch(won);
}

}

TEST(RatingPrompt, AsksAfterTheFirstWinOfCertainLevels)
{
    const engine::LogCapture log;
    const engine::TemporaryFolder folder;
    PlayerServices player(folder.GetPath());
    player.remoteConfig->SetFromJson(R"({"gameConfig": {"ratingPromptSagaLevels": [20]}})");
    // Each of these two wins misses one condition: level 20 was played before, and 21 is not in
    // the list.
    WinLevel(player, 20, true);
    WinLevel(player, 21, false);
    EXPECT_EQ(player.mailbox->GetMessage(Mailbox::ID_RATING_PROMPT), nullptr);
    WinLevel(player, 20, false);
    // The first prompt is still in the mailbox, and a second one must not join it.
    WinLevel(player, 20, false);
    EXPECT_EQ(player.mailbox->GetMessages(Mailbox::ID_RATING_PROMPT).size(), 1u);
}

TEST(RatingPrompt, AsksInTheWayOfEachDevice)
{
    const engine::LogCapture log;
    const engine::TemporaryFolder folder;
    PlayerServices player(folder.GetPath());
    // Returns whether the store page was opened.
    const auto ask = [&](engine::Platform platform, bool answer) {
        RatingMessageHandler handler(player.services, platform);
        const engine::RoutineHandle handling = player.runtime.GetRoutines().Begin(handler.HandleMessage(nullptr));
        // There is no such screen where the system itself asks, so the answer is used only if one
        // is found.
        if (const auto* screen = player.screens.GetFirst<RateUsScreen>()) {
            screen->rateAction(answer);
            player.screens.CloseFirst();
        }
        // Lets the routine go on after the answer, so that it can end.
        player.Step();
        EXPECT_FALSE(handling.IsRunning());
        const bool opensStore = player.screens.GetFirst<StorePageScreen>() != nullptr;
        if (opensStore)
            player.screens.CloseFirst();
        return opensStore;
    };
    EXPECT_FALSE(ask(engine::Platform::Ios, false));
    EXPECT_TRUE(player.rating->GetInfo().shown) << "the system asks there, and never tells";
    EXPECT_FALSE(ask(engine::Platform::Android, false));
    // The refusal has put back what the call before had set to true.
    EXPECT_FALSE(player.rating->GetInfo().shown);
    EXPECT_TRUE(ask(engine::Platform::Android, true));
    EXPECT_FALSE(ask(engine::Platform::Desktop, true));
    EXPECT_TRUE(player.rating->GetInfo().shown);
    // Each of the four calls counts, whatever the platform or the answer.
    EXPECT_EQ(player.rating->GetInfo().attemps, 4);

    player.runtime.GetSignals().Get<GameSignals::UserChanged>().Dispatch();
    EXPECT_EQ(player.rating->GetInfo().attemps, 4);
}

}
