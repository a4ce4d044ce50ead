/*
 * Plays the map screen on a headless stage, the way a player would. A test first writes scores and
 * a place in the saga into the progress, then loads the map scene, and from there taps buttons by
 * name or calls the hub directly. Game time passes only while the stage is stepped, so after an
 * action the code steps either until the wanted popup is open and input is unlocked, or for a
 * fixed time. The services come from the container of the one stage that the fixture owns.
 */
#include "app/CoreInstaller.h"
#include "engine/Stage.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "meta/badges/BadgeScreens.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "meta/mailbox/Mailbox.h"
#include "meta/mailbox/MessageScreens.h"
#include "screens/Scenes.h"
#include "screens/level/PopupOutOfLives.h"
#include "screens/map/ChapterPreview.h"
#include "screens/map/PopupChapterNavigation.h"
#include "screens/map/PopupMainHub.h"
#include "screens/prelevel/PopupPreLevelInfo.h"
#include "screens/team/PopupCharacterCollection.h"
#include "services/config/GameConfig.h"
#include "services/levels/GameManager.h"
#include "services/levels/IChapterDatabase.h"
#include "services/levels/LevelEntrance.h"
#include "services/player/GameProgress.h"
#include "tests/Folders.h"
#include "ui/bars/MapMenuBar.h"
#include "ui/dialogs/PopupGenericChoice.h"
#include "ui/dialogs/PopupGenericMessage.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/ServiceScreens.h"
#include "ui/popups/Tooltip.h"
#include <functional>
#include <gtest/gtest.h>

using namespace engine;

namespace zarn {

namespace {

// The map as a player sees it who has won the saga up to some level.
class MainHubTest : public testing::Test {
protected:
    MainHubTest() { CoreInstaller::Install(m_stage, CONTENT_FOLDER); }

    // Earlier chapters are won in full, with 20 levels each, and the last one up to the given
    // level: Win(2, 5) saves 20 + 5 = 25 scores. Stars follow the level's number, 1 + level % 3,
    // so levels 1, 2 and 3 get 2, 3 and 1.
    void Win(int chapters, int levels)
    {
        auto& progress = m_services.Get<GameProgress>();
        for (int chapter = 1; chapter <= chapters; chapter++)
            for (int level = 1; level <= (chapter < chapters ? 20 : levels); level++)
                progress.SaveScore(chapter, level, 1000, 1 + level % 3);
        progress.SetCurrentChapter(chapters);
        progress.SetLastLevel(levels);
    }
    LevelPlace GetLastLevel() const
    {
        const auto& saga = m_services.Get<IChapterDatabase>();
        return saga.GetLevelNumber(saga.GetEndOfContentLevel()).value();
    }
    // ASSERT_TRUE needs a function that returns nothing, and its failure leaves only this helper:
    // the calling test runs on.
    void GoToMap()
    {
        m_services.Get<Scenes>().GoToMap();
        ASSERT_TRUE(StepUntil([this] { return IsOnMap(); }));
    }
    // Until the player may do what they like there.
    void GoToMapAndReadNews()
    {
        GoToMap();
        // Greetings open by themselves some time after the map does, so three seconds pass before
        // one is looked for.
        Step(3);
        if (auto* news = GetPopups().GetOpenedPopup<PopupGenericMessage>())
            news->Close();
        Step(1);
        ASSERT_TRUE(StepUntil([this] { return IsOnMap(); }));
        Step(0.5);
    }
    bool IsOnMap() const { return GetPopups().GetOpenedPopup<PopupMainHub>() && !GetPopups().IsInputLocked(); }
    PopupManager& GetPopups() const { return m_services.Get<PopupManager>(); }
    // Asks before each frame, so a condition that already holds costs no frame, and gives up after
    // 600. The condition is asked once more at the end, so calling it must not change anything.
    bool StepUntil(const std::function<bool()>& hasHappened)
    {
        for (int i = 0; i < 600 && !hasHappened(); i++)
            m_stage.Step(Stage::FRAME);
        return hasHappened();
    }
    // Passes whole frames and rounds up: were a frame 0.25 seconds long, Step(0.6) would take
    // three.
    void Step(double seconds)
    {
        for (double passed = 0; passed < seconds; passed += Stage::FRAME)
            m_stage.Step(Stage::FRAME);
    }

