/*
 * Runs the bot that plays levels by itself inside a real level scene and checks its choice of
 * shots, the errors it logs and its way from level to level. The tests start it by a signal, as
 * the game does, then either call single steps of it directly or let the scene run until something
 * has happened. Listeners for launched bubbles tell what it really shot. Where errors are counted,
 * the level or the queue is first brought into a state that the bot has to complain about or
 * accept.
 */
#include "level/bot/Bot.h"
#include "engine/core/Log.h"
#include "gridview/GridView.h"
#include "level/carousel/CarouselLogic.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/playfield/ShotPath.h"
#include "puzzle/playfield/TileObjectSet.h"
#include "puzzle/shot/IShotPathCalculator.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "puzzle/turn/IMatchLogic.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include "tests/level/LevelSceneTest.h"
#include "tools/menu/BotPage.h"
#include "tools/menu/DebugUI.h"

using namespace engine;

namespace zarn {
namespace {

class BotTest : public LevelSceneTest {
protected:
    using LevelSceneTest::LevelSceneTest;

    // The signal is named by the caller, while the types of the arguments are deduced.
    template <class Signal, class... Arguments> void Dispatch(Arguments&&... arguments)
    {
        stage.GetRuntime().GetSignals().Get<Signal>().Dispatch(std::forward<Arguments>(arguments)...);
    }
    // Mode and move limit are set here whatever the caller passes, so a test can choose just the
    // other values, such as the range of levels.
    void StartBot(BotSetup setup = {})
    {
        setup.mode = BotMode::BiggestGroup;
        setup.moveLimit = 30;
        Dispatch<GameSignals::BotActive>(setup);
    }
    CarouselLogic& GetQueue() { return FindLevel()->GetGridInput().GetCarouselLogic(); }

