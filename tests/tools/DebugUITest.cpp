/*
 * Works the debug menu as a tester would and checks what it does to the game. DebugUITest runs
 * without a level, while the fixtures based on LevelSceneTest start inside one. Keys and touches
 * go in as input events, buttons are pressed by calling the handlers of the controls the menu
 * lists, and some tests call a cheat page directly. The helpers for keys, tabs and buttons step a
 * frame afterwards, because the menu takes up such changes while the stage runs.
 */
#include "tools/menu/DebugUI.h"
#include "engine/core/Preferences.h"
#include "engine/core/TemporaryFolder.h"
#include "engine/ui/DebugGui.h"
#include "level/carousel/BubbleCarousel.h"
#include "meta/inventory/ZarnInventory.h"
#include "meta/mailbox/Mailbox.h"
#include "meta/quests/QuestManager.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include "screens/Scenes.h"
#include "screens/map/PopupMainHub.h"
#include "services/BuildConfig.h"
#include "services/LogCollector.h"
#include "services/player/IUserPrefs.h"
#include "tests/level/LevelSceneTest.h"
#include "tools/menu/CheatsPage.h"
#include "tools/menu/LevelCheats.h"
#include "tools/menu/MapCheats.h"
#include "tools/menu/OrvelPage.h"
#include "ui/popups/PopupManager.h"
#include <SDL.h>
#include <filesystem>
#include <fstream>

using namespace engine;
using testing::Contains;

namespace zarn {
namespace {

// Down and up arrive in the same frame, so the key is not held when the next one is stepped.
void PressKey(Stage& stage, Key key)
{
    stage.GetInput().Push({.kind = InputEvent::Kind::KeyDown, .key = key});
    stage.GetInput().Push({.kind = InputEvent::Kind::KeyUp, .key = key});
    stage.Step(Stage::FRAME);
}

class DebugUITest : public testing::Test {
protected:
    DebugUITest()
    {
        CoreInstaller::Install(stage, CONTENT_FOLDER);
        stage.Step(Stage::FRAME);
    }

    // Naming a tab does not select it yet; that takes a frame with the menu open. The step
    // therefore belongs here, and the tab's controls can be read after it.
    void Open(const char* tab)
    {
        menu().SetTabNameToOpen(tab);
        menu().SetOpen(true);
        stage.Step(Stage::FRAME);
    }
    // The first button whose label begins with this.
    void Press(const std::string& label)
    {
        for (const DebugControls::ControlRow& row : menu().GetControls().GetRows())
            for (const DebugControls::Control& control : row.controls)
                if (control.onPressed && control.text.starts_with(label)) {
                    // Copied out of the control, so that the function stays alive while it runs
                    // even if its own action replaces the rows.
                    const std::function<void()> press = control.onPressed;
                    press();
                    // The step can rebuild the rows that both loops walk through, so the loops are
                    // left right after it.
                    return stage.Step(Stage::FRAME);
                }
        // FAIL leaves just this helper. The calling test goes on, with the failure recorded.
        FAIL() << "there is no button '" << label << "'";
    }
    std::vector<std::string> GetTexts()
    {
        std::vector<std::string> texts;
        for (const DebugControls::ControlRow& row : menu().GetControls().GetRows())
            for (const DebugControls::Control& control : row.controls)
                texts.push_back(control.text);
        return texts;
    }
    DebugUI& menu() { return services.Get<DebugUI>(); }

