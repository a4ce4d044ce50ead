/*
 * Drives the automation controller through a headless game and checks which buttons it presses,
 * whether it gets past popups and levels, and how a run ends. The main fixture installs the game
 * on a stage with a fixed starting date, and each of its tests moves time on by stepping frames.
 * Results are read from click counters, game progress, captured log lines and the controller's
 * End(). The tutorial funnel is tested alone, without a stage, while the last test starts from a
 * level scene and swaps a lost level for a won one.
 */
#include "engine/core/Log.h"
#include "engine/core/TemporaryFolder.h"
#include "engine/core/UserFolder.h"
#include "engine/ui/Button.h"
#include "engine/ui/Element.h"
#include "meta/inventory/ZarnInventory.h"
#include "puzzle/LevelSignals.h"
#include "services/BuildConfig.h"
#include "services/LogCollector.h"
#include "tests/level/LevelSceneTest.h"
#include "tools/automation/OddrikAutomationController.h"
#include "tools/automation/TutorialFunnel.h"
#include <algorithm>
#include <filesystem>

using namespace engine;

namespace zarn {
namespace {

using Element = OddrikAutomationButton::Element;

// Members are built in the order of their declaration and destroyed in reverse, so the log folder
// outlives the stage that writes to it, and the services reference is bound to a stage that
// already exists.
class OddrikAutomationTest : public testing::Test {
protected:
    // The wall clock is replaced before anything else is set up, so that the installed game meets
    // the same date on each run and random draws taken from it can repeat.
    OddrikAutomationTest()
    {
        // Levels draw their chance from the time of day.
        stage.GetRuntime().GetClock().SetWallClock(std::make_shared<SteppedWallClock>(std::chrono::sys_days(std::chrono::year(2026) / 1 / 1)));
        // The collector gets a path in the temporary folder, which keeps a test run out of a
        // player's own logs.
        services.Add<LogCollector>(stage.GetRuntime().GetClock(), logs.GetPath());
        CoreInstaller::Install(stage, CONTENT_FOLDER);
        // The game was started for it.
        services.Get<BuildConfig>().autoRunOddrik = true;
    }

    // The tests count 60 of these frames as one second.
    void Step(int frames)
    {
        for (int i = 0; i < frames; i++)
            stage.Step(Stage::FRAME);
    }

    OddrikAutomationController& automation() { return services.Get<OddrikAutomationController>(); }

