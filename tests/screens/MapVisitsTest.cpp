/*
 * Follows whole visits to the map with its real screens, from a won or lost level to the popup
 * that the visit ends in. A test prepares the player's level, badges, experience, messages or
 * events, goes to the map, and taps on whatever leads on while the names of the opened popups are
 * collected in order. Tests of the trophy trail also need the fixture's own game server: its
 * calendar is set first, then the player logs in and receives the event. Where the server has to
 * answer, the loops let real time pass along with game time.
 */
#include "engine/core/TypeName.h"
#include "meta/badges/BadgeManager.h"
#include "meta/badges/BadgeScreens.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/mailbox/Mailbox.h"
#include "meta/quests/DailyQuest.h"
#include "meta/quests/QuestManager.h"
#include "screens/Scenes.h"
#include "screens/events/PopupEOCMainHub.h"
#include "screens/map/MapGround.h"
#include "screens/map/PopupChapterNavigation.h"
#include "screens/map/PopupMainHub.h"
#include "screens/prelevel/PopupPreLevelInfo.h"
#include "screens/profile/PopupChooseName.h"
#include "screens/quests/PopupDailyQuest.h"
#include "services/config/GameConfig.h"
#include "services/levels/GameManager.h"
#include "tests/screens/GiftsTest.h"
#include "tools/cloud/GameServer.h"
#include "ui/PopupSignals.h"
#include "ui/bars/MapMenuBar.h"
#include "ui/dialogs/PopupGenericMessage.h"
#include "ui/popups/ServiceScreens.h"

using namespace engine;

