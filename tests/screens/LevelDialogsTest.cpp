/*
 * Taps through the dialogs around a level: winning, losing, pausing, running out of turns, lives
 * or power-ups, and choosing powers. The fixture installs the services, replaces the ads by Cinema
 * for the popups, and prepares a level. A test opens a dialog with callbacks made by Note, lets
 * frames pass, taps, and compares TakeLog with the callbacks it expects, while gems, lives and
 * open popups show the other effects. TakeLog empties the log, so each check covers what happened
 * since the one before.
 */
#include "app/CoreInstaller.h"
#include "audio/AudioSettings.h"
#include "engine/Stage.h"
#include "engine/ui/Image.h"
#include "engine/ui/Input.h"
#include "engine/ui/Text.h"
#include "meta/characters/CharacterConfig.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "screens/level/PopupInLevelConfirmationPowerUp.h"
#include "screens/level/PopupInLevelPowerSelector.h"
#include "screens/level/PopupInstantChargePurchase.h"
#include "screens/level/PopupLevelCompleted.h"
#include "screens/level/PopupLevelFailed.h"
#include "screens/level/PopupLevelPaused.h"
#include "screens/level/PopupOutOfLives.h"
#include "screens/level/PopupOutOfPowerUps.h"
#include "screens/level/PopupOutOfTurns.h"
#include "screens/level/PopupPauseButtons.h"
#include "screens/prelevel/PopupPreLevelInfo.h"
#include "screens/shop/PopupShop.h"
#include "services/ads/IAds.h"
#include "services/config/GameConfig.h"
#include "services/levels/GameManager.h"
#include "services/levels/GoalConfig.h"
#include "services/levels/IChapterDatabase.h"
#include "services/player/GameProgress.h"
#include "tests/Folders.h"
#include "ui/dialogs/PopupGenericMessage.h"
#include "ui/popups/PopupManager.h"
#include <gtest/gtest.h>

using namespace engine;

namespace zarn {
namespace {

// Shows every film to its end, or none.
struct Cinema : IAds {
    bool IsAdsReady(const std::string&) const override { return isOpen; }
    void OnAdButtonShowAttempted(const std::string&) override { }
    // Closes at once, whether the cinema is open or not.
    void ShowInterstitial(const std::string&, Callback<> onClose) override { onClose(); }
    // Answers within the call itself, so a test need not wait for a film. Exactly one of the two
    // callbacks runs.
    void ShowVideoForReward(const std::string&, Callback<> onComplete, Callback<> onFail) override { (isOpen ? onComplete : onFail)(); }

    bool isOpen = true;
};

// The dialogs around a level, as players see them and tap on them.
class LevelDialogsTest : public testing::Test {
protected:
    LevelDialogsTest()
    {
        CoreInstaller::Install(m_stage, CONTENT_FOLDER);
        // Offered in a container of the test's own, which is built on the stage's services.
        m_own.Offer<IAds>(m_cinema);
        m_manager = &m_services.Get<PopupManager>();
        // Popups take their services from m_own from here on, and so get the cinema as their IAds.
        // This has to happen before a dialog is opened.
        m_manager->GetPopupRoot().SetContainer(m_own);
        m_inventory = &m_services.Get<ZarnInventory>();
        // The 4 comes back as the title "Level 4" in the pause dialog.
        m_services.Get<GameManager>().PrepareSagaLevel(1, 4);
        Step(0.1);
    }

    void Step(double seconds)
    {
        // Stopping 0.001 early keeps rounding errors in the sum from adding a frame: Step(1) is 20
        // frames.
        for (double passed = 0; passed < seconds - 0.001; passed += 0.05)
            m_stage.GetRuntime().Step(0.05);
    }
    // Every dialog has opened or closed within a second.
    void Tap(std::string_view button)
    {
        m_stage.GetInput().TapButton(button);
        Step(1);
    }
    void TapBeside()
    {
        // A fixed point of the canvas, outside the frame of the dialogs. Tests use it to see
        // whether a dialog can be left by tapping next to it.
        m_stage.GetInput().Tap(Vec2(0, -940) * View::CANVAS_UNIT);
        Step(1);
    }

