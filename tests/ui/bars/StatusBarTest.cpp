/*
 * Checks the status bar of a new player: lives and their timers, the way to other screens, and how
 * coins, stars and experience arrive. The fixture sets a wall clock, installs the services and
 * shows the bar with its refill buttons. Tests change the inventory or progress and then let the
 * bar notice, through a signal, a new call to show it or some frames. Gains from a level are held
 * back until a flow animation brings them in, so those tests compare the values before, during and
 * after it. Every animation must report its end, even when nothing moves or the bar is hidden.
 */
#include "ui/bars/StatusBar.h"
#include "app/CoreInstaller.h"
#include "engine/Stage.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "screens/level/PopupOutOfLives.h"
#include "services/ServiceSignals.h"
#include "services/config/GameConfig.h"
#include "services/player/GameProgress.h"
#include "tests/Folders.h"
#include "ui/bars/PlayerProfileEntryPoint.h"
#include "ui/bars/StarPinataProgressBar.h"
#include "ui/dialogs/PopupSettings.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/ValueToText.h"
#include <gtest/gtest.h>

using namespace engine;
using namespace std::chrono_literals;

namespace zarn {
namespace {

// The bar of a new player, who has five lives and nothing else.
class StatusBarTest : public testing::Test {
protected:
    StatusBarTest()
    {
        // The clock is replaced before the services are installed, so they work with this time
        // from the start.
        m_stage.GetRuntime().GetClock().SetWallClock(m_wallClock);
        CoreInstaller::Install(m_stage, CONTENT_FOLDER);
        m_manager = &m_services.Get<PopupManager>();
        m_inventory = &m_services.Get<ZarnInventory>();
        m_bar = &m_manager->GetStatusBar();
        m_manager->ShowStatusBarForScene(StatusBar::Buttons::MainHubHome, true);
        Step(0.1);
    }

    void Step(double seconds)
    {
        // Frames are 0.05 seconds long, and the margin keeps rounding from adding an extra one.
        for (double passed = 0; passed < seconds - 0.001; passed += 0.05)
            m_stage.GetRuntime().Step(0.05);
    }
    void Sync() { m_stage.GetRuntime().GetSignals().Get<GameSignals::InventorySync>().Dispatch(); }

    SceneObject& Find(const std::string& part) const { return *m_bar->GetObject().Find("Middle/" + part); }
    // A hidden part gives an empty string, so one comparison covers both the text and whether it
    // is shown at all.
    std::string GetText(const std::string& part) const { return Find(part).IsActive() ? Find(part).Get<Text>()->GetText() : ""; }

    // What was gained flies in from the middle of the screen.
    void BeginFlow()
    {
        // The flow runs as a routine of the manager. Its callback counts finished flows, so a test
        // can see that each one ends once.
        m_stage.GetRuntime().GetRoutines().Begin(*m_manager, m_bar->CoAnimateTokensGainingFlow({}, {*m_manager, [this] { m_flowsEnded++; }}));
    }