    const TemporaryFolder logs;
    Stage stage{{.width = 54, .height = 96, .headless = true}, CONTENT_FOLDER};
    Container& services = stage.GetServices();
};

// Turns the inventory into text that two states can be compared by. Characters are listed even
// with a count of zero, other items only with a count above zero, and lives not at all.
std::vector<std::string> ListItems(const ZarnInventory& inventory)
{
    std::vector<std::string> items;
    for (const std::unique_ptr<InventoryItemBase>& item : inventory.GetItems())
        // Only the device counts lives, and what is used up may still stand there.
        if (item->type != ItemType::Lives && (item->type == ItemType::Character || item->count > 0))
            items.push_back(item->ToString());
    // Sorting makes the comparison independent of the order in which the inventory holds its
    // items.
    std::ranges::sort(items);
    return items;
}

}

// The table holds the rule: a way starts at 1 and goes strictly up, and some steps may be left
// out. From 1 the funnel may go on to 3 or 5 but not to 6, and neither a repeated 2 nor a step
// back from 5 to 4 is accepted. No steps at all count as valid.
TEST(TutorialFunnel, HasEveryStepInItsOrder)
{
    struct Case {
        std::vector<int> steps;
        bool isValid;
    };
    for (const Case& way : {Case{{}, true}, Case{{1, 5, 6, 7, 8, 10, 12, 14, 15, 17}, true}, Case{{1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13}, true},
             Case{{1, 3, 5}, true}, Case{{2}, false}, Case{{1, 6}, false}, Case{{1, 2, 2}, false}, Case{{1, 5, 4}, false}}) {
        // A new capture for each case keeps the error of one way from being found in the next.
        const LogCapture log;
        TutorialFunnel funnel;
        for (const int step : way.steps)
            funnel.AddToFunnelSequence(
                {{"tutorial_step_number", std::to_string(step)}, {"tutorial_step_name", "open_level_1"}, {"tutorial_version", "1"}});
        EXPECT_EQ(funnel.ValidateFunnel(), way.isValid) << testing::PrintToString(way.steps);
        EXPECT_EQ(log.Has(LogLevel::Error, "Invalid funnel step"), !way.isValid);
        EXPECT_EQ(funnel.ValidateFunnel(), way.isValid) << "asked once more";
    }
}

TEST_F(OddrikAutomationTest, PressesWhatAFingerCanReachByWeight)
{
    struct Marked {
        Element element;
        Vec2 place;
        const OddrikAutomationButton* button = nullptr;
        int clicks = 0;
    };
    // The last one lies on the one before.
    std::array marked{Marked{Element::DismissPopup, {-300, 0}}, Marked{Element::NavigationClose, {300, 0}}, Marked{Element::None, {0, 300}},
        Marked{Element::StartLevel, {0, -300}}, Marked{Element::None, {0, -300}}};
    // The listeners hold references into the array above, which is declared first and therefore
    // outlives these connections.
    std::vector<Connection> clicks;
    for (Marked& mark : marked) {
        SceneObject& object = services.Get<PopupManager>().GetPopupRoot().AddChild("Marked");
        object.SetPosition(mark.place);
        object.Add<engine::Element>().SetSize({200, 200});
        clicks.push_back(object.Add<Button>().GetClicked().Listen([&mark] { mark.clicks++; }));
        auto& button = object.Add<OddrikAutomationButton>();
        button.SetElementType(mark.element);
        mark.button = &button;
    }
    automation().ToggleActive(automation().FindConfig("Progress"));
    constexpr int DRAWS = 200;
    for (int i = 0; i < DRAWS; i++) {
        // The assertion ends the test at the first draw that finds nothing to press, rather than
        // letting the counts below fail without a clear cause.
        ASSERT_TRUE(automation().PressRandomButton());
        stage.Step(Stage::FRAME);
    }
    // Both None buttons and the covered StartLevel button must get no click, so the two reachable,
    // typed buttons share all the draws.
    EXPECT_EQ(marked[0].clicks + marked[1].clicks, DRAWS);
    const float first = automation().GetButtonWeight(*marked[0].button);
    const float second = automation().GetButtonWeight(*marked[1].button);
    // With equal weights an even draw would pass as well, and the check below would prove nothing
    // about weighting.
    ASSERT_NE(first, second);
    // The expected share follows the weights. With weights 3 and 1, for example, 200 draws would
    // give the first button 150, and the tolerance is 200 / 10 = 20 clicks either way.
    EXPECT_NEAR(marked[0].clicks, DRAWS * first / (first + second), DRAWS / 10);
}

// Otherwise the automation would stand before it for ever, and so might a player.
TEST_F(OddrikAutomationTest, EveryScreenCanBeAnswered)
{
    // Nothing is in its list now, and it leaves with the last thing in it.
    const std::string empty = "PopupMissedQuests";
    PopupManager& popups = services.Get<PopupManager>();
    for (const std::string& screen : popups.GetScreens()) {
        // The reference is tested for null below because a popup may be gone altogether by the
        // time it is over.
        const Ref<Popup> popup = &popups.GetPopup(screen);
        popup->DebugOpen();
        const auto isOver = [&] { return !popup || popup->IsClosed(); };
        const auto isAnswerable = [&] {
            // A popup without an overlay and without an automation button asks nothing, so it
            // counts as answerable at once.
            const bool onlyTells = popup->GetOverlayType() == OverlayType::None && !popup->GetObject().GetInChildren<OddrikAutomationButton>();
            // The search covers everything beneath the popup root, so a button on another popup
            // that opened meanwhile counts too.
            const auto buttons = popups.GetPopupRoot().GetAllInChildren<OddrikAutomationButton>();
            return onlyTells || std::ranges::any_of(buttons, &OddrikAutomationButton::IsClickable);
        };
        // Waits at most 600 frames for a screen and goes on as soon as it is over or can be
        // answered.
        for (int frame = 0; frame < 600 && !isOver() && !isAnswerable(); frame++)
            stage.Step(Stage::FRAME);
        EXPECT_TRUE(isOver() || isAnswerable() || screen == empty) << screen;
        // Each screen must start without the one before it, so all are closed and given 60 frames
        // to leave.
        popups.CloseAllPopups();
        Step(60);
    }
}

TEST_F(OddrikAutomationTest, PlaysANewPlayersFirstLevels)
{
    constexpr int LEVELS = 5;
    const LogCapture log;
    ZarnInventory& inventory = services.Get<ZarnInventory>();
    services.Get<Scenes>().GoToStartScreen();
    automation().ToggleActive(automation().FindConfig("Progress"));
    const GameProgress& progress = services.Get<GameProgress>();
    // The frame limit turns a run that makes no progress into a failed expectation instead of an
    // endless loop.
    for (int frame = 0; frame < 30'000 && automation().IsOddrikActive() && progress.GetLastLevel() < LEVELS; frame++)
        stage.Step(Stage::FRAME);
    EXPECT_EQ(progress.GetLastLevel(), LEVELS);
    automation().ToggleActive(0);
    EXPECT_TRUE(log.Has(LogLevel::Info, "Valid funnel: True"));
    for (const LogLine& line : log.GetLines())
        EXPECT_NE(line.level, LogLevel::Error) << line.text;

    // The server, which only hears of the operations, comes to the same.
    const std::vector<std::string> owned = ListItems(inventory);
    inventory.UpdateFromData({}, 0);
    EXPECT_EQ(ListItems(inventory), owned);
}

// Nothing happens for 29 * 60 = 1740 frames and the game must still run, then 120 more must end
// it. The limit therefore lies between 29 and 31 of the test's seconds.
TEST_F(OddrikAutomationTest, EndsTheGameWhenNothingHappensAnyMore)
{
    const LogCapture log;
    automation().ToggleActive(0);
    for (int second = 0; second < 29; second++)
        Step(60);
    EXPECT_FALSE(stage.GetRuntime().HasQuit());
    Step(120);
    EXPECT_TRUE(stage.GetRuntime().HasQuit());
    EXPECT_EQ(automation().End(), OddrikAutomationController::Outcome::Stuck);
    EXPECT_TRUE(log.Has(LogLevel::Info, "[Bot] Play summary:"));
    EXPECT_TRUE(std::filesystem::exists(services.Get<UserFolder>().GetPath("screenshots/oddrik-automation-capture.png")));
}

TEST_F(OddrikAutomationTest, ErrorsFailTheRunButDoNotHoldItUp)
{
    const GameStateObject& state = services.Get<GameStateObject>();
    automation().ToggleActive(0);
    LogError("made up");
    Step(3);
    EXPECT_FALSE(state.isDebugMenuOpen);
    // The order matters: the menu must stay shut while the automation runs, and the same logged
    // error may open it only after the run has ended.
    EXPECT_EQ(automation().End(), OddrikAutomationController::Outcome::Failed);
    Step(3);
    EXPECT_TRUE(state.isDebugMenuOpen);
}

// The saga's last level.
class OddrikAtTheEndTest : public LevelSceneTest {
protected:
    OddrikAtTheEndTest()
        : LevelSceneTest(120)
    {
    }
};

// The level is lost once and then won, so the automation has to start it again by itself before
// the run can count as finished.
TEST_F(OddrikAtTheEndTest, TriesAgainUntilTheSagaIsWon)
{
    const LogCapture log;
    services.Get<BuildConfig>().autoRunOddrik = true;
    auto& automation = services.Get<OddrikAutomationController>();
    auto& signals = stage.GetRuntime().GetSignals();
    automation.ToggleActive(automation.FindConfig("Progress"));
    signals.Get<GameSignals::CheatLoseLevel>().Dispatch();
    // This reference becomes null when the lost level is destroyed, which is how the loop knows
    // that the automation has moved on.
    const Ref<LevelManager> lost = FindLevel();
    for (int frame = 0; frame < 20'000 && !stage.GetRuntime().HasQuit(); frame++) {
        stage.Step(Stage::FRAME);
        // The win is sent only to a new level that already takes input, so it can't reach the lost
        // one or a level still being set up.
        if (!lost && FindLevel() && FindLevel()->GetGridInput().IsReadyForInput())
            signals.Get<GameSignals::CheatWinLevel>().Dispatch();
    }
    ASSERT_TRUE(stage.GetRuntime().HasQuit());
    EXPECT_EQ(automation.End(), OddrikAutomationController::Outcome::Finished);
    EXPECT_TRUE(log.Has(LogLevel::Info, "exit_screen: failed"));
    EXPECT_TRUE(log.Has(LogLevel::Info, "exit_screen: completed"));
    // Such a player is not new.
    EXPECT_FALSE(log.Has(LogLevel::Info, "Valid funnel"));
}

}