    void PressBack()
    {
        m_stage.GetInput().Push({.kind = InputEvent::Kind::KeyDown, .key = Key::Back});
        Step(1);
    }

    void SetLevelReached(int sagaLevel)
    {
        // Chapter and level are stored apart, so the running number is translated first. An
        // unknown one throws in value().
        const LevelPlace place = m_services.Get<IChapterDatabase>().GetLevelNumber(sagaLevel).value();
        m_services.Get<GameProgress>().SetCurrentChapter(place.chapter);
        m_services.Get<GameProgress>().SetLastLevel(place.level);
    }

    Callback<> Note(const char* what)
    {
        // Keeps the pointer and not a copy of the text, so pass string literals. Texts are
        // appended, which makes a second call visible: "on " would become "on on ".
        return {*m_manager, [this, what] { m_log += what; }};
    }
    // What was called since the last time.
    std::string TakeLog() { return std::exchange(m_log, {}); }

    // The path must lead to an object that exists. A false result therefore means that it is there
    // but switched off.
    bool IsShown(std::string_view path) { return m_stage.GetTree().Find(path)->IsActive(); }
    std::string GetText(std::string_view path) { return m_stage.GetTree().Find(path)->Get<Text>()->GetText(); }

    int GetGems() const { return m_inventory->GetHardCurrency(); }
    void GiveGems(int gems) { m_inventory->Apply<InventoryDepositOperation>("Test", ItemType::HardCurrency, gems); }