    std::shared_ptr<SteppedWallClock> m_wallClock = std::make_shared<SteppedWallClock>(UtcTime(1'800'000'000s));
    Stage m_stage{{.title = "Test", .width = 270, .height = 480, .headless = true}, CONTENT_FOLDER};
    Container& m_services = m_stage.GetServices();
    PopupManager* m_manager = nullptr;
    ZarnInventory* m_inventory = nullptr;
    StatusBar* m_bar = nullptr;
    int m_flowsEnded = 0;
};

}

TEST_F(StatusBarTest, LivesTellHowManyAndHowLong)
{
    struct Case {
        int lives;
        std::chrono::milliseconds unlimited;
        const char* count;
        const char* refillTimer;
        const char* unlimitedTimer;
        bool canRefill;
    };
    // Unlimited lives hide both the count and the refill timer. Their own timer changes its form
    // with the length: days and hours for 30 h, hours and minutes for 24 h and 2 h 5 min, minutes
    // and seconds below an hour.
    for (const auto& [lives, unlimited, count, refillTimer, unlimitedTimer, canRefill] : {
             Case{5, 0s, "5", "Full", "", false},
             Case{2, 0s, "2", "10:00", "", false},
             Case{0, 0s, "0", "10:00", "", true},
             Case{0, 30h, "", "", "1d 6h", false},
             Case{0, 24h, "", "", "24:00", false},
             Case{5, 2h + 5min, "", "", "2:05", false},
             Case{5, 9min + 7s, "", "", "09:07", false},
         }) {
        SCOPED_TRACE(testing::Message() << lives << " lives, " << unlimited.count() << " ms");
        // Fills up to five first, so that taking 5 - lives gives the wanted number whatever the
        // case before has left: for 2 lives, three are taken.
        m_inventory->RefillLives();
        m_inventory->ConsumeLives(5 - lives);
        m_inventory->SetTimeTillLiveRefill(600);
        m_inventory->SetUnlimitedLivesEndTime(m_wallClock->GetUtc() + unlimited);
        // Showing the bar again makes it read the inventory that was just changed.
        m_manager->ShowStatusBarForScene(StatusBar::Buttons::MainHubHome, true);
        EXPECT_EQ(GetText("Lives/Count"), count);
        EXPECT_EQ(GetText("Lives/RefillTimer"), refillTimer);
        EXPECT_EQ(GetText("Lives/UnlimitedTimer"), unlimitedTimer);
        EXPECT_EQ(Find("Lives/More").IsActive(), canRefill);
        EXPECT_EQ(Find("Lives").Get<Button>()->IsEnabled(), canRefill);
        // With the refill buttons turned off, even a player without lives gets none.
        m_manager->ShowStatusBarForScene(StatusBar::Buttons::MainHubHome, false);
        EXPECT_FALSE(Find("Lives/More").IsActive());
    }
}

TEST_F(StatusBarTest, LeadsToWhereThereIsMore)
{
    m_inventory->ConsumeLives(5);
    // It looks by itself.
    Step(0.6);
    // The button exists for the player only now that the lives are used up and the bar has had
    // time to notice.
    m_stage.GetInput().TapButton("Middle/Lives/More");
    Step(1);
    ASSERT_TRUE(m_manager->IsPopupOpen<PopupOutOfLives>());
    m_manager->CloseAllPopups();
    Step(1);
    m_stage.GetInput().TapButton("Middle/Settings");
    Step(1);
    EXPECT_TRUE(m_manager->IsPopupOpen<PopupSettings>());
}

TEST_F(StatusBarTest, StaysOverItsScreenWhileANotePassesBy)
{
    Popup& screen = m_manager->GetPopup<PopupOutOfLives>();
    screen.Open();
    Step(1);
    // A higher sibling index means being drawn later, and so on top.
    const auto isOver = [&] { return m_bar->GetObject().GetSiblingIndex() > screen.GetObject().GetSiblingIndex(); };
    EXPECT_TRUE(isOver());
    // Another popup opens above the screen. The bar must keep its place over the screen and not
    // fall behind it.
    m_manager->GetPopup("PopupQuestComplete").DebugOpen();
    Step(1);
    EXPECT_TRUE(isOver());
}

TEST_F(StatusBarTest, CoinsOfALevelCountWhenTheyHaveFlownIn)
{
    const ValueToText& coins = *m_bar->GetCounter(ItemType::SoftCurrency).number;
    m_inventory->Apply<InventoryDepositOperation>("test", ItemType::SoftCurrency, 7);
    Sync();
    EXPECT_EQ(GetText("Coins/Count"), "7/60");
    // Nothing is new, so nobody waits.
    BeginFlow();
    // No frame has run since BeginFlow, so a flow with nothing to bring ends immediately.
    EXPECT_EQ(m_flowsEnded, 1);

    // Coins from a level are in the inventory at once, but the counter stays at 7 after the sync
    // until the flow has brought them.
    m_inventory->OnLevelCompleteAddCoins(23);
    Sync();
    EXPECT_EQ(coins.GetValue(), 7);
    BeginFlow();
    int last = 7;
    // Allows at most 200 frames, which is ten seconds, so a flow that never ends fails the check
    // below instead of hanging. The counter may stand still between frames but must not go back.
    for (int frame = 0; frame < 200 && m_flowsEnded == 1; frame++) {
        Step(0.05);
        EXPECT_GE(coins.GetValue(), last);
        last = coins.GetValue();
    }
    EXPECT_EQ(m_flowsEnded, 2);
    EXPECT_EQ(GetText("Coins/Count"), "30/60");
    // The fill follows the label: 7 + 23 = 30 of 60 is one half.
    EXPECT_FLOAT_EQ(Find("Coins/Fill").Get<Image>()->GetFill(), 0.5F);
}

TEST_F(StatusBarTest, StarsFlyInUnlessThereAreTooMany)
{
    StarPinataProgressBar& stars = m_bar->GetStarPinataBar();
    const Image& bar = *m_bar->GetObject().Find("Stars/Progress")->Get<Image>();
    const Text& label = *m_bar->GetObject().Find("Stars/Label")->Get<Text>();
    int ended = 0;
    // Setup gives the new count and the goal, and RefreshBarProgress then shows them with or
    // without an animation. In both cases the callback must come once.
    const auto refresh = [&](int count) {
        stars.Setup(count, 15);
        stars.RefreshBarProgress({}, {*m_manager, [&ended] { ended++; }});
    };
    // A new player sees the first ones come in.
    refresh(3);
    // The label still shows the old count, because the stars are on their way.
    EXPECT_EQ(label.GetText(), "0/15");
    Step(4);
    EXPECT_EQ(label.GetText(), "3/15");
    EXPECT_EQ(ended, 1);
    refresh(3);
    // The count has not changed, so the end is reported without a frame.
    EXPECT_EQ(ended, 2);

    m_services.Get<GameProgress>().SetCurrentChapter(1);
    m_services.Get<GameProgress>().SetLastLevel(9);
    refresh(5);
    // The bar is on its way from 3/15 = 0.2 to 5/15 = 0.33 and has not arrived yet.
    EXPECT_LT(bar.GetFill(), 0.3F);
    Step(4);
    EXPECT_FLOAT_EQ(bar.GetFill(), 5 / 15.0F);
    EXPECT_EQ(ended, 3);
    refresh(10);
    // Five stars at once are too many to fly, so the bar jumps to its new fill and reports the end
    // immediately.
    EXPECT_FLOAT_EQ(bar.GetFill(), 10 / 15.0F);
    EXPECT_EQ(ended, 4);

    // Whoever waits goes on, even when the bar goes.
    refresh(12);
    Step(0.2);
    EXPECT_EQ(ended, 4);
    // Hiding the bar in the middle of the animation must finish it: the callback comes at once and
    // the label shows the final count.
    m_manager->HideStatusBarAndMapMenuBar();
    EXPECT_EQ(ended, 5);
    EXPECT_EQ(label.GetText(), "12/15");
}

TEST_F(StatusBarTest, ExperienceFillsTheRingUpToTheNextLevel)
{
    PlayerProfileEntryPoint& profile = m_bar->GetProfileEntryPoint();
    const auto expect = [&](float before, float now) {
        EXPECT_FLOAT_EQ(Find("Profile/Unlocked/OldProgress").Get<Image>()->GetFill(), before);
        EXPECT_FLOAT_EQ(Find("Profile/Unlocked/NewProgress").Get<Image>()->GetFill(), now);
    };
    // The arguments are the experience needed, the amount reached and the part of it just gained.
    // The old ring shows 70 - 20 = 50 of 100 and the new one 70.
    profile.SetExperience(100, 70, 20);
    expect(0.5F, 0.7F);
    // Ten more than fit.
    profile.SetExperience(100, 110, 30);
    // 110 - 30 = 80 gives the old ring, while the new one is held at full.
    expect(0.8F, 1);
    // When no experience is required, both rings are full and nothing is divided by zero.
    profile.SetExperience(0, 50, 10);
    expect(1, 1);

    EXPECT_TRUE(Find("Profile/Locked").IsActive());
    m_services.Get<GameProgress>().SetCurrentChapter(1);
    m_services.Get<GameProgress>().SetLastLevel(12);
    // The profile does not follow progress by itself here. UpdateView unlocks it, and by then the
    // player has an avatar.
    profile.UpdateView();
    EXPECT_FALSE(Find("Profile/Locked").IsActive());
    EXPECT_FALSE(m_services.Get<GameProgress>().GetPlayerAvatar().empty());

    // What a level has brought flies in.
    const int required = m_services.Get<GameConfig>().GetPlayerProfileConfig().GetRequiredXpForNextLevel(1);
    m_inventory->AddExperience(required / 2, "LevelComplete");
    profile.UpdateView();
    // Halving rounds down, so the share is taken from the same whole number: with 25 required it
    // would be 12/25 = 0.48. The casts keep the division from giving 0.
    const float reached = static_cast<float>(required / 2) / static_cast<float>(required);
    expect(0, reached);
    BeginFlow();
    Step(10);
    EXPECT_EQ(m_flowsEnded, 1);
    // After the flow the old ring has caught up with the new one.
    expect(reached, reached);
}

}
