/*
 * Checks how the menu bar switches between tabs, locks them, marks them with badges and shows
 * event buttons. The fixture installs the services, registers simple dialogs as the screens behind
 * the tabs and then shows the bar, which opens the map. Each of those dialogs writes its name to a
 * shared log when opened, so a test can compare the order of openings and TakeLog clears it for
 * the next check. Closing and opening take time, so most checks follow a second of stepped frames.
 * The event tests use hand-made event states that they attach to buttons themselves.
 */
#include "ui/bars/MapMenuBar.h"
#include "app/CoreInstaller.h"
#include "engine/Stage.h"
#include "engine/ui/Text.h"
#include "meta/events/WinStreakEventState.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "meta/mailbox/Mailbox.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "screens/map/EventEntryButton.h"
#include "screens/map/MainHubEventsProxy.h"
#include "services/ServiceSignals.h"
#include "services/levels/GameStateObject.h"
#include "services/player/GameProgress.h"
#include "tests/Folders.h"
#include "tests/services/PlayerServices.h"
#include "ui/MenuScreens.h"
#include "ui/dialogs/PopupGenericChoice.h"
#include "ui/dialogs/PopupGenericMessage.h"
#include "ui/dialogs/PopupSettings.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/ServiceScreens.h"
#include "ui/widgets/NotificationBadge.h"
#include <gtest/gtest.h>

using namespace engine;

namespace zarn {
namespace {

// The menu bar of a player who has won 12 levels. Some dialogs stand for the screens behind the tabs.
class MapMenuBarTest : public testing::Test {
protected:
    MapMenuBarTest()
    {
        CoreInstaller::Install(m_stage, CONTENT_FOLDER);
        m_manager = &m_services.Get<PopupManager>();
        m_menuBar = &m_manager->GetMapMenuBar();
        m_progress = &m_services.Get<GameProgress>();
        // Progress is set before the bar is shown, so that its tabs see a player at level 12 from
        // the start.
        m_progress->SetCurrentChapter(1);
        m_progress->SetLastLevel(12);
        auto& screens = m_services.Get<ServiceScreens>();
        screens.Register<MainHubScreen>([this](PopupManager& popups, const MainHubScreen& wish) -> Popup& {
            m_log += "map ";
            // Opening the map while it is already open must reuse that popup. Otherwise a second
            // tap on the map tab would leave two popups open.
            auto* open = popups.GetOpenedPopup<PopupGenericChoice>();
            auto& popup = open ? *open : popups.GetPopup<PopupGenericChoice>();
            // The base class is named because the dialogs have an Open of their own that takes
            // their texts. Here only the general popup behaviour is wanted.
            popup.Popup::SetProperties(wish.properties);
            popup.Popup::Open();
            return popup;
        });
        screens.Register<ShopScreen>(
            [this](PopupManager& popups, const ShopScreen& wish) -> Popup& { return Open<PopupSettings>(popups, wish, "shop "); });
        screens.Register<PinataOffersTabScreen>(
            [this](PopupManager& popups, const PinataOffersTabScreen& wish) -> Popup& { return Open<PopupGenericMessage>(popups, wish, "gifts "); });
        // This already opens the map, so the screens have to be registered before it.
        m_manager->InitializeAndShowStatusBarAndMapMenuBar();
        Step(1);
    }

    template <class T, class Wish> Popup& Open(PopupManager& popups, const Wish& wish, const char* name)
    {
        // Logged before the popup is opened, so the log gives the order in which the bar asked for
        // its screens.
        m_log += name;
        auto& popup = popups.GetPopup<T>();
        popup.Popup::SetProperties(wish.properties);
        popup.Popup::Open();
        return popup;
    }

    void Step(double seconds)
    {
        // Steps in frames of 0.05 seconds, with a margin so that rounding does not add one more.
        for (double passed = 0; passed < seconds - 0.001; passed += 0.05)
            m_stage.GetRuntime().Step(0.05);
    }
    // Includes a full second, enough for the old screen to close and the new one to open.
    void Tap(const std::string& tab)
    {
        m_stage.GetInput().TapButton("Tabs/" + tab);
        Step(1);
    }
    SceneObject& Find(const std::string& path) const { return *m_menuBar->GetObject().Find("Tabs/" + path); }
    bool HasBadge(const std::string& tab) const { return Find(tab + "/Badge").Get<NotificationBadgeSpawner>()->HasBadge(); }
    // Returns what has been opened since the last call and leaves the log empty.
    std::string TakeLog() { return std::exchange(m_log, {}); }