namespace zarn {

namespace {

// A player with a network comes to the map, where every screen is the real one.
class MapVisitsTest : public GiftsTest {
protected:
    // Both addresses point to the test's own server before the login begins. Up to 200 rounds then
    // pass 0.05 seconds of game time each and sleep 5 ms, because the answers need real time as
    // well: 10 game seconds at most. The loop also waits for the events to be synced, as the tests
    // rely on them right afterwards.
    void LogIn()
    {
        auto& build = m_player.Get<BuildConfig>();
        build.gameServers["dev"] = m_server.GetAddress();
        build.orvelServer = m_server.GetAddress();
        GameServerConnection& connection = m_player.Get<NetworkManager>().GetConnection();
        connection.Login();
        for (int i = 0; i < 200 && (!connection.IsLoggedIn() || connection.IsLoginInProgress() || connection.IsSyncingEvents()); i++) {
            m_player.Step(0.05);
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        ASSERT_TRUE(connection.IsLoggedIn());
    }
    // The player has won the whole saga.
    void BeginTrophyTrail()
    {
        m_player.SetLevelReached(m_player.Get<IChapterDatabase>().GetEndOfContentLevel());
        const std::int64_t now = GetNow();
        // Set before the login, which also syncs the events. The race began 100 seconds ago and
        // ends in 10,000,000, about 115 days, so it is running during the whole test.
        m_server.SetCalendar({{.id = "race",
            .templateTypeName = "SpaceRace",
            .startDateSec = now - 100,
            .endDateSec = now + 10'000'000,
            .config = {R"({"levels": ["level_001", "level_002"]})"}}});
        LogIn();
    }
    // Its reward waits.
    void FinishAQuest()
    {
        auto& quests = m_player.Get<QuestManager>();
        quests.SetNotificationsDisabled(true);
        quests.GenerateNewQuests();
        QuestBase& quest = *quests.GetQuests().front();
        // Fills the first objective up to its own count. The quest is then asked to check itself,
        // with the signals it may need to tell others.
        quest.objectives.front()->SetProgress(quest.objectives.front()->count);
        quest.CheckIfCompleted(m_player.stage.GetRuntime().GetSignals());
    }
    // The screens that come on the way to the last one, while the player taps on whatever leads on.
    template <class Last> std::string GoToMapUntil()
    {
        std::string seen;
        // typeid of the reference gives the popup's actual class, not Popup, and the space after
        // each name is why the expected lists end in one. The listener writes into a local string,
        // so the connection must not outlive this call.
        const Connection opened = m_player.stage.GetRuntime().GetSignals().Get<GameSignals::PopupOpened>().Listen(
            [&seen](Popup& popup) { seen += GetTypeName(typeid(popup)) + " "; });
        m_player.Get<Scenes>().GoToMap();
        // At most 120 half seconds, not counting what the taps take. The lock is asked about again
        // before each button, since the tap before it may have set it.
        for (int i = 0; i < 120 && !IsOpen<Last>(); i++) {
            m_player.Step(0.5);
            for (const char* button : {"Frame/Tap", "Frame/Claim", "Frame/Accept", "Buttons/Accept"})
                if (!GetPopups().IsInputLocked() && m_player.IsShown(button))
                    m_player.Tap(button);
        }
        // One second more, so that a popup which opens right after the last one is noted too.
        m_player.Step(1);
        return seen;
    }
    template <class T> bool IsOpen() { return GetPopups().IsPopupOpen<T>(); }
    // Whole seconds of the game's own clock, so that dates made from it agree with what the game
    // sees.
    std::int64_t GetNow() { return m_player.stage.GetRuntime().GetClock().GetUtc().time_since_epoch() / std::chrono::seconds(1); }
    PopupManager& GetPopups() { return m_player.Get<PopupManager>(); }

    // Built after the inherited player and destroyed before it, so the player has to bear a server
    // that is gone.
    GameServer m_server;
};

}

TEST_F(MapVisitsTest, ShowsOneThingAfterTheOtherAndLetsThePlayerPlayOn)
{
    // Play opens 46 from here, and winning that makes 47 the next, which the last line checks.
    m_player.SetLevelReached(45);
    m_player.Get<GameProgress>().SetPlayerLevel(2);
    BadgeState& badge = *m_player.Get<BadgeManager>().GetOrCreateBadgeState(AchievementType::EnterPortal);
    m_player.Get<Scenes>().GoToMap();
    m_player.Step(5);
    m_player.Tap("Tabs/Map");
    m_player.Tap("Play");
    m_player.Tap("Frame/Play", 3);
    ASSERT_TRUE(m_player.Get<Scenes>().IsSceneLoaded(Scenes::INFINITE_LEVEL));

    badge.AddCount(badge.GetCurrentBadgeLevel().requirement);
    // The victory brings the rest of the next level.
    m_player.Give(ItemType::Experience, 50);
    m_player.Give(ItemType::SoftCurrency, m_player.Get<GachaManager>().GetBasicPinataOffer()->cost);
    FinishAQuest();
    m_player.Get<GameProgress>().SaveNextWinStreakEvent(WinStreakEvent("streak", GetNow() - 100, GetNow() + 100'000));
    // Neither events nor presents need a network.
    m_player.orvel.isOnline = false;
    m_player.Get<CalendarEventManager>().RefreshEventStatuses();
    m_player.Get<GameManager>().HandleLevelCompleted(5000);

    // The whole list is compared, so one popup too many fails as well. The finished quest must be
    // missing from it.
    EXPECT_EQ(
        GoToMapUntil<PopupPreLevelInfo>(), "PopupMainHub PopupBadgeLevelUp PopupPinata PopupLevelUpScene PopupStreakWelcome PopupPreLevelInfo ");
    EXPECT_EQ(m_player.Get<GameProgress>().GetPlayerLevel(), 3);
    // Back on the map, the quest waits in its tab, and does not press itself upon the player.
    m_player.Tap("Frame/Close");
    EXPECT_TRUE(IsOpen<PopupMainHub>());
    m_player.Tap("Chapter");
    ASSERT_TRUE(IsOpen<PopupChapterNavigation>());
    m_player.Tap("Frame/Close", 2);
    EXPECT_TRUE(IsOpen<PopupMainHub>());
    m_player.Tap("Tabs/Quests");
    const int coins = m_player.Count(ItemType::SoftCurrency);
    m_player.Tap("Quests/View/Rows/row(Copy)", 5);
    EXPECT_GT(m_player.Count(ItemType::SoftCurrency), coins);
    m_player.Tap("Tabs/Map");
    m_player.Tap("Play");
    m_player.Tap("Frame/Play");
    EXPECT_TRUE(m_player.Get<Scenes>().IsSceneLoaded(Scenes::INFINITE_LEVEL));
    EXPECT_EQ(m_player.Get<GameStateObject>().levelSequenceNumber, 47);
}

TEST_F(MapVisitsTest, FirstPlayerLevelLeadsToTheProfileAndAName)
{
    m_player.SetLevelReached(12);
    m_player.Get<BadgeManager>().GetOrCreateBadgeState(AchievementType::EnterPortal);
    // Exactly what player level 1 needs to become 2.
    m_player.Give(ItemType::Experience, m_player.Get<GameConfig>().GetPlayerProfileConfig().GetRequiredXpForNextLevel(1));
    m_player.Get<Mailbox>().AddMessage<Mailbox::PersistentMessage>(Mailbox::ID_FEATURE, "ProfileView", 5, MessageImportance::Mandatory);
    EXPECT_EQ(GoToMapUntil<PopupChooseName>(), "PopupMainHub PopupUnlockFeature PopupLevelUpScene PopupPlayerProfile PopupChooseName ");
    EXPECT_EQ(m_player.Get<GameProgress>().GetPlayerLevel(), 2);
}

TEST_F(MapVisitsTest, LostLevelLeadsToTheRewardOfAQuest)
{
    m_player.SetLevelReached(45);
    m_player.Get<BadgeManager>().GetOrCreateBadgeState(AchievementType::EnterPortal);
    m_player.Get<Scenes>().GoToMap();
    m_player.Step(5);
    // Without a finished quest the visit ends on the map. The second visit below has one and must
    // end at the quests, without a tap.
    EXPECT_TRUE(IsOpen<PopupMainHub>());
    m_player.Tap("Play");
    m_player.Tap("Frame/Play", 3);
    FinishAQuest();
    m_player.Get<GameManager>().HandleLevelFailed();
    m_player.Get<Scenes>().GoToMap();
    m_player.Step(8);
    EXPECT_TRUE(IsOpen<PopupDailyQuest>());
    m_player.Tap("Tabs/Map", 3);
    EXPECT_TRUE(IsOpen<PopupMainHub>());
}

TEST_F(MapVisitsTest, IsNotLockedForEverByAFlightThatNeverArrives)
{
    m_player.SetLevelReached(45);
    BadgeState& badge = *m_player.Get<BadgeManager>().GetOrCreateBadgeState(AchievementType::EnterPortal);
    badge.AddCount(badge.GetCurrentBadgeLevel().requirement);
    // This screen does not call onComplete, so the map goes on waiting for a badge that is not on
    // its way.
    m_player.Get<ServiceScreens>().Register<BadgeLevelUpScreen>([](PopupManager& popups, const BadgeLevelUpScreen&) -> Popup& {
        auto& popup = popups.GetPopup<PopupGenericMessage>();
        popup.Open({.title = "Nothing flies"});
        return popup;
    });
    m_player.Get<Scenes>().GoToMap();
    m_player.Step(5);
    GetPopups().GetOpenedPopup<PopupGenericMessage>()->Close();
    m_player.Step(5);
    EXPECT_TRUE(GetPopups().IsInputLocked());
    // Input was still locked five seconds after the message closed and must be free 15 seconds
    // later, so the wait has to end by itself between 5 and 20.
    m_player.Step(15);
    EXPECT_FALSE(GetPopups().IsInputLocked());
}

TEST_F(MapVisitsTest, InvitationLeadsToTheTrophyTrail)
{
    BeginTrophyTrail();
    m_player.Get<BadgeManager>().GetOrCreateBadgeState(AchievementType::EnterPortal);
    m_player.Get<GameProgress>().SetPlayerLevel(5);
    EXPECT_EQ(GoToMapUntil<PopupEOCMainHub>(), "PopupMainHub PopupLevelUpRewards PopupEOCWelcome PopupEOCMainHub ");
    EXPECT_EQ(GetPopups().GetOpenPopupCount(), 1);
}

TEST_F(MapVisitsTest, TrophyTrailLeadsIntoItsLevelsAndBack)
{
    BeginTrophyTrail();
    auto& events = m_player.Get<CalendarEventManager>();
    ASSERT_TRUE(events.CanPlayEndOfContentEvent());
    const auto race = events.GetCurrentEndOfContentEvent();
    // Level 1 brings 3 trophies, which makes level 2 the next. The checks below count from there.
    race->CompleteLevel(1, 3);
    GetPopups().InitializeAndShowStatusBarAndMapMenuBar();
    m_player.Step(1);
    for (int i = 0; i < 3; i++)
        m_player.Tap("Tabs/Map");
    ASSERT_TRUE(IsOpen<PopupEOCMainHub>());
    EXPECT_EQ(GetPopups().GetOpenPopupCount(), 1);

    // No map scene has been loaded in this test, so the ground is added by hand. It must have
    // children once the level's dialog stands before it.
    const SceneObject& land = m_player.stage.GetTree().GetRoot().AddChild("Land").Add<MapGround>().GetObject();
    m_player.Tap("Frame/Play");
    // The others see the player by name.
    ASSERT_TRUE(IsOpen<PopupChooseName>());
    m_player.Tap("Save");
    // Saving the name may need the server's answer, hence the real sleep in each round.
    for (int i = 0; i < 200 && !IsOpen<PopupPreLevelInfo>(); i++) {
        m_player.Step(0.05);
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
    ASSERT_TRUE(IsOpen<PopupPreLevelInfo>());
    m_player.Step(1);
    EXPECT_FALSE(land.GetChildren().empty()) << "the dialog stands before nothing";
    EXPECT_FALSE(IsOpen<PopupEOCMainHub>());
    GameStateObject& state = m_player.Get<GameStateObject>();
    EXPECT_EQ(state.levelSequenceName, "level_002");
    EXPECT_EQ(m_player.Get<GameManager>().GetCurrentChapterConfig()->id, "SpaceRace") << "the level looks like the trail";
    state.stars = Stars{100, 200, 300};
    // A score of 50 is below the first threshold of 100: no star, still 3 trophies, and level 2
    // stays next. With 250 it passes 100 and 200, which is two stars, so the trophies grow to 3 +
    // 2 = 5 and level 3 is next.
    for (const int score : {50, 250}) {
        m_player.Get<GameManager>().HandleLevelCompleted(score);
        EXPECT_EQ(race->GetCollectedTrophiesCount(), score < 100 ? 3 : 5);
        EXPECT_EQ(race->GetNextLevel(), score < 100 ? 2 : 3) << "without a star the level is still to be won";
    }
    m_player.Tap("Frame/Close");
    EXPECT_TRUE(IsOpen<PopupEOCMainHub>());
    EXPECT_EQ(GetPopups().GetOpenPopupCount(), 1);
    EXPECT_TRUE(m_player.IsShown("Tabs/Map"));

    // The server has closed the race for all.
    race->Expire();
    m_player.Step(0.1);
    EXPECT_FALSE(m_player.IsShown("Frame/Play"));
    // Expiry alone only hides the Play button. After this signal the trail has to close and the
    // hub take its place.
    m_player.stage.GetRuntime().GetSignals().Get<GameSignals::EventTimeExpiredServer>().Dispatch(*race);
    m_player.Step(2);
    EXPECT_FALSE(IsOpen<PopupEOCMainHub>());
    EXPECT_TRUE(IsOpen<PopupMainHub>());
}

}
