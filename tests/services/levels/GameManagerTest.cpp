/*
 * Plays saga and event levels through GameManager without a puzzle: the fixture calls the prepare,
 * start, turn and completion handlers by hand, then reads lives, coins, stars, mail, screens and
 * streaks from services that share one PlayerServices. The handlers have to come in that order,
 * since a result is judged against what the progress held before it. A test moves through the saga
 * either by winning or by writing the progress directly.
 */
#include "services/levels/GameManager.h"
#include "engine/core/Log.h"
#include "engine/core/TemporaryFolder.h"
#include "meta/inventory/ProgressOperations.h"
#include "tests/services/PlayerServices.h"
#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace zarn {
namespace {

class GameManagerTest : public testing::Test {
protected:
    // JumpTo and the Prepare calls look levels up by number, so a pack has to be loaded before a
    // test's body runs.
    GameManagerTest()
    {
        player.levels->LoadLocalData();
        player.Step();
    }

    // Into the level, up to the end of its first turn.
    void Play(int sagaLevel)
    {
        gameManager->PrepareSagaLevel(sagaLevel);
        gameManager->HandleLevelStart();
        // Fixed limits make the rating independent of the level played: 200 and 250 points give
        // two stars, 300 give three.
        player.gameState->stars = Stars{100, 200, 300};
        gameManager->HandleTurnEnded();
        // A second turn, because only the first may take a life.
        gameManager->HandleTurnEnded();
    }
    // The reference points into the shared game state, which the next win changes. Copy the
    // results if they are needed after that.
    const GameStateObject::LevelResults& Win(int sagaLevel, int score)
    {
        Play(sagaLevel);
        gameManager->HandleLevelCompleted(score);
        return *player.gameState->results;
    }
    template <class Operation> int Count() const
    {
        // The cast also counts operations of types derived from Operation.
        return static_cast<int>(std::ranges::count_if(
            player.inventory->GetOperations(), [](const auto& operation) { return dynamic_cast<const Operation*>(operation.get()) != nullptr; }));
    }
    std::vector<std::string> GetMail() const
    {
        // A message becomes its id, a space and its content, such as "feature Pinata", with "-"
        // where it has no content.
        std::vector<std::string> texts;
        for (const auto& message : player.mailbox->GetMessages(MessageImportance::Mandatory))
            texts.push_back(message->id + " " + message->content.value_or("-"));
        return texts;
    }
    // As if the player had won everything before this level.
    void JumpTo(int sagaLevel)
    {
        // The place stored is that of the level before: for 21 it is chapter 1, level 20, which
        // leaves 21 as the next to be won. value() throws if the pack has no such level.
        const LevelPlace place = player.levels->GetLevelNumber(sagaLevel - 1).value();
        player.progress->SetCurrentChapter(place.chapter);
        player.progress->SetLastLevel(place.level);
    }