    // Must stand before m_services: members are built in the order of their declaration, and the
    // reference is taken from the stage.
    Stage m_stage{{.width = 270, .height = 480, .headless = true}, CONTENT_FOLDER};
    Container& m_services = m_stage.GetServices();
};

}

TEST_F(MainHubTest, LeadsIntoLevelsAndBack)
{
    Win(1, 6);
    GoToMapAndReadNews();
    EXPECT_TRUE(GetPopups().GetBordersVisible());
    EXPECT_EQ(m_stage.GetTree().Find("Play/Label")->Get<Text>()->GetText(), "Play 7");
    // What the next level brings stands above Kavu and the levels beside it.
    m_stage.GetInput().TapButton("7/Feature/Bubble");
    Step(0.5);
    EXPECT_TRUE(GetPopups().GetPopupRoot().GetInChildren<Tooltip>());
    m_stage.GetInput().Tap({});
    Step(1);
    // An old level, which changes nothing: the player comes back to it.
    m_stage.GetInput().TapButton("3");
    ASSERT_TRUE(StepUntil([this] { return GetPopups().IsPopupOpen<PopupPreLevelInfo>() && !GetPopups().IsInputLocked(); }));
    EXPECT_FALSE(IsOnMap());
    m_stage.GetInput().TapButton("Frame/Close");
    ASSERT_TRUE(StepUntil([this] { return IsOnMap(); }));
    // Opening level 3 must not have moved the player's place: Play still leads to 7.
    m_stage.GetInput().TapButton("Play");
    ASSERT_TRUE(StepUntil([this] { return GetPopups().IsPopupOpen<PopupPreLevelInfo>() && !GetPopups().IsInputLocked(); }));
    EXPECT_EQ(m_services.Get<GameStateObject>().levelSequenceNumber, 7);
    m_stage.GetInput().TapButton("Frame/Play");
    ASSERT_TRUE(StepUntil([this] { return m_services.Get<Scenes>().IsSceneLoaded(Scenes::INFINITE_LEVEL); }));
    EXPECT_FALSE(GetPopups().GetBordersVisible());
    m_services.Get<GameManager>().HandleLevelCompleted(5000);
    // Whoever has won a new level is led on to the next one.
    m_services.Get<Scenes>().GoToMap();
    // Nobody taps this time, the dialog has to open by itself. No tap follows either, so the input
    // lock is not asked about.
    ASSERT_TRUE(StepUntil([this] { return GetPopups().IsPopupOpen<PopupPreLevelInfo>(); }));
    EXPECT_EQ(m_services.Get<GameStateObject>().levelSequenceNumber, 8);
}

TEST_F(MainHubTest, AnyTabLeadsToALevelAndBackToTheMap)
{
    Win(2, 5);
    GoToMapAndReadNews();
    GetPopups().GetMapMenuBar().OpenCharactersMenu();
    ASSERT_TRUE(StepUntil([this] { return GetPopups().IsPopupOpen<PopupCharacterCollection>() && !GetPopups().IsInputLocked(); }));
    auto& inventory = m_services.Get<ZarnInventory>();
    // With no lives left, the entrance has to offer a refill before the level. The deposit below
    // covers exactly one, so the tap on Refill can pay and lead on.
    inventory.ConsumeLives(inventory.GetLivesCount());
    inventory.Apply<InventoryDepositOperation>("test", ItemType::HardCurrency, m_services.Get<GameConfig>().GetLives().refillCost);
    m_services.Get<LevelEntrance>().OpenLevelOpenDialogue({.chapter = 1, .level = 4});
    ASSERT_TRUE(StepUntil([this] { return GetPopups().IsPopupOpen<PopupOutOfLives>() && !GetPopups().IsInputLocked(); }));
    m_stage.GetInput().TapButton("Refill");
    ASSERT_TRUE(StepUntil([this] { return GetPopups().IsPopupOpen<PopupPreLevelInfo>() && !GetPopups().IsInputLocked(); }));
    EXPECT_EQ(m_services.Get<GameStateObject>().levelSequenceNumber, 4);
    m_stage.GetInput().TapButton("Frame/Close");
    ASSERT_TRUE(StepUntil([this] { return IsOnMap(); }));
    // The map comes back at the chapter of level 4, although the player's place is in chapter 2.
    EXPECT_EQ(GetPopups().GetOpenedPopup<PopupMainHub>()->GetCurrentChapterNumber(), 1);
}

TEST_F(MainHubTest, LeadsToMissingStarsWhenAllLevelsAreWon)
{
    const LevelPlace last = GetLastLevel();
    Win(last.chapter, last.level);
    auto& progress = m_services.Get<GameProgress>();
    for (int level = 1; level <= 20; level++)
        progress.SaveScore(1, level, 2000, 3);
    // This is level 21, and all before it have three stars by now. Level 22 got 1 + 2 % 3 = 3 from
    // Win, but 23 got 1 + 3 % 3 = 1, so it is the first with stars to gain.
    progress.SaveScore(2, 1, 2000, 3);
    GoToMapAndReadNews();
    // The second one has three from its first victory.
    EXPECT_EQ(m_stage.GetTree().Find("Play/Label")->Get<Text>()->GetText(), "Play 23");
    m_stage.GetInput().TapButton("Play");
    ASSERT_TRUE(StepUntil([this] { return GetPopups().IsPopupOpen<PopupPreLevelInfo>(); }));
    EXPECT_EQ(m_services.Get<GameStateObject>().levelSequenceNumber, 23);
}

TEST_F(MainHubTest, ShowsTheLastChapterToWhoeverHasComeFurtherThanTheLevelsGo)
{
    auto& progress = m_services.Get<GameProgress>();
    const auto& chapters = m_services.Get<IChapterDatabase>();
    // Set directly, because Win would save scores in chapters that do not exist.
    progress.SetCurrentChapter(chapters.GetChapterCount() + 3);
    progress.SetLastLevel(7);
    GoToMap();
    EXPECT_EQ(GetPopups().GetOpenedPopup<PopupMainHub>()->GetCurrentChapterNumber(), chapters.GetChapterCount());
    // Only the view is held to the last chapter, the progress keeps its higher number.
    EXPECT_EQ(progress.GetCurrentChapter(), chapters.GetChapterCount() + 3);
}

TEST_F(MainHubTest, SaysFarewellOnlyToWhoeverHasBeenEverywhere)
{
    // Looks the hub up anew at each call, as the map is loaded twice here. It may be called only
    // while the hub is open.
    const auto isFarewellShown = [this] { return GetPopups().GetOpenedPopup<PopupMainHub>()->GetObject().FindBelow("End/Message")->IsActive(); };
    const LevelPlace last = GetLastLevel();
    Win(last.chapter, last.level - 1);
    GoToMapAndReadNews();
    EXPECT_FALSE(isFarewellShown());
    Win(last.chapter, last.level);
    GoToMapAndReadNews();
    EXPECT_TRUE(isFarewellShown());
}

TEST_F(MainHubTest, LockedProfileTellsWhenItOpens)
{
    Win(1, 6);
    GoToMapAndReadNews();
    m_stage.GetInput().TapButton("Profile/Locked");
    Step(1);
    ASSERT_TRUE(GetPopups().IsPopupOpen<PopupGenericMessage>());
    EXPECT_EQ(m_stage.GetTree().Find("Frame/Message")->Get<Text>()->GetText(), "This opens after level 12.");
}

TEST_F(MainHubTest, GreetsThePlayerWithOneThingAfterTheOther)
{
    Win(1, 16);
    std::string log;
    // Each screen is replaced by a plain message that adds its name to the log, which so records
    // the order in which they are asked for. The handlers below hold log and note by reference and
    // may not run after the test has ended.
    const auto note = [&log](PopupManager& popups, const char* what) -> Popup& {
        log += what;
        auto& popup = popups.GetPopup<PopupGenericMessage>();
        popup.Open({.title = what});
        return popup;
    };
    auto& screens = m_services.Get<ServiceScreens>();
    screens.Register<MessageScreen>([&](PopupManager& popups, const MessageScreen&) -> Popup& { return note(popups, "begin badges, "); });
    screens.Register<BadgeLevelUpScreen>([&](PopupManager& popups, const BadgeLevelUpScreen& wish) -> Popup& {
        // Reports the end at once, so that nobody is left waiting for it. No badge is earned here,
        // so this entry must not turn up in the log.
        wish.onComplete();
        return note(popups, "badge, ");
    });
    screens.Register<UnlockFeatureScreen>([&](PopupManager& popups, const UnlockFeatureScreen&) -> Popup& { return note(popups, "feature, "); });
    m_services.Get<Mailbox>().AddMessage<Mailbox::PersistentMessage>("feature", "Quests", 1, MessageImportance::Mandatory);
    m_services.Get<Scenes>().GoToMap();
    for (int seen = 0; seen < 2; seen++) {
        ASSERT_TRUE(StepUntil([this] { return GetPopups().GetOpenedPopup<PopupGenericMessage>() && !GetPopups().IsInputLocked(); })) << log;
        GetPopups().GetOpenedPopup<PopupGenericMessage>()->Close();
        Step(1);
    }
    EXPECT_EQ(log, "begin badges, feature, ");
    // The replaced screen does not touch the mailbox, so the message has to be taken out by other
    // code once it is shown.
    EXPECT_FALSE(m_services.Get<Mailbox>().GetMessage("feature"));
    EXPECT_TRUE(IsOnMap());
}

TEST_F(MainHubTest, LeadsThroughTheListOfChapters)
{
    // The player stands in chapter 3, so the content needs at least one chapter more for the first
    // card to be locked.
    Win(3, 4);
    GoToMapAndReadNews();
    m_stage.GetInput().TapButton("Chapter");
    ASSERT_TRUE(StepUntil([this] { return GetPopups().GetOpenedPopup<PopupChapterNavigation>() && !GetPopups().IsInputLocked(); }));
    EXPECT_FALSE(GetPopups().IsPopupOpen<PopupMainHub>());
    const auto& cards = GetPopups().GetOpenedPopup<PopupChapterNavigation>()->GetObject().GetAllInChildren<ChapterPreview>();
    ASSERT_EQ(std::ssize(cards), m_services.Get<IChapterDatabase>().GetChapterCount());
    // The last chapter comes first.
    cards[0]->GetObject().Get<Button>()->Click();
    Step(1);
    EXPECT_FALSE(GetPopups().IsPopupOpen<PopupMainHub>()) << "it is locked";
    // The cards run backwards: the last is chapter 1 and the one before it chapter 2. With ten
    // chapters that would be cards[8].
    cards[cards.size() - 2]->GetObject().Get<Button>()->Click();
    ASSERT_TRUE(StepUntil([this] { return IsOnMap(); }));
    EXPECT_EQ(GetPopups().GetOpenedPopup<PopupMainHub>()->GetCurrentChapterNumber(), 2);
}

TEST_F(MainHubTest, ChangesChaptersAndFindsBackToTheNextLevel)
{
    // Forty levels are won, so 41 is next and the hub opens chapter 3, though the progress was set
    // to chapter 2.
    Win(2, 20);
    GoToMapAndReadNews();
    auto& hub = *GetPopups().GetOpenedPopup<PopupMainHub>();
    const auto& stage = *m_stage.GetTree().Find("Stage")->Get<ScrollView>();
    const auto isActive = [&](const char* name) { return hub.GetObject().FindBelow(name)->IsActive(); };
    EXPECT_EQ(hub.GetCurrentChapterNumber(), 3);
    EXPECT_FALSE(hub.GetObject().FindBelow("Next/Sign")->Get<Button>()->IsInteractable());
    EXPECT_TRUE(hub.GetObject().FindBelow("41")->Get<Button>()->IsInteractable());
    EXPECT_FALSE(hub.GetObject().FindBelow("42")->Get<Button>()->IsInteractable());
    EXPECT_FALSE(isActive("Ahead") || isActive("Back"));

    // Whoever goes back comes in at the chapter's end, which is above.
    hub.OnPreviousChapterTapped();
    Step(1.5);
    EXPECT_EQ(hub.GetCurrentChapterNumber(), 2);
    EXPECT_FLOAT_EQ(stage.GetNormalizedPosition().y, 0);
    EXPECT_TRUE(hub.GetObject().FindBelow("Next/Sign")->Get<Button>()->IsInteractable());
    hub.OnPreviousChapterTapped();
    // Both calls come before a frame passes. Going back alone would bring the player in at a
    // chapter's end, where the position is 0. The 1 expected below is the beginning, so the step
    // forward has decided.
    hub.OnNextChapterTapped();
    Step(1.5);
    EXPECT_FLOAT_EQ(stage.GetNormalizedPosition().y, 1);
    EXPECT_TRUE(isActive("Ahead"));
    m_stage.GetInput().TapButton("Ahead");
    Step(0.5);
    EXPECT_EQ(hub.GetCurrentChapterNumber(), 3);
    EXPECT_FALSE(isActive("Ahead"));
}

TEST_F(MainHubTest, AsksBeforeItLeavesTheGame)
{
    GoToMapAndReadNews();
    const auto goBack = [this] {
        m_stage.GetInput().Push({.kind = InputEvent::Kind::KeyDown, .key = Key::Back});
        Step(1);
    };
    goBack();
    EXPECT_TRUE(GetPopups().IsPopupOpen<PopupGenericChoice>());
    // With the question open, the same key takes it back and the game goes on.
    goBack();
    EXPECT_FALSE(GetPopups().IsPopupOpen<PopupGenericChoice>());
    EXPECT_FALSE(m_stage.GetRuntime().HasQuit());
    goBack();
    m_stage.GetInput().TapButton("Accept");
    Step(1);
    EXPECT_TRUE(m_stage.GetRuntime().HasQuit());
}

}