    Stage m_stage{{.title = "Test", .width = 270, .height = 480, .headless = true}, CONTENT_FOLDER};
    // Refers into the stage, so it has to be declared after it.
    Container& m_services = m_stage.GetServices();
    PopupManager* m_manager = nullptr;
    MapMenuBar* m_menuBar = nullptr;
    GameProgress* m_progress = nullptr;
    std::string m_log;
};

}

TEST_F(MapMenuBarTest, OneTabGivesWayToTheNext)
{
    // This entry comes from the constructor, where showing the bar opened the map.
    EXPECT_EQ(TakeLog(), "map ");
    m_menuBar->OpenShopMenu();
    // The map still closes, so these come too early.
    m_menuBar->OpenPinataOffers();
    m_menuBar->OpenMapMenu(MapDirection::BackFromOtherMenu);
    // The shop does not open at once either: it waits until the map has closed. The two later
    // wishes are dropped, not queued, so only "shop " follows.
    EXPECT_EQ(TakeLog(), "");
    Step(1);
    EXPECT_EQ(TakeLog(), "shop ");
    EXPECT_EQ(m_manager->GetOpenPopupCount(), 1);
    EXPECT_EQ(m_menuBar->GetCurrentTab(), MapMenuBar::TabType::Shop);
    EXPECT_TRUE(Find("Shop/Open").IsActive());
    EXPECT_FALSE(Find("Map/Open").IsActive());

    // Once more changes nothing; only the map begins anew.
    Tap("Shop");
    EXPECT_EQ(TakeLog(), "");
    Tap("Map");
    Tap("Map");
    // The first tap leaves the shop and the second one opens the map again on top of itself, which
    // still counts as one popup.
    EXPECT_EQ(TakeLog(), "map map ");
    EXPECT_EQ(m_manager->GetOpenPopupCount(), 1);

    // While the buttons are inactive, a tap on another tab must not open anything.
    m_menuBar->SetButtonsInactive(true);
    Tap("Gifts");
    EXPECT_EQ(TakeLog(), "");

    m_manager->HideStatusBarAndMapMenuBar();
    Step(1);
    EXPECT_FALSE(m_manager->IsAnyPopupOpen());
    // Hiding the bar has closed its screen as well, and showing it again starts with the map.
    m_manager->ShowMenuBar();
    Step(1);
    EXPECT_EQ(TakeLog(), "map ");
}

TEST_F(MapMenuBarTest, ComesBackWhileItsScreenIsStillGoing)
{
    TakeLog();
    m_manager->HideMenuBar();
    // No frame runs between hiding and showing, so the old map is still closing. It must come back
    // once, neither lost nor doubled.
    m_manager->ShowMenuBar();
    Step(1);
    EXPECT_EQ(TakeLog(), "map ");
    EXPECT_EQ(m_manager->GetOpenPopupCount(), 1);
}

TEST_F(MapMenuBarTest, LockedTabTellsWhenItOpens)
{
    EXPECT_FALSE(Find("Gifts/Lock").IsActive());
    EXPECT_TRUE(Find("Quests/Lock").IsActive());
    // A locked tab opens no screen but a message with the level that unlocks it.
    Tap("Quests");
    const auto* message = m_manager->GetOpenedPopup<PopupGenericMessage>();
    // The pointer is used on the next line, so the test has to stop here if there is no message.
    ASSERT_TRUE(message);
    EXPECT_EQ(message->GetObject().Find("Frame/Message")->Get<Text>()->GetText(), "The quests arrive after level 17.");

    // It hears of the level that opens it.
    auto& results = m_services.Get<GameStateObject>().results.emplace();
    // The results must be filled in before the signal goes out, because the unlocked features are
    // found there. The saved level is still 12, so the lock opens through these results and not
    // through progress.
    results.didLevelUp = true;
    results.featuresUnlockedAfterLevel = {UnlockableFeature::Quests};
    LevelWinCondition won(10);
    m_stage.GetRuntime().GetSignals().Get<GameSignals::LevelCompleted>().Dispatch(won);
    EXPECT_FALSE(Find("Quests/Lock").IsActive());
}

TEST_F(MapMenuBarTest, BadgeSaysWhereSomethingWaits)
{
    EXPECT_FALSE(HasBadge("Gifts"));
    m_services.Get<ZarnInventory>().Apply<InventoryDepositOperation>("test", ItemType::SoftCurrency, 60);
    // The badge is worked out anew in UpdateView, so the deposit has to come before it.
    m_menuBar->UpdateView();
    ASSERT_TRUE(HasBadge("Gifts"));
    EXPECT_FALSE(HasBadge("Quests"));
    // The spawner puts the badge below its own object, and the text sits on the badge's first
    // child.
    const SceneObject& badge = *Find("Gifts/Badge").GetChildren().front();
    EXPECT_EQ(badge.GetChildren().front()->Get<Text>()->GetText(), "!");
    // The coins are still there, but with the last level back at 2 the tab must no longer call for
    // attention.
    m_progress->SetLastLevel(2);
    m_menuBar->UpdateView();
    EXPECT_FALSE(HasBadge("Gifts"));
}

namespace {

struct TestEvent : ICalendarEventState {
    explicit TestEvent(CalendarEventType eventType)
        : type(eventType)
    {
    }
    const std::string& GetEventId() const override { return id; }
    CalendarEventType GetEventType() const override { return type; }
    bool IsTimerExpired() const override { return false; }
    std::string GetFormattedRemainingTime() const override { return "2h 7m"; }
    int GetRank() const override { return rank; }
    const std::vector<std::vector<BundleItem>>& GetRewards() const override { return rewards; }
    const EventRankingInfo* GetLeaderboard() const override { return nullptr; }