    Bot& bot = services.Get<Bot>();
};

// Both ask the player whose trick they shall play.
class BotWithNavraAndVorrikTest : public BotTest {
protected:
    BotWithNavraAndVorrikTest()
        : BotTest(46, {.left = CharacterType::TirloNavra, .right = CharacterType::GrobVorrik})
    {
    }
};

}

TEST_F(BotTest, StaysWithinTheSaga)
{
    // Both bounds lie outside the saga and have to be brought back into it, -9 to 1 and 200 to the
    // last level with content.
    StartBot({.startLevel = -9, .endLevel = 200});
    EXPECT_EQ(bot.GetSetup().startLevel, 1);
    EXPECT_EQ(bot.GetSetup().endLevel, services.Get<IChapterDatabase>().GetEndOfContentLevel());
}

TEST_F(BotTest, AThirdBubbleBelongsToSuperSwap)
{
    // Starting the bot anew begins a new log, so the errors of one count aren't in the next.
    const auto countErrors = [this] {
        StartBot();
        bot.SetUpNewShot();
        return bot.GetCurrentLevelLog().errors.size();
    };
    // A third bubble in the queue is an error by itself. Once the power for an additional slot is
    // active the same queue is fine.
    GetQueue().PushShot(GetQueue().GetActiveShotType());
    EXPECT_EQ(countErrors(), 1U);
    Dispatch<GameSignals::AdditionalSlotPowerActive>();
    EXPECT_EQ(countErrors(), 0U);
}

TEST_F(BotTest, FindsGluedBubblesOfAColorAsTheCatapultDoes)
{
    ZarnGameLogic& logic = FindLevel()->GetLogic();
    const TileObjectType bubble = GetQueue().GetActiveShotType();
    // Relies on the glued types following each other in the order of the color indices: the color
    // with index 2 gives the type two after GlueBubble1.
    const auto glued = static_cast<TileObjectType>(static_cast<int>(TileObjectType::GlueBubble1) + static_cast<int>(GetColorIndex(bubble)));
    // The two calls below build on each other. The first turns all bubbles of the color into glued
    // ones, and the bot must still find the color. The second takes those away too, so that
    // nothing of the color is left and one error is due.
    const auto countErrorsWithout = [&](TileObjectType gone) {
        // Goes through a copy, as disposing of objects and creating others changes the grid's own
        // list.
        for (TileObject* t : std::vector(logic.GetGrid().GetTileObjects()))
            if (t->GetTileObjectType() == gone) {
                t->Dispose(logic, DisposeReasons::Replaced);
                if (gone == bubble)
                    logic.CreateTileObjectAt(glued, t->GetTilePos());
            }
        // The disposed objects have to leave the grid and the colors be counted again before the
        // bot looks at them.
        logic.GetGrid().Cleanup();
        logic.GetGrid().UpdateColorCount(0);
        StartBot();
        bot.SetUpNewShot();
        return bot.GetCurrentLevelLog().errors.size();
    };
    EXPECT_EQ(countErrorsWithout(bubble), 0U);
    EXPECT_EQ(countErrorsWithout(glued), 1U);
}

TEST_F(BotTest, KeepsTheErrorsOfALostLevel)
{
    StartBot();
    // Provokes the error about a third bubble, which must still be in the log after the level is
    // lost.
    GetQueue().PushShot(GetQueue().GetActiveShotType());
    bot.SetUpNewShot();
    Dispatch<GameSignals::CheatLoseLevel>();
    StepUntil([this] { return bot.GetLogCount() > 0; });
    const LogCapture log;
    bot.WriteFinalLogs();
    for (const char* line : {"Error Details: Third shot available", "Finished level without errors: False", "exit_screen: failed"})
        EXPECT_TRUE(log.Has(LogLevel::Info, line)) << line;
}

TEST_F(BotTest, BeginsALevelFromTheMap)
{
    services.Get<Scenes>().GoToMap();
    // Waits until the old level is gone as well, or the wait for a level further down could be met
    // by that one.
    StepUntil([this] { return !FindLevel() && services.Get<Scenes>().IsSceneLoaded(Scenes::MAP); });
    services.Get<DebugUI>().GetObject().Get<BotPage>()->StartBot(BotMode::BiggestGroup);
    StepUntil([this] { return FindLevel() && FindLevel()->GetGridInput().IsReadyForInput(); });
    EXPECT_EQ(bot.GetCurrentLevelLog().data.at("Level number"), "1");
}

TEST_F(BotTest, ShootsTheBubbleThatTakesAwayTheMost)
{
    ZarnGameLogic& logic = FindLevel()->GetLogic();
    const GridView& grid = *stage.GetTree().GetRoot().GetInChildren<GridView>();
    // Without a hit there is no cell to preview from, so such a shot counts as 0.
    const auto countRemoved = [&](const ShotPathResultCollection& shot, TileObjectType bubble) {
        const auto& results = shot.GetResults();
        const bool hits = !results.empty() && results.front().path.HitSomething();
        return hits ? logic.GetMatchLogic().PreviewObjectsToRemove(results.front().path.GetHitHex(), bubble, 1).size() : 0;
    };
    std::size_t most = 0;
    // Tries 29 directions with both bubbles of the queue, 58 shots in all. Steps of 0.25 are exact
    // in a float, so 3.5 itself is reached.
    for (float x = -3.5F; x <= 3.5F; x += 0.25F)
        for (const TileObjectType bubble : {GetQueue().GetActiveShotType(), GetQueue().GetNextShotType()}) {
            // The aim is given in the space of the scene and has to be brought into that of the
            // grid.
            logic.GetShotCalculator().CalculateShot(bubble, Vec2{x, -2} - grid.GetGlobalSpaceOffset());
            most = std::max(most, countRemoved(logic.GetShotCalculator().GetOutput(), bubble));
        }
    ASSERT_GT(most, 0U);
    std::optional<std::size_t> removed;
    // Counts at the moment of the launch, since the grid changes once the bubble lands. The number
    // is compared and not the shot, as several shots may take away equally many.
    const Connection launched = stage.GetRuntime().GetSignals().Get<GameSignals::BubbleLaunched>().Listen(
        [&](const ShotPathResultCollection& shot) { removed = countRemoved(shot, shot.GetResults().front().bubbleType); });
    StartBot();
    StepUntil([&] { return removed.has_value(); });
    EXPECT_EQ(removed, most);
}

TEST_F(BotTest, ShootsAlsoWhenTheBubbleThatItChoseIsGone)
{
    StartBot();
    bot.SetUpNewShot();
    // Plants a best shot with a high score for a type that the queue can't offer. The bot must
    // find another one instead of waiting for it.
    bot.StoreBestShot({0, -2}, 1000, TileObjectType::Goal);
    bool hasShot = false;
    const Connection launched
        = stage.GetRuntime().GetSignals().Get<GameSignals::BubbleLaunched>().Listen([&](const ShotPathResultCollection&) { hasShot = true; });
    StepUntil([&] { return hasShot; });
}

TEST_F(BotWithNavraAndVorrikTest, PlaysOnWithoutAnAnswer)
{
    std::vector<TileObjectType> shots;
    const Connection launched = stage.GetRuntime().GetSignals().Get<GameSignals::BubbleLaunched>().Listen(
        [&](const ShotPathResultCollection& shot) { shots.push_back(shot.GetResults().front().bubbleType); });
    StartBot();
    // Charges both characters at once, which is when the player would be asked. The bot has to go
    // on without the popup and still use one of the boosters within four shots.
    Dispatch<GameSignals::InstantBoosterCharge>(CharacterPosition::Both);
    StepUntil([&] { return shots.size() == 4; });
    EXPECT_TRUE(std::ranges::any_of(shots, IsTirloBooster));
    EXPECT_FALSE(services.Get<PopupManager>().IsAnyPopupOpen());
}

TEST_F(BotTest, StartsOverAfterItsLastLevelAndTellsOfAll)
{
    // The range ends at level 1, the one being played, so the next level is the start of the range
    // again, 3. This is also the moment when the summary is written.
    StartBot({.startLevel = 3, .endLevel = 1});
    const LogCapture log;
    EXPECT_EQ(bot.NextLevel(), 3);
    EXPECT_TRUE(log.Has(LogLevel::Info, "[Bot] Play summary:"));
    EXPECT_TRUE(log.Has(LogLevel::Info, "Level number: 1\nChapter-Level: 1-1\n"));
}

}