    // Stands above the stage and m_own, because it has to outlive the dialogs that refer to it.
    Cinema m_cinema;
    Stage m_stage{{.title = "Test", .width = 270, .height = 480, .headless = true}, CONTENT_FOLDER};
    Container& m_services = m_stage.GetServices();
    // Takes the stage's services as its parent, so it must stay below m_stage and m_services.
    Container m_own{&m_services};
    PopupManager* m_manager = nullptr;
    ZarnInventory* m_inventory = nullptr;
    std::string m_log;
};

}

TEST_F(LevelDialogsTest, WonLevelCountsUpAndLeadsOn)
{
    const auto open = [this](bool isEvent) {
        m_manager->GetPopup<PopupLevelCompleted>().Open({.onContinue = Note("on "),
            .scoreGained = 12345,
            .coinsGained = 30,
            .starRating = 2,
            .goalConfig = m_services.Get<GoalConfig>()[LevelObjectiveType::RescueTirlets],
            .eocEventMode = isEvent});
        Step(1);
    };
    open(false);
    // The score counts up in front of the player, so the final numbers are read after three more
    // seconds.
    Step(3);
    EXPECT_EQ(GetText("Result/Score"), "12,345");
    EXPECT_EQ(GetText("Gains/Coins/Count"), "+30");
    EXPECT_FALSE(IsShown("Gains/Experience"));
    EXPECT_TRUE(IsShown("Stars/Second/Star"));
    EXPECT_FALSE(IsShown("Stars/Third/Star"));
    Tap("Continue");
    EXPECT_EQ(TakeLog(), "on ");

    // The player need not wait, and sees trophies where there are no coins.
    open(true);
    EXPECT_FALSE(IsShown("Frame/Stars"));
    // In event mode the place of the coins shows the rating of 2 as trophies, not the 30 coins
    // that were passed in.
    EXPECT_EQ(GetText("Gains/Coins/Count"), "+2");
    Tap("Continue");
    EXPECT_EQ(TakeLog(), "on ");
    EXPECT_FALSE(m_manager->IsAnyPopupOpen());
}

TEST_F(LevelDialogsTest, MoreTurnsCostGemsOrAFilm)
{
    const auto open = [this](bool isFree) {
        m_manager->GetPopup<PopupOutOfTurns>().Open({.goalTarget = 5,
            .goalAchieved = 3,
            .giveExtraTurnsForFree = isFree,
            .onRestartWithMoreTurns = {*m_manager,
                [this](int turns, ExtraTurnSource source) { m_log += std::to_string(turns) + " from " + std::to_string(static_cast<int>(source)); }},
            .onFinishLevel = Note("finished "),
            .levelObjectiveType = LevelObjectiveType::DefeatEnemies});
        Step(1);
    };
    const GameConfig& config = m_services.Get<GameConfig>();
    // The log holds the number of turns and the source as a number, where 1 is gems and 2 is a
    // film.
    const std::string forGems = std::to_string(config.GetExtraTurnsTurnWithGemsCount()) + " from 1";

    // Too poor: the shop opens, and then everything is as before.
    open(false);
    EXPECT_EQ(GetText("Goals/Text"), "3 of 5 done");
    // There are no gems yet, so the button leads to the shop instead of calling back.
    Tap("MoreTurns");
    ASSERT_TRUE(m_manager->IsPopupOpen<PopupShop>());
    // One gem more than the cost: the 1 left over below proves that the price was taken exactly
    // once.
    GiveGems(config.GetExtraTurnsCost() + 1);
    // The path names the shop, since other dialogs have a button called Close as well.
    Tap("PopupShop(Copy)/Frame/Close");
    // Coming back with enough gems buys nothing by itself. The player has to tap again.
    EXPECT_EQ(TakeLog(), "");
    Tap("MoreTurns");
    EXPECT_EQ(TakeLog(), forGems);
    EXPECT_EQ(GetGems(), 1);

    open(false);
    Tap("Watch");
    EXPECT_EQ(TakeLog(), std::to_string(config.GetExtraTurnsTurnWithAdsCount()) + " from 2");

    // A gift cannot be refused.
    open(true);
    EXPECT_FALSE(IsShown("Watch"));
    EXPECT_FALSE(IsShown("GiveUp"));
    Tap("MoreTurns");
    // The gift counts as the gem offer, with the same turns and source, yet the last gem stays.
    EXPECT_EQ(TakeLog(), forGems);
    EXPECT_EQ(GetGems(), 1);
}

TEST_F(LevelDialogsTest, GivingUpIsAskedTwiceOnlyIfSomethingIsLost)
{
    const auto open = [this] {
        m_manager->GetPopup<PopupOutOfTurns>().Open({.goalTarget = 80, .onFinishLevel = Note("finished ")});
        Step(1);
    };
    open();
    // A tap beside the dialog is no way of giving up: it neither ends the level nor leads on to
    // the losses.
    TapBeside();
    EXPECT_FALSE(IsShown("Frame/Losses"));
    Tap("GiveUp");
    // The first GiveUp shows what would be lost, here a heart and no stars, and the second one
    // confirms it.
    EXPECT_TRUE(IsShown("Frame/Losses/Items/Hearts"));
    EXPECT_FALSE(IsShown("Frame/Losses/Items/Stars"));
    TapBeside();
    EXPECT_EQ(TakeLog(), "");
    Tap("GiveUp");
    EXPECT_EQ(TakeLog(), "finished ");

    // With unlimited lives no heart is at stake, so a single tap on GiveUp ends the level.
    m_inventory->AddUnlimitedLivesPeriod(10);
    open();
    Tap("GiveUp");
    EXPECT_EQ(TakeLog(), "finished ");
}

TEST_F(LevelDialogsTest, LostLevelIsTriedAgainOnlyWithALife)
{
    const auto open = [this] {
        m_manager->GetPopup<PopupLevelFailed>().Open(Note("map "));
        Step(1);
    };
    open();
    // The level that opens help for a film is far away.
    EXPECT_FALSE(IsShown("Frame/Help"));
    Tap("Close");
    EXPECT_EQ(TakeLog(), "map ");

    // Takes whatever lives there are, so that Retry finds none.
    m_inventory->ConsumeLives(m_inventory->GetLivesCount());
    open();
    Tap("Retry");
    ASSERT_TRUE(m_manager->IsPopupOpen<PopupOutOfLives>());
    TapBeside();
    // Declining closes the upper dialog alone, and the player is back at the lost level.
    EXPECT_FALSE(m_manager->IsPopupOpen<PopupOutOfLives>());
    EXPECT_TRUE(m_manager->IsPopupOpen<PopupLevelFailed>());

    // Just enough for one refill, so the gems must end at 0.
    GiveGems(m_services.Get<GameConfig>().GetLives().refillCost);
    Tap("Retry");
    Tap("Refill");
    Step(1);
    EXPECT_EQ(m_inventory->GetLivesCount(), m_services.Get<GameConfig>().GetLives().refillableMaxCount);
    EXPECT_EQ(GetGems(), 0);
    // The refill carries the retry through, and the dialog goes without the callback to the map.
    EXPECT_FALSE(m_manager->IsPopupOpen<PopupLevelFailed>());
    EXPECT_EQ(TakeLog(), "");
}

TEST_F(LevelDialogsTest, FilmHelpsWithTheNextTry)
{
    // Far enough for the offer of a film, which the test above does not get to see.
    SetLevelReached(40);
    m_manager->GetPopup<PopupLevelFailed>().Open(Note("map "));
    Step(1);
    Tap("RetryWithBooster");
    EXPECT_TRUE(m_manager->IsPopupOpen<PopupPreLevelInfo>());
    const PowerUp gift = m_services.Get<GameConfig>().GetData().data.preLevelPowerUpFromAds;
    EXPECT_EQ(m_services.Get<GameStateObject>().adPowerUp, gift);
    // The power-up is remembered as the gift of the film and is also selected already, so the
    // player need not pick it in the dialog that opens.
    EXPECT_TRUE(m_services.Get<GameStateObject>().IsPrelevelPowerUpSelected(gift));
    EXPECT_EQ(TakeLog(), "");
}

TEST_F(LevelDialogsTest, WinStreakGrowsWithWhatIsNewAndEndsWithALoss)
{
    SetLevelReached(40);
    const std::int64_t now = m_stage.GetRuntime().GetClock().GetUtc().time_since_epoch() / std::chrono::seconds(1);
    // Began 100 seconds ago and ends in 100,000, so it is running now and cannot run out during
    // the test.
    m_services.Get<GameProgress>().SaveNextWinStreakEvent({"streak", now - 100, now + 100'000});
    auto& events = m_services.Get<CalendarEventManager>();
    // Comes after the event is saved, so that the manager takes it up.
    events.RefreshEventStatuses();
    // Has to stop the test on failure, because the current event is dereferenced in the next line.
    ASSERT_TRUE(events.IsWinStreakEventActive());
    WinStreakEventState& streak = *events.GetCurrentWinStreakEvent();
    auto& state = m_services.Get<GameStateObject>();

    // One row of the table below: the kind of level, and the streak's tier before and after it is
    // won.
    struct Case {
        const char* about;
        bool isSaga;
        bool isNew;
        int before;
        int after;
    };
    // Repeating an old saga level leaves the tier alone, while a level of an event counts even
    // without being new. Tier 3 is the top: 3 stays 3, and a stored 4 is brought down to 3.
    for (const Case& test :
        {Case{"a new level", true, true, 1, 2}, Case{"an old level", true, false, 1, 1}, Case{"a level of an event", false, false, 1, 2},
            Case{"the highest tier", true, true, 3, 3}, Case{"a tier of a later version", true, true, 4, 3}}) {
        state.isSagaLevel = test.isSaga;
        // Replaces the results of the row before, so nothing carries over between cases.
        state.results = GameStateObject::LevelResults{.didLevelUp = test.isNew};
        streak.SetPersistentCurrentWinStreakTier(test.before);
        m_manager->GetPopup<PopupLevelCompleted>().Open({.scoreGained = 100});
        Step(1);
        Tap("Continue");
        EXPECT_EQ(streak.GetPersistentCurrentWinStreakTier(), test.after) << test.about;
    }

    // Whoever gives up is told so, also when nothing else is lost.
    m_inventory->AddUnlimitedLivesPeriod(10);
    m_manager->GetPopup<PopupOutOfTurns>().Open({.currentWinStreakTier = 3, .onFinishLevel = Note("finished ")});
    Step(1);
    // Unlimited lives alone would end the level with this tap. The streak at tier 3 brings the
    // second question back.
    Tap("GiveUp");
    EXPECT_TRUE(IsShown("Frame/Streak"));
    EXPECT_EQ(TakeLog(), "");
    Tap("GiveUp");
    EXPECT_EQ(TakeLog(), "finished ");
    m_manager->GetPopup<PopupLevelFailed>().Open(Note("map "));
    Step(1);
    EXPECT_TRUE(IsShown("Frame/Streak"));
    // The table left the tier at 3, and the loss sets it to 0 instead of one step down.
    EXPECT_EQ(streak.GetPersistentCurrentWinStreakTier(), 0);
}

TEST_F(LevelDialogsTest, LevelOfAnEventCostsNoLife)
{
    m_services.Get<GameManager>().PrepareEventLevel("race", "level_040", 1);
    // Without lives, a question about hearts would show up in any of the three dialogs below.
    m_inventory->ConsumeLives(m_inventory->GetLivesCount());
    m_manager->GetPopup<PopupLevelPaused>().Open({.isEOCLevel = true}, Note("quit "), {});
    Step(1);
    EXPECT_FALSE(IsShown("Items/Hearts"));
    Tap("Quit");
    EXPECT_EQ(TakeLog(), "quit ");
    m_manager->GetPopup<PopupOutOfTurns>().Open({.isEOCLevel = true, .onFinishLevel = Note("finished ")});
    Step(1);
    // Neither a life nor a streak is at stake, so one tap is enough.
    Tap("GiveUp");
    EXPECT_EQ(TakeLog(), "finished ");
    // This dialog is not told that the level belongs to an event. It has to find out from the
    // level prepared at the start.
    m_manager->GetPopup<PopupLevelFailed>().Open(Note("map "));
    Step(1);
    Tap("Retry");
    EXPECT_FALSE(m_manager->IsPopupOpen<PopupOutOfLives>());
}

TEST_F(LevelDialogsTest, OutOfLivesCountsDownAndTellsHowItEnded)
{
    // One life has to be missing, so that there is a refill to wait for.
    m_inventory->ConsumeLives(1);
    // 3723 seconds are 1 hour, 2 minutes and 3 seconds.
    m_inventory->SetTimeTillLiveRefill(3723);
    m_manager->GetPopup<PopupOutOfLives>().Open({.onDidRefillLives = Note("refilled "), .onCancel = Note("canceled ")});
    Step(0.05);
    // The frame just run may already have taken the clock to the next second, so 02:02 is right as
    // well.
    EXPECT_TRUE(GetText("Frame/Message").ends_with("02:03") || GetText("Frame/Message").ends_with("02:02")) << GetText("Frame/Message");
    EXPECT_EQ(GetText("Header/Title"), "More hearts?");
    Step(1);
    Tap("Close");
    EXPECT_EQ(TakeLog(), "canceled ");

    // Some gems of the shop come with unlimited lives: then nothing is left to buy.
    const int price = m_services.Get<GameConfig>().GetLives().refillCost;
    // The player could pay, so the untouched gems at the end show that the button chose not to
    // charge.
    GiveGems(price);
    m_manager->GetPopup<PopupOutOfLives>().Open({.onDidRefillLives = Note("refilled ")});
    Step(1);
    // Arrives while the dialog is open, so the tap on Refill must look at the lives anew.
    m_inventory->AddUnlimitedLivesPeriod(10);
    Tap("Refill");
    EXPECT_EQ(TakeLog(), "refilled ");
    EXPECT_EQ(GetGems(), price);
}

TEST_F(LevelDialogsTest, PauseSwitchesSoundsAndAsksBeforeTheLevelIsLeft)
{
    const auto open = [this] {
        m_manager->GetPopup<PopupPauseButtons>().Open({.onQuit = Note("quit "), .onContinue = Note("continue ")});
        Step(1);
    };
    const auto openQuestion = [this] {
        m_manager->GetPopup<PopupLevelPaused>().Open({.isEOCLevel = true}, Note("quit "), Note("continue "));
        Step(1);
    };
    open();
    EXPECT_EQ(GetText("Header/Title"), "Level 4");
    const auto& audio = m_services.Get<AudioSettings>();
    Tap("Music");
    Tap("Sounds");
    EXPECT_FALSE(audio.IsMusicEnabled());
    EXPECT_FALSE(audio.IsSoundsEnabled());
    // The icon has to follow the setting, not just the setting the tap.
    EXPECT_EQ(m_stage.GetTree().Find("Music/Icon")->Get<Image>()->GetPicture(), ImageName("ui/icon-music-off"));
    Tap("Frame/Buttons/Quit");
    EXPECT_EQ(TakeLog(), "quit ");
    open();
    TapBeside();
    // Tapping beside the pause dialog means going on, not quitting.
    EXPECT_EQ(TakeLog(), "continue ");

    // The two trophies won so far are what quitting would cost, shown as -2. As the level belongs
    // to an event, the stars stay hidden.
    m_services.Get<GameStateObject>().currentStarsOrTrophiesThisLevel = 2;
    openQuestion();
    EXPECT_EQ(GetText("Items/Trophies/Count"), "-2");
    EXPECT_FALSE(IsShown("Items/Stars"));
    Tap("Play");
    EXPECT_EQ(TakeLog(), "continue ");
    openQuestion();
    // The back key answers like Play, so it cannot end a level by accident.
    PressBack();
    EXPECT_EQ(TakeLog(), "continue ");
    openQuestion();
    Tap("Quit");
    EXPECT_EQ(TakeLog(), "quit ");
}

TEST_F(LevelDialogsTest, PowerUpsAreHandedOutAfterTheirPayment)
{
    const GameConfig& config = m_services.Get<GameConfig>();
    // Product, price and amount are read from the config, so the test holds when they are changed
    // there.
    const std::string product = config.GetAdHocPurchaseProductId(PowerUp::Hammer);
    const int price = config.GetInGameProduct(product)->price.amount;
    m_manager->GetPopup<PopupOutOfPowerUps>().Open({.onContinueWithMoreBoosters = Note("bought "), .inGameProductId = product});
    Step(1);
    EXPECT_EQ(GetText("Header/Title"), "Hammer");
    // The player has no gems at this point, which leads to the shop.
    Tap("Buy");
    ASSERT_TRUE(m_manager->IsPopupOpen<PopupShop>());
    Tap("PopupShop(Copy)/Frame/Close");
    // A visit to the shop without buying must not hand out the hammers.
    EXPECT_EQ(m_inventory->GetBoostersAmount("hammer"), 0);
    // Exactly the price, so that one purchase leaves 0 gems.
    GiveGems(price);
    Tap("Buy");
    EXPECT_EQ(TakeLog(), "bought ");
    EXPECT_EQ(GetGems(), 0);
    EXPECT_EQ(m_inventory->GetBoostersAmount("hammer"), config.GetInGameProduct(product)->GetItem().amount);

    m_manager->GetPopup<PopupOutOfPowerUps>().Open({.onContinueWithMoreBoosters = Note("bought "), .inGameProductId = product});
    Step(1);
    Tap("Close");
    // Closing calls nothing, and the level goes on without more power-ups.
    EXPECT_EQ(TakeLog(), "");
    EXPECT_FALSE(m_manager->IsAnyPopupOpen());
}

TEST_F(LevelDialogsTest, ForcedChargeEndsOnlyWithThePurchase)
{
    const CharacterConfig* kavu = m_services.Get<CharacterDatabase>().FindByType(CharacterType::TirloKavu);
    const auto open = [&](bool isFree, bool isForced) {
        m_manager->GetPopup<PopupInstantChargePurchase>().Open(
            {.onInstantChargePurchased = Note("charged "), .characterConfig = kavu, .isFree = isFree, .forceUse = isForced});
        Step(1);
    };
    // Free and forced: there is no Close button, a tap beside does nothing, and Buy works without
    // gems.
    open(true, true);
    EXPECT_FALSE(IsShown("Frame/Close"));
    TapBeside();
    EXPECT_TRUE(m_manager->IsAnyPopupOpen());
    Tap("Buy");
    EXPECT_EQ(TakeLog(), "charged ");

    const int price = m_services.Get<GameConfig>().GetData().data.instantChargePrice;
    GiveGems(price);
    open(false, true);
    // A price does not soften the force. The tap on Close leaves the dialog open until the charge
    // is bought.
    Tap("Close");
    EXPECT_TRUE(m_manager->IsAnyPopupOpen());
    Tap("Buy");
    EXPECT_EQ(TakeLog(), "charged ");
    EXPECT_EQ(GetGems(), 0);

    // Without force the same dialog can be closed, and no charge is reported.
    open(false, false);
    Tap("Close");
    EXPECT_EQ(TakeLog(), "");
    EXPECT_FALSE(m_manager->IsAnyPopupOpen());
}

TEST_F(LevelDialogsTest, BorrowedPowerIsChosenFromCards)
{
    const auto open = [this](bool allowClosing) {
        m_manager->GetPopup<PopupInLevelPowerSelector>().Open({.selectees = {CharacterType::TirloDris, CharacterType::GrobTolk},
            .allowClosing = allowClosing,
            .showTutorialArrow = true,
            .onClosed = {*m_manager, [this](CharacterType type) { m_log += std::to_string(static_cast<int>(type)); }}});
        Step(1);
    };
    open(false);
    EXPECT_FALSE(IsShown("Frame/Close"));
    TapBeside();
    EXPECT_EQ(TakeLog(), "");
    // Both cards have the same name, and the path finds the first one. That is Dris, the first in
    // the list, so the card shows its Tirlo side and not its Grob side.
    EXPECT_TRUE(IsShown("Cards/power-card(Copy)/Tirlo"));
    EXPECT_FALSE(IsShown("Cards/power-card(Copy)/Grob"));
    Tap("Cards/power-card(Copy)");
    // The number of the enumerator for Dris, the first selectee.
    EXPECT_EQ(TakeLog(), "102");
    open(true);
    TapBeside();
    // Closing without a choice still calls back, with 0 in place of a character.
    EXPECT_EQ(TakeLog(), "0");
    open(true);
    PressBack();
    EXPECT_EQ(TakeLog(), "0");
    open(false);
    PressBack();
    // When closing is not allowed the back key does nothing either, so not even the 0 is logged.
    EXPECT_EQ(TakeLog(), "");
}

TEST_F(LevelDialogsTest, BackKeyLeavesWhatHasACloseButton)
{
    // Three dialogs are opened on top of each other, each with a callback of its own.
    m_manager->GetPopup<PopupLevelFailed>().Open(Note("map "));
    Step(1);
    m_manager->GetPopup<PopupOutOfLives>().Open({.onCancel = Note("canceled ")});
    Step(1);
    m_manager->GetPopup<PopupInLevelConfirmationPowerUp>().Open(Note("no "), {});
    Step(1);
    // One press closes the topmost dialog alone, so the answers come in the reverse order of
    // opening.
    for (const char* left : {"no ", "canceled ", "map "}) {
        PressBack();
        EXPECT_EQ(TakeLog(), left);
    }
}

TEST_F(LevelDialogsTest, ConfirmationAnswersOnce)
{
    // The last pair has no button: its empty text stands for a tap beside the dialog, which counts
    // as a no.
    for (const auto& [answer, expected] :
        {std::pair("Confirm", "yes "), std::pair("Frame/Buttons/Cancel", "no "), std::pair("Close", "no "), std::pair("", "no ")}) {
        m_manager->GetPopup<PopupInLevelConfirmationPowerUp>().Open(Note("no "), Note("yes "));
        Step(1);
        if (*answer)
            Tap(answer);
        else
            TapBeside();
        // The whole log is compared, so a second call, or a yes together with a no, would fail
        // here.
        EXPECT_EQ(TakeLog(), expected) << answer;
    }
}

TEST_F(LevelDialogsTest, FailedFilmIsExplained)
{
    m_manager->GetPopup<PopupOutOfTurns>().Open({.goalTarget = 5, .onFinishLevel = Note("finished ")});
    Step(1);
    // Closed after the dialog has opened, so Watch was offered while films were ready and the
    // failure comes from the film itself.
    m_cinema.isOpen = false;
    Tap("Watch");
    EXPECT_TRUE(m_manager->IsPopupOpen<PopupGenericMessage>());
    // The dialog stays below the message, so the player can still choose another way out.
    EXPECT_TRUE(m_manager->IsPopupOpen<PopupOutOfTurns>());
}

}