    std::string id;
    CalendarEventType type;
    int rank = 0;
    std::vector<std::vector<BundleItem>> rewards;
};

}

TEST_F(MapMenuBarTest, EventsStandWithoutGaps)
{
    auto& events = m_stage.GetTemplates().Create<MainHubEventsProxy>(TemplateName("map/events"), m_manager->GetPopupRoot());
    // Gives the name of the first object at a point, or an empty string when the point is free.
    const auto getPoint = [&](const char* point) -> std::string {
        const auto& children = events.GetObject().Find(point)->GetChildren();
        return children.empty() ? "" : children.front()->GetName();
    };
    events.Refresh();
    EXPECT_EQ(getPoint("First"), "") << "without a network nothing is coming";
    TestOrvel orvel(m_stage.GetRuntime());
    orvel.isOnline = true;
    // This container offers an online service on top of the usual ones. Only the request handler
    // is injected from it, which is enough for the proxy to find a network.
    Container online(&m_services);
    online.Offer<Orvel>(orvel);
    m_services.Get<ServerRequestHandler>().Inject(online);
    events.Refresh();
    // A second refresh must leave the placeholder where it is.
    events.Refresh();
    EXPECT_EQ(getPoint("First"), "event-coming-soon(Copy)");

    const auto race = std::make_shared<TestEvent>(CalendarEventType::EndOfContent);
    const auto cup = std::make_shared<TestEvent>(CalendarEventType::StarTournament);
    events.AttachEntryButton(race);
    EventEntryButton& button = events.AttachEntryButton(cup);
    // A second event of the same type gets the existing button back, and that button keeps the
    // event it already had.
    EXPECT_EQ(&events.AttachEntryButton(std::make_shared<TestEvent>(CalendarEventType::StarTournament)), &button);
    EXPECT_EQ(button.GetEventState(), cup);
    // The first real event takes the place of the "coming soon" placeholder, and the next one goes
    // to the second point.
    EXPECT_EQ(getPoint("First"), "event-end-of-content(Copy)");
    EXPECT_EQ(getPoint("Second"), "event-star-tournament(Copy)");

    Step(0.1);
    const SceneObject& object = button.GetObject();
    EXPECT_EQ(button.GetObject().Find("Timer")->Get<Text>()->GetText(), "2h 7m");
    // Rank 0 means that the player has no place yet, so the button invites instead of showing
    // "#0".
    EXPECT_EQ(button.GetObject().Find("Rank")->Get<Text>()->GetText(), "Join in");
    // The button holds the same event object and reads it again as frames pass, so no signal is
    // needed.
    cup->rank = 12;
    Step(0.1);
    EXPECT_EQ(button.GetObject().Find("Rank")->Get<Text>()->GetText(), "#12");

    // The first point becomes free and the cup moves up from the second, so no gap is left. Its
    // button must survive the move, which is checked a few frames later.
    m_stage.GetRuntime().GetSignals().Get<GameSignals::EventTimeExpiredLocal>().Dispatch(*race);
    EXPECT_EQ(getPoint("First"), "event-star-tournament(Copy)");
    EXPECT_EQ(getPoint("Second"), "");
    Step(0.1);
    EXPECT_TRUE(object.IsActive());
    // Refresh drops the button that was attached by hand, and the placeholder returns.
    events.Refresh();
    EXPECT_EQ(getPoint("First"), "event-coming-soon(Copy)");
}

TEST_F(MapMenuBarTest, WinStreakTellsWhatItGives)
{
    const auto streak = std::make_shared<WinStreakEventState>(
        m_stage.GetRuntime(), std::make_shared<WinStreakEvent>("streak", 0, 4'000'000'000), *m_progress, m_services.Get<Mailbox>());
    auto& button = m_stage.GetTemplates().Create<EventEntryButton>(TemplateName("map/event-win-streak"), m_manager->GetPopupRoot());
    button.Setup(streak);
    Step(0.1);
    EXPECT_EQ(button.GetObject().Find("Rank")->Get<Text>()->GetText(), "x0");
    // The label shows what the tier gives and not its number: tier 2 reads "x3", while the start
    // reads "x0".
    streak->SetPersistentCurrentWinStreakTier(2);
    Step(0.1);
    EXPECT_EQ(button.GetObject().Find("Rank")->Get<Text>()->GetText(), "x3");
}

}