    Stage stage{{.width = 270, .height = 480, .headless = true}, CONTENT_FOLDER};
    Container& services = stage.GetServices();
};

// Adds nothing to LevelSceneTest but a suite name of its own for the tests below.
class DebugUIInLevelTest : public LevelSceneTest { };

class FullChargeTest : public LevelSceneTest, public testing::WithParamInterface<CharacterType> {
protected:
    // GetParam can be used this early because GoogleTest sets the parameter before it constructs
    // the fixture.
    FullChargeTest()
        : LevelSceneTest(46, {.right = GetParam()})
    {
    }
};

}

TEST_F(DebugUITest, KeepsTouchesFromTheGameWhileItIsOpen)
{
    PressKey(stage, Key('d'));
    EXPECT_TRUE(menu().IsOpen());
    EXPECT_TRUE(stage.GetInput().IsLocked());
    EXPECT_EQ(menu().GetCurrentTab()->name, "Cheats");
    // The same key closes the menu again, and the input lock has to go with it.
    PressKey(stage, Key('d'));
    EXPECT_FALSE(menu().IsOpen());
    EXPECT_FALSE(stage.GetInput().IsLocked());
}

TEST_F(DebugUITest, OpensTheTabThatSomebodyHasNamed)
{
    menu().SetTabNameToOpen("Popups");
    stage.Step(Stage::FRAME);
    // The name is kept while the menu is closed, and no tab is current until it opens.
    EXPECT_EQ(menu().GetCurrentTab(), nullptr);
    menu().SetOpen(true);
    stage.Step(Stage::FRAME);
    EXPECT_EQ(menu().GetCurrentTab()->name, "Popups");
    // The menu is open already, and an unknown name leads back to the first page instead of
    // leaving the old tab.
    Open("No such tab");
    EXPECT_EQ(menu().GetCurrentTab()->name, "Cheats");
}

TEST_F(DebugUITest, AFingerThatScrollsPressesNothing)
{
    // SDL gives finger positions as fractions of the window, so 0.5 is the middle at any size. One
    // frame is stepped for each event, which lets the menu see the movement bit by bit.
    const auto touch = [this](Uint32 type, float y) {
        SDL_Event event{};
        event.type = type;
        event.tfinger.x = 0.5F;
        event.tfinger.y = y;
        SDL_PushEvent(&event);
        stage.Step(Stage::FRAME);
    };
    Open("Levels");
    touch(SDL_FINGERDOWN, 0.7F);
    for (const float y : {0.65F, 0.6F, 0.5F})
        touch(SDL_FINGERMOTION, y);
    // The finger has moved from 0.7 to 0.5, which is 96 of the 480 rows. Letting go over a level
    // button must not choose it, and the menu staying open shows that.
    touch(SDL_FINGERUP, 0.5F);
    stage.Step(Stage::FRAME);
    EXPECT_TRUE(menu().IsOpen());
    // Between two buttons there is a gap.
    touch(SDL_FINGERDOWN, 0.52F);
    // Down and up at the same height are a press. It starts the level under the finger, which
    // closes the menu.
    touch(SDL_FINGERUP, 0.52F);
    stage.Step(Stage::FRAME);
    EXPECT_FALSE(menu().IsOpen());
    // Unscrolled, the seventh level would be there.
    EXPECT_GT(services.Get<GameStateObject>().levelSequenceNumber, 7);
}

// Nothing is drawn or asked for that does not stand yet, with or without a level.
TEST_F(DebugUITest, EveryPageCanBeShownWithoutALevel)
{
    const LogCapture log;
    for (const char* tab :
        {"Cheats", "Popups", "Orvel", "Bot", "Oddrik", "Sounds", "Stats", "Logs", "Quests", "Levels", "Animations", "Crashes", "Input"}) {
        // Names the tab in the message of any check that fails within this round.
        SCOPED_TRACE(tab);
        Open(tab);
        EXPECT_EQ(menu().GetCurrentTab()->name, tab);
        // The tab became current during the frame that Open stepped. This one runs with it current
        // from the start.
        stage.Step(Stage::FRAME);
    }
    // GoogleTest evaluates the streamed text just when the check fails. By then the log holds at
    // least the error found, so back() has a line to return.
    EXPECT_FALSE(log.Has(LogLevel::Error, "DebugUI")) << log.GetLines().back().text;
}

TEST_F(DebugUITest, TheMapCanBeginAnew)
{
    constexpr int ENOUGH = 60;
    const auto& popups = services.Get<PopupManager>();
    services.Get<Scenes>().GoToMap();
    for (int i = 0; i < ENOUGH; i++)
        stage.Step(Stage::FRAME);
    // Had the hub not been open before the restart, finding it open afterwards would say little
    // about the restart.
    ASSERT_TRUE(popups.IsPopupOpen<PopupMainHub>());
    Open("Cheats");
    Press("Restart scene");
    for (int i = 0; i < ENOUGH; i++)
        stage.Step(Stage::FRAME);
    EXPECT_TRUE(popups.IsPopupOpen<PopupMainHub>());
}

TEST_F(DebugUITest, MinutesOfUnlimitedLivesAreTakenBackAsFarAsTheyWereGiven)
{
    ZarnInventory& inventory = services.Get<ZarnInventory>();
    CheatsPage& cheats = *menu().GetObject().Get<CheatsPage>();
    cheats.CheatAddUnlimitedLivesPeriod(10);
    EXPECT_TRUE(inventory.IsUnlimitedLivesActive());
    // Takes away more than the 10 minutes given. The balance has to stop at 0 and not go to -50.
    cheats.CheatAddUnlimitedLivesPeriod(-60);
    EXPECT_FALSE(inventory.IsUnlimitedLivesActive());
    EXPECT_EQ(inventory.GetCount(ItemType::Lives, ZarnInventory::UNLIMITED_LIVES_ITEM_ID), 0);
}

TEST_F(DebugUITest, TheRangeOfScoresStaysInOrder)
{
    GameProgress& progress = services.Get<GameProgress>();
    MapCheats& cheats = *menu().GetObject().Get<MapCheats>();
    // Both ends are pairs of chapter and level. From {1, 1} to {2, 3} the range covers all of
    // chapter 1 and three levels of chapter 2, so the checks look at the last level of chapter 1,
    // at 2-3 and at the untouched 2-4.
    cheats.CheatScores({1, 1}, {2, 3}, 30000);
    EXPECT_EQ(progress.GetCurrentChapter(), 2);
    EXPECT_EQ(progress.GetLastLevel(), 3);
    EXPECT_EQ(progress.GetLevelRecord(1, services.Get<IChapterDatabase>().GetLevelCountInChapter(1)).score, 30000);
    EXPECT_EQ(progress.GetLevelRecord(2, 3).score, 30000);
    EXPECT_FALSE(progress.LevelPlayedBefore(2, 4));
    // An earlier level does not take the player back.
    cheats.CheatScores({1, 1}, {1, 1}, 40000);
    EXPECT_EQ(progress.GetCurrentChapter(), 2);
    EXPECT_EQ(progress.GetLastLevel(), 3);
}

TEST_F(DebugUITest, ProgressAnnouncesWhatItOpens)
{
    const auto& mailbox = services.Get<Mailbox>();
    MapCheats& cheats = *menu().GetObject().Get<MapCheats>();
    cheats.CheatSetPlayerLevelTo(1, 6);
    EXPECT_FALSE(mailbox.GetMessage(Mailbox::ID_FEATURE));
    // The jump from level 6 to 17 passes the point where quests open. The message has to come
    // although none of the levels between was played.
    cheats.CheatSetPlayerLevelTo(1, 17);
    ASSERT_TRUE(mailbox.GetMessage(Mailbox::ID_FEATURE));
    EXPECT_EQ(mailbox.GetMessage(Mailbox::ID_FEATURE)->content, "Quests");
}

TEST_F(DebugUITest, ADayOfQuestsPassesInAMinute)
{
    // Starts at midnight UTC of a fixed date, so the daily timer does not depend on when the test
    // runs. It has to be set before the quests are generated.
    stage.GetRuntime().GetClock().SetWallClock(std::make_shared<SteppedWallClock>(std::chrono::sys_days(std::chrono::year(2026) / 1 / 1)));
    services.Get<GameProgress>().SetCurrentChapter(3);
    auto& quests = services.Get<QuestManager>();
    quests.GenerateNewQuests();
    Open("Quests");
    // A copy, since the handlers can change the menu's own rows during the loop. Press would not
    // do here: it stops at the first button with the label, and several quests may have one.
    const std::vector<DebugControls::ControlRow> rows = menu().GetControls().GetRows();
    for (const DebugControls::ControlRow& row : rows)
        for (const DebugControls::Control& control : row.controls)
            if (control.text == "Complete progress")
                control.onPressed();
    stage.Step(Stage::FRAME);
    Press("Complete master quest");
    EXPECT_THAT(GetTexts(), Contains(testing::StartsWith("You have been rewarded")));
    // The reward can be taken once; after that the button is gone.
    EXPECT_THAT(GetTexts(), testing::Not(Contains("Complete master quest")));

    // Kept by value, because a reference could show the new day's quest and would then equal it.
    const QuestManager::Quest master = quests.GetQuestByType(QuestType::DailyMaster);
    Press("Expire daily timer");
    for (int i = 0; i < 240; i++)
        stage.Step(Stage::FRAME);
    EXPECT_FALSE(quests.GetQuestByType(QuestType::DailyMaster) == master) << "a new day has begun";
}

TEST_F(DebugUITest, ANewPlayerBeginsWithNothing)
{
    // Gives the preferences and the inventory something to lose, so that the checks after the
    // reset mean something.
    services.Get<Preferences>().SetInt("volume", 1);
    services.Get<ZarnInventory>().AddCount(500, ItemType::PowerUp, "hammer");
    const std::string user = services.Get<IUserPrefs>().GetCurrentUserId();
    const LogCapture log;
    menu().GetObject().Get<OrvelPage>()->ResetAndStartAsNewPlayer();
    stage.Step(Stage::FRAME);
    // The reset ends the running game. The stage still exists, so its services can be asked what
    // is left.
    EXPECT_TRUE(stage.GetRuntime().HasQuit());
    EXPECT_FALSE(services.Get<Preferences>().Has("volume"));
    EXPECT_EQ(services.Get<ZarnInventory>().GetBoostersAmount("hammer"), 0);
    EXPECT_NE(services.Get<IUserPrefs>().GetCurrentUserId(), user);
    EXPECT_FALSE(log.Has(LogLevel::Error, "")) << log.GetLines().back().text;
}

TEST(DebugUI, OpensWithTheLogWhenSomethingWentWrong)
{
    const TemporaryFolder folder;
    Stage stage({.width = 270, .height = 480, .headless = true}, CONTENT_FOLDER);
    // Registered before CoreInstaller runs, so that whatever it installs finds this collector,
    // which is given the temporary folder.
    LogCollector& log = stage.GetServices().Add<LogCollector>(stage.GetRuntime().GetClock(), folder.GetPath());
    CoreInstaller::Install(stage, CONTENT_FOLDER);
    DebugUI& menu = stage.GetServices().Get<DebugUI>();
    menu.SetOpen(true);
    stage.Step(Stage::FRAME);
    // Reported while the menu is open, so the tab in use stays. The log comes up after the menu
    // has been closed: the next frame opens it again by itself.
    log.OnLogMessage("It broke", "", LogCollector::LogType::Exception);
    stage.Step(Stage::FRAME);
    EXPECT_EQ(menu.GetCurrentTab()->name, "Cheats");
    menu.SetOpen(false);
    stage.Step(Stage::FRAME);
    EXPECT_TRUE(menu.IsOpen());
    EXPECT_EQ(menu.GetCurrentTab()->name, "Logs");
    // Showing the log has used up the report, so it is no reason to open the menu once more.
    EXPECT_FALSE(log.HasUnreportedException());
}

TEST(DebugUI, IsNotInABuildForPlayers)
{
    namespace fs = std::filesystem;
    const TemporaryFolder folder;
    const fs::path content = folder.GetPath();
    // A real folder in place of the link to the shipped one. The config written below would
    // otherwise go through the link and change the real content.
    fs::create_directories(content / "build");
    for (const fs::directory_entry& entry : fs::directory_iterator(CONTENT_FOLDER))
        if (entry.path().filename() != "build")
            fs::create_symlink(entry.path(), content / entry.path().filename());
    // The temporary stream is closed at the end of this statement, so the file is complete before
    // the stage and the installer start.
    std::ofstream(content / BuildConfig::ConfigFile) << R"({"cheatsEnabled": false})";
    Stage stage({.width = 270, .height = 480, .headless = true}, content.string());
    CoreInstaller::Install(stage, content.string());
    // In a build with cheats the first key opens the menu and the second leads to the next level.
    // Here neither may have an effect.
    PressKey(stage, Key('d'));
    PressKey(stage, Key::PageUp);
    EXPECT_TRUE(stage.GetServices().Get<GameStateObject>().levelSequenceName.empty());
    // Find is used because it can answer with null for a service that was never added.
    EXPECT_EQ(stage.GetServices().Find<DebugUI>(), nullptr);
    EXPECT_EQ(stage.GetServices().Find<DebugGui>(), nullptr);
}

TEST_F(DebugUIInLevelTest, TheCatapultWaitsForTheMenu)
{
    DebugUI& menu = services.Get<DebugUI>();
    menu.SetOpen(true);
    stage.Step(Stage::FRAME);
    // The input names who holds it up, and while the menu is open that is the menu.
    EXPECT_EQ(FindLevel()->GetGridInput().GetState(), "DebugUI");
    menu.SetOpen(false);
    StepUntil([this] { return FindLevel()->GetGridInput().IsReadyForInput(); });
}

TEST_P(FullChargeTest, ComesToTheCatapultAtOnce)
{
    DebugUI& menu = services.Get<DebugUI>();
    GridInput& input = FindLevel()->GetGridInput();
    menu.SetOpen(true);
    stage.Step(Stage::FRAME);
    menu.GetObject().Get<LevelCheats>()->CheatFullBoosterCharge();
    stage.Step(Stage::FRAME);
    // A refused shot returns false. The target lies straight above the catapult, so the direction
    // gives no reason for refusing it.
    EXPECT_FALSE(input.Shoot(input.GetObject().GetWorldPosition() + Vec2{0, 4})) << "the characters are still being charged";
    // Nothing here closes the menu after the cheat, and the input has to become ready all the
    // same.
    StepUntil([&] { return input.IsReadyForInput(); });
    // The shot about to be fired and the first slot of the carousel have to agree on the booster.
    EXPECT_EQ(input.GetActiveShotType(), TileObjectType::BoosterShot1);
    EXPECT_EQ(input.GetCarousel().GetSlot(0).typeToShoot, TileObjectType::BoosterShot1);
}
// Runs the test twice, with the right side empty and with a character on it.
INSTANTIATE_TEST_SUITE_P(WithAndWithoutOpponent, FullChargeTest, testing::Values(CharacterType::None, CharacterType::GrobTolk));

TEST_F(DebugUIInLevelTest, ThreeTurnsAlwaysStay)
{
    LevelCheats& cheats = *services.Get<DebugUI>().GetObject().Get<LevelCheats>();
    const LevelWinCondition& winCondition = FindLevel()->GetLogic().GetWinCondition();
    // Leaves exactly 5 turns whatever the level starts with: of 20 turns, 15 would be consumed.
    cheats.CheatConsumeTurns(winCondition.GetRemainingTurnCount() - 5);
    EXPECT_EQ(winCondition.GetRemainingTurnCount(), 5);
    // Begun after the first call, so the warning has to come from the second.
    const LogCapture log;
    // Asks for all 5 remaining turns but gets 2, because the count stops at 3. The later request
    // for a single turn changes nothing.
    cheats.CheatConsumeTurns(5);
    EXPECT_EQ(winCondition.GetRemainingTurnCount(), 3);
    EXPECT_TRUE(log.Has(LogLevel::Warning, "Can't consume below the minimum amount."));
    cheats.CheatConsumeTurns(1);
    EXPECT_EQ(winCondition.GetRemainingTurnCount(), 3);
}

TEST_F(DebugUIInLevelTest, AClearedScreenLeavesAPlayableLevel)
{
    // Looks the level up anew on each call and keeps no pointer to it between the two counts.
    const auto countTiles = [this] { return FindLevel()->GetLogic().GetGrid().GetTileObjects().size(); };
    const std::size_t before = countTiles();
    PressKey(stage, Key('x'));
    // Clearing can end the level or let it go on, so either outcome ends the wait. The test for a
    // missing level comes first, because the others dereference it.
    StepUntil([this] { return !FindLevel() || FindLevel()->GetGridInput().IsReadyForInput() || FindLevel()->IsLevelFinished(); });
    // Less than half has to be left: of 61 tiles, at most 29.
    EXPECT_LT(countTiles(), before / 2);
}

TEST_F(DebugUIInLevelTest, TheScreenCanBeClearedBehindTheGoal)
{
    // A new player would not be shown the goal.
    WinAllUpTo(1);
    PressKey(stage, Key::PageUp);
    StepUntil([this] { return services.Get<PopupManager>().IsAnyPopupOpen(); });
    // Begun once the goal is showing, so errors from loading the level are not counted here.
    const LogCapture log;
    PressKey(stage, Key('x'));
    // Gives everything that the clearing sets off time to run while the popup is still in front.
    for (int i = 0; i < 300; i++)
        stage.Step(Stage::FRAME);
    EXPECT_FALSE(log.Has(LogLevel::Error, "")) << "nobody sees the praise for it";
}

TEST_F(DebugUIInLevelTest, ALevelThatBeginsAnewIsFreeOfOldDialogs)
{
    const Ref<LevelManager> before = FindLevel();
    // Opens the pause dialog, which belongs to the level about to be replaced.
    before->OnPauseRequested();
    StepUntil([this] { return services.Get<PopupManager>().IsAnyPopupOpen(); });
    services.Get<DebugUI>().LoadScene(Scenes::INFINITE_LEVEL);
    // The old level has to be gone first, or its own readiness could end the wait before the new
    // one stands.
    StepUntil([&] { return !before && FindLevel() && FindLevel()->GetGridInput().IsReadyForInput(); });
    EXPECT_FALSE(services.Get<PopupManager>().IsAnyPopupOpen());
}

TEST_F(DebugUIInLevelTest, PageKeysLeadFromLevelToLevel)
{
    // A reference to the shared state, so both checks read the number as it is at that moment.
    const GameStateObject& state = services.Get<GameStateObject>();
    PressKey(stage, Key::PageUp);
    EXPECT_EQ(state.levelSequenceNumber, 2);
    // The second key is pressed when the new level is ready. Its logic is asked for before its
    // input, as a level can be found before it has any.
    StepUntil([this] { return FindLevel() && FindLevel()->HasLogic() && FindLevel()->GetGridInput().IsReadyForInput(); });
    PressKey(stage, Key::PageDown);
    EXPECT_EQ(state.levelSequenceNumber, 1);
}

}