    // The order of these members matters: the folder has to be there before the player and outlive
    // them, and the references below need the player.
    TemporaryFolder folder;
    PlayerServices player{folder.GetPath()};
    TestScreens& screens = player.screens;
    WrittenScenes& scenes = player.scenes;
    GameManager* gameManager = player.gameManager;
    // Around the time of the test's clock.
    const std::int64_t yesterday = 1'800'000'000 - 86'400;
    // A day to either side, so moving the clock by two days ends an event that runs until
    // tomorrow.
    const std::int64_t tomorrow = 1'800'000'000 + 86'400;
};

TEST_F(GameManagerTest, TakesALifeWithTheFirstTurnAndGivesItBackForAVictory)
{
    const int lives = player.inventory->GetLivesCount();
    gameManager->PrepareSagaLevel(1);
    gameManager->HandleLevelStart();
    EXPECT_EQ(player.inventory->GetLivesCount(), lives) << "the player can still leave";
    Play(1);
    EXPECT_EQ(player.inventory->GetLivesCount(), lives - 1);
    gameManager->HandleLevelFailed();
    EXPECT_EQ(player.inventory->GetLivesCount(), lives - 1);
    // Down to lives - 2 with the first turn, and back to lives - 1 with the victory.
    Win(1, 150);
    EXPECT_EQ(player.inventory->GetLivesCount(), lives - 1);

    gameManager->PrepareEventLevel("race", "level_030", 2);
    gameManager->HandleLevelStart();
    gameManager->HandleTurnEnded();
    EXPECT_EQ(player.inventory->GetLivesCount(), lives - 1) << "levels of events cost none";
}

TEST_F(GameManagerTest, PaysOnlyForTheFirstVictory)
{
    struct Case {
        int sagaLevel;
        int coins;
        int xp;
        std::vector<std::string> mail;
    };
    // The cases climb the saga in one inventory and one progress, so each compares with amounts
    // read just before its own win.
    const Case cases[] = {
        {3, 0, 0, {}},
        {5, 30, 0, {"feature Pinata", "level_tutorial_complete bouncing"}},
        {12, 30, 0, {"feature ProfileView"}},
        {13, 30, 20, {"badge_unlock SimpleDispose1"}},
        {14, 30, 20, {"feature Powerup_Rainbowbubble"}},
    };
    for (const Case& c : cases) {
        JumpTo(c.sagaLevel);
        const int coins = player.inventory->GetSoftCurrency();
        const int xp = player.inventory->GetCount(ItemType::Experience);
        // A copy, since the wins below overwrite the results.
        const GameStateObject::LevelResults first = Win(c.sagaLevel, 250);
        EXPECT_TRUE(first.didLevelUp);
        EXPECT_EQ(std::tuple(first.starRating, first.coinsGained, first.xpGained), std::tuple(2, c.coins, c.xp)) << c.sagaLevel;
        EXPECT_EQ(player.inventory->GetSoftCurrency(), coins + c.coins);
        EXPECT_EQ(player.inventory->GetCount(ItemType::Experience), xp + c.xp);
        EXPECT_THAT(GetMail(), testing::IsSupersetOf(c.mail));

        gameManager->HandleLevelFailed();
        EXPECT_TRUE(player.gameState->results->levelPlayedBefore) << "or badges would forget what was done in it";
        // The first win has left its operation in the list already, so the test compares counts. A
        // score of 240 is below the 250 of before and must add none.
        const int operations = Count<SagaLevelCompleteOperation>();
        const GameStateObject::LevelResults worse = Win(c.sagaLevel, 240);
        EXPECT_EQ(std::tuple(worse.levelPlayedBefore, worse.didLevelUp, worse.coinsGained, worse.xpGained), std::tuple(true, false, 0, 0));
        EXPECT_EQ(Count<SagaLevelCompleteOperation>(), operations) << "it was better before";
        EXPECT_EQ(player.inventory->GetSoftCurrency(), coins + c.coins);
        // 300 beats 250, so the record rises from two stars to three although the level was won
        // before.
        Win(c.sagaLevel, 300);
        EXPECT_EQ(player.progress->GetLevelRecord(player.gameState->chapterNumber, player.gameState->levelNumberInChapter).stars, 3);
    }
    // The last case left the player at level 14, and a win in level 5 must not move them back.
    Win(5, 400);
    EXPECT_EQ(player.progress->GetLastLevel(), 14) << "who plays an old level again stays where they are";
}

// As a cheat does it.
TEST_F(GameManagerTest, CountsAVictoryWithoutPoints)
{
    JumpTo(9);
    // A score of 0 looks like no result at all, yet the second win has to know of the first.
    EXPECT_TRUE(Win(9, 0).didLevelUp);
    EXPECT_TRUE(Win(9, 0).levelPlayedBefore);
    gameManager->PrepareSagaLevel(10);
    gameManager->HandleCheatLevelCompleted(0);
    EXPECT_TRUE(player.progress->LevelPlayedBefore(1, 10));
}

TEST_F(GameManagerTest, PutsTheWinStreakAtStakeAndCountsNewStarsInATournament)
{
    JumpTo(40);
    player.progress->SaveNextWinStreakEvent({"streak", yesterday, tomorrow});
    // The cup starts at 40 stars: 200 points add two, which makes 42, and 310 points add only the
    // missing third, which makes 43.
    player.progress->SaveStarTournamentProgress({"cup", yesterday, tomorrow}, 40, 3);
    // The refresh takes the events from the progress, so they have to be saved before it.
    player.events->RefreshEventStatuses();
    ASSERT_TRUE(player.events->IsWinStreakEventActive() && player.events->IsStarTournamentEventActive());
    // Both refer to the live state of the events, so the expectations below see what the handlers
    // change without asking again.
    WinStreakEventState& streak = *player.events->GetCurrentWinStreakEvent();
    const StarTournamentEventState& cup = *player.events->GetCurrentStarTournamentEvent();

    streak.SetPersistentCurrentWinStreakTier(2);
    // Play stops before the result. The tier is down to 0 by then, so leaving in the middle of the
    // level costs the streak, and only the victory brings the 2 back.
    Play(40);
    EXPECT_EQ(streak.GetPersistentCurrentWinStreakTier(), 0);
    EXPECT_EQ(gameManager->GetWinStreakBeforeLevelStart(), 2);
    gameManager->HandleLevelCompleted(200);
    EXPECT_EQ(streak.GetPersistentCurrentWinStreakTier(), 2);
    EXPECT_EQ(cup.GetStarsCollected(), 42);
    Win(40, 310);
    EXPECT_EQ(cup.GetStarsCollected(), 43) << "only the third star is new";
    Win(40, 320);
    EXPECT_EQ(cup.GetStarsCollected(), 43);
    EXPECT_EQ(player.progress->GetLastStarTournamentScore(), 43) << "also after a restart";
    // The cup ended a day after the old time, so the three stars of level 41 come too late.
    player.clock->SetUtc(player.clock->GetUtc() + std::chrono::days(2));
    Win(41, 300);
    EXPECT_EQ(cup.GetStarsCollected(), 43) << "it is over";
}

TEST_F(GameManagerTest, TellsOfAStarPinataWhenThereAreEnoughStarsForIt)
{
    player.gacha->EnsureStarPinataInitialState();
    const int needed = player.progress->GetCurrentStarPinataState().currentStarPinataRequirement;
    const auto isTold = [this](const char* message) { return std::ranges::count(GetMail(), message) > 0; };
    // Each round wins a new level with three stars. The check at its top proves that no message
    // came before the total was reached.
    for (int level = 1; player.progress->GetTotalStarsCollected() < needed; level++) {
        EXPECT_FALSE(isTold("pinata star_pinata"));
        Win(level, 300);
    }
    EXPECT_TRUE(isTold("pinata star_pinata"));
    EXPECT_TRUE(isTold("tutorial star_pinata")) << "the player learns what that is";
}

TEST_F(GameManagerTest, BeginsTheNextWinStreakWithoutWhatTheLastOneHadReached)
{
    JumpTo(40);
    // It ends 100 seconds after the clock's 1'800'000'000, so the 200 seconds below end it while
    // the level is still being played.
    player.progress->SaveNextWinStreakEvent({"old", yesterday, yesterday + 86'400 + 100});
    player.events->RefreshEventStatuses();
    player.events->GetCurrentWinStreakEvent()->SetPersistentCurrentWinStreakTier(3);
    Play(40);
    player.progress->SaveNextWinStreakEvent({"new", yesterday, tomorrow});
    player.clock->SetUtc(player.clock->GetUtc() + std::chrono::seconds(200));
    player.events->RefreshEventStatuses();
    ASSERT_EQ(player.events->GetCurrentWinStreakEvent()->GetEventId(), "new");
    // The level put tier 3 of the old streak at stake but is won under the new one, which must not
    // receive it.
    gameManager->HandleLevelCompleted(200);
    EXPECT_EQ(player.progress->GetCurrentWinStreakTier(), 0);
}

TEST_F(GameManagerTest, ShowsTheGoalBeforeALevelAndTheMapIfThePlayerStaysAway)
{
    gameManager->OpenSagaPreLevelInfoPopup(1, 4, {}, PowerUp::ExtraMoves);
    const auto* screen = screens.GetFirst<PreLevelInfoScreen>();
    ASSERT_TRUE(screen);
    EXPECT_EQ(std::tuple(screen->chapterNumber, screen->levelNumber, screen->adPowerUp), std::tuple(1, 4, PowerUp::ExtraMoves));
    EXPECT_TRUE(screen->showPlayIndicator) << "the first level that begins on the map";
    EXPECT_FALSE(screen->sameLevelAsLastTime);
    EXPECT_FALSE(screen->goalText.empty());
    screen->onPlayLevel();
    EXPECT_EQ(scenes.log, "level ");
    screens.CloseFirst();

    gameManager->OpenReplayLevelDialog();
    EXPECT_TRUE(screens.GetFirst<PreLevelInfoScreen>()->sameLevelAsLastTime);
    screens.GetFirst<PreLevelInfoScreen>()->onCancel();
    // The log gathers scenes in their order, so cancelling adds the map after the level opened
    // earlier.
    EXPECT_EQ(scenes.log, "level map ");
    screens.CloseFirst();

    const LogCapture log;
    gameManager->OpenEventPreLevelInfoPopup("race", "level_999", 1, {});
    EXPECT_TRUE(log.Has(LogLevel::Error, "Level not found: level_999"));
    // The earlier screens were closed, so 0 means that the missing level opened none.
    EXPECT_EQ(screens.GetOpenCount(), 0U);
}

TEST_F(GameManagerTest, FindsLevelsByTheirNumberInTheSaga)
{
    EXPECT_EQ(gameManager->GetLevelIndexAndChapterIndex(1), (LevelPlace{1, 1}));
    EXPECT_EQ(gameManager->GetLevelIndexAndChapterIndex(20), (LevelPlace{1, 20}));
    // Chapter 1 has 20 levels, so 21 is 20 + 1 and begins chapter 2. In the same way 120 is 5 * 20
    // + 20.
    EXPECT_EQ(gameManager->GetLevelIndexAndChapterIndex(21), (LevelPlace{2, 1}));
    EXPECT_EQ(gameManager->GetLevelIndexAndChapterIndex(120), (LevelPlace{6, 20}));

    gameManager->PrepareSagaLevel(7);
    // A number past the end has to leave the level prepared before it as it was.
    gameManager->PrepareSagaLevel(player.levels->GetEndOfContentLevel() + 1);
    EXPECT_EQ(player.gameState->levelSequenceNumber, 7) << "there is no such level";
}

}
}
