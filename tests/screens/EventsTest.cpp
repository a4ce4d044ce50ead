/*
 * Plays through the event screens: the ranking, the claiming of a reward, the win streak and the
 * invitation. Screens are opened by handing a description of them to ServiceScreens, and the tests
 * then tap buttons and read the popup's objects. Most data is made up locally, by TestEvent for
 * rankings and by MakeReward for bundles, while one test logs in to a real GameServer object to
 * watch the order of requests. The player, the clock and the popup helpers come from GiftsTest.
 */
#include "engine/ui/Button.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/events/EventScreens.h"
#include "services/NetworkManager.h"
#include "tests/screens/GiftsTest.h"
#include "tools/cloud/GameServer.h"
#include "ui/popups/ServiceScreens.h"

using namespace engine;

namespace zarn {

namespace {

// An event as the screens see it.
struct TestEvent : ICalendarEventState {
    const std::string& GetEventId() const override { return ranking.id; }
    CalendarEventType GetEventType() const override { return CalendarEventType::StarTournament; }
    bool IsTimerExpired() const override { return false; }
    std::string GetFormattedRemainingTime() const override { return "1d 6h"; }
    int GetRank() const override { return 0; }
    const std::vector<std::vector<BundleItem>>& GetRewards() const override { return rewards; }
    // Null stands for a ranking that has not arrived yet.
    const EventRankingInfo* GetLeaderboard() const override { return isKnown ? &ranking : nullptr; }

    // Appends without clearing, and ranks start at 1 on each call. After 25 players, two more are
    // again called Otter 1 and Otter 2 and sit at indexes 25 and 26.
    void AddPlayers(int count)
    {
        for (int rank = 1; rank <= count; rank++)
            ranking.players.push_back({.name = "Otter " + std::to_string(rank), .avatar = "kavu", .score = 90 - rank, .rank = rank});
    }

    EventRankingInfo ranking{.id = "cup"};
    std::vector<std::vector<BundleItem>> rewards;
    bool isKnown = true;
};

class EventsTest : public GiftsTest {
protected:
    void Open(const std::any& screen)
    {
        m_player.Get<ServiceScreens>().Open(screen);
        m_player.Step(1);
    }
    const std::vector<std::unique_ptr<SceneObject>>& GetRows() { return m_player.Find("Frame/Players/View/Rows")->GetChildren(); }
    static ItemBundle MakeReward(const std::string& eventType, std::vector<BundleItem> items)
    {
        ItemBundle bundle{.id = "prize", .source = ItemBundleSource::EventReward, .items = std::move(items)};
        // The origin of a reward travels as JSON text. The rank of 4 in it is what the claim
        // screen later shows as the player's place.
        bundle.sourceData.text = R"({"id": "cup", "type": ")" + eventType + R"(", "score": 33, "rank": 4})";
        return bundle;
    }
    void GiveReward(const std::string& eventType, std::vector<BundleItem> items)
    {
        // Puts the bundle straight into the inventory, so no server is needed to have something to
        // claim.
        m_player.Get<ZarnInventory>().SetUnclaimedBundles({MakeReward(eventType, std::move(items))});
    }
    // Frame after frame, while a server answers.
    bool StepUntil(const std::function<bool()>& hasHappened)
    {
        // Each round gives the game 0.05 seconds and the server thread at least a real
        // millisecond. After 2000 rounds it gives up, so a missing answer fails the test instead
        // of hanging it.
        for (int i = 0; i < 2000 && !hasHappened(); i++) {
            m_player.Step(0.05);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        // Asks once more, because the last round may have brought the result. The condition must
        // therefore bear being called repeatedly.
        return hasHappened();
    }
};

}

TEST_F(EventsTest, RankingShowsEveryPlaceAndScrollsToThePlayer)
{
    const auto event = std::make_shared<TestEvent>();
    event->AddPlayers(25);
    // Five more places than players: rows 25 to 29 are still free.
    event->ranking.size = 30;
    // The index counts from 0, so the player is in the 25th row, the last one that is taken.
    event->ranking.myIndex = 24;
    // There is a reward for the first place alone, which is why row 0 shows one below and row 1
    // does not.
    event->rewards = {{{.type = ItemType::HardCurrency, .amount = 30}}};
    // Others may call themselves anything.
    event->ranking.players[0].name = std::string(200, 'W');
    event->ranking.players[1].name = "Otter\nOtter\nOtter";
    Open(EventLeaderboardScreen{event});
    ASSERT_EQ(GetRows().size(), 30U);
    for (const std::size_t row : {0, 1}) {
        const Text& name = *GetRows()[row]->Find("Name")->Get<Text>();
        // One name is too wide and the other has too many lines, so both directions are measured
        // against the room for the text.
        EXPECT_LE(name.GetMeasuredSize().x, name.GetRoom().GetSize().x + 0.1F);
        EXPECT_LE(name.GetMeasuredSize().y, name.GetRoom().GetSize().y);
    }
    EXPECT_TRUE(GetRows()[0]->Find("Rewards/First")->IsActive());
    EXPECT_FALSE(GetRows()[1]->Find("Rewards/First")->IsActive());
    EXPECT_FALSE(GetRows()[25]->Find("Trophies")->IsActive());
    const Rect window = m_player.Find("Frame/Players/View")->Get<Element>()->GetWorldRect();
    // The list has scrolled until the player's row ends where the visible window ends.
    EXPECT_NEAR(GetRows()[24]->Get<Element>()->GetWorldRect().min.y, window.min.y, 0.1F);

    // News of another event do not matter.
    event->AddPlayers(2);
    auto& news = m_player.Get<CalendarEventManager>().NewLeaderboard;
    // The screen shows "cup". The two new players are already in the shared ranking, but news
    // about "race" must not make the rows read it again.
    news.Dispatch({.id = "race"});
    m_player.Step(0.2);
    EXPECT_TRUE(GetRows()[25]->Find("Name")->Get<Text>()->GetText() == "Still free");
    // Two answers at once are still one ranking.
    news.Dispatch(event->ranking);
    news.Dispatch(event->ranking);
    m_player.Step(0.2);
    // Rows that were added twice, or added to the old ones, would give a larger number than 30.
    EXPECT_EQ(GetRows().size(), 30U);
    // The first of the two late players has taken what was the first free place.
    EXPECT_EQ(GetRows()[25]->Find("Name")->Get<Text>()->GetText(), "Otter 1");
}

TEST_F(EventsTest, RankingWithoutANetworkSaysSoAndCanBeLeft)
{
    m_player.orvel.isOnline = false;
    const auto event = std::make_shared<TestEvent>();
    // Offline and without a ranking, the screen has nothing to wait for, so it shows the notice
    // and no spinner.
    event->isKnown = false;
    Open(EventLeaderboardScreen{event});
    EXPECT_TRUE(m_player.IsShown("Frame/NoConnection"));
    EXPECT_FALSE(m_player.IsShown("Frame/Spinner"));
    m_player.Tap("Frame/Continue");
    EXPECT_FALSE(m_player.Get<PopupManager>().IsAnyPopupOpen());
}

TEST_F(EventsTest, RewardIsHandedOverOnce)
{
    // Claiming has to work without a connection too.
    m_player.orvel.isOnline = false;
    GiveReward("StarTournament",
        {{.type = ItemType::HardCurrency, .amount = 15}, {.type = ItemType::PowerUp, .id = "spoon", .amount = 1},
            {.type = ItemType::SoftCurrency, .amount = 200}});
    Open(EventClaimScreen());
    EXPECT_EQ(m_player.GetText("Frame/Honor/Position"), "Your place: 4");
    // What has no picture is not shown, and belongs to the player all the same.
    EXPECT_EQ(m_player.GetText("Frame/Rewards/Second/Amount"), "200");
    // The spoon is the item without a picture, so the coins move up to the second place and the
    // third stays empty.
    EXPECT_FALSE(m_player.IsShown("Frame/Rewards/Third"));
    const int gems = m_player.Count(ItemType::HardCurrency);
    Button& claim = *m_player.Find("Frame/Claim")->Get<Button>();
    claim.Click();
    // Both clicks come before the next frame, when the popup has had no time to close. The reward
    // must still count once: 15 gems more, not 30.
    claim.Click();
    m_player.Step(1);
    EXPECT_EQ(m_player.Count(ItemType::HardCurrency), gems + 15);
    EXPECT_EQ(m_player.Count(ItemType::PowerUp, "spoon"), 1);
    EXPECT_FALSE(m_player.Get<PopupManager>().IsAnyPopupOpen());

    // Nothing is left, so the screen goes by itself.
    Open(EventClaimScreen());
    m_player.Step(1);
    EXPECT_FALSE(m_player.Get<PopupManager>().IsAnyPopupOpen());
}

TEST_F(EventsTest, RewardDoesNotWaitForTheRanking)
{
    GameServer server;
    server.Grant(MakeReward("StarTournament", {{.type = ItemType::HardCurrency, .amount = 15}}));
    // The address has to be known before Login is called below.
    m_player.Get<BuildConfig>().gameServers["dev"] = server.GetAddress();
    const GameServerConnection& connection = m_player.Get<NetworkManager>().GetConnection();
    m_player.Get<NetworkManager>().GetConnection().Login();
    // Waits until the login and the syncing of events are both over, so that their requests do not
    // mix with those counted after the claim.
    ASSERT_TRUE(StepUntil([&] { return connection.IsLoggedIn() && !connection.IsLoginInProgress() && !connection.IsSyncingEvents(); }));

    Open(EventClaimScreen());
    const std::size_t before = server.GetRequests().size();
    m_player.Find("Frame/Claim")->Get<Button>()->Click();
    // Exactly two requests follow the click. The reward is applied first and the ranking asked for
    // second, so the order shows that the one does not depend on the other.
    ASSERT_TRUE(StepUntil([&] { return server.GetRequests().size() == before + 2; }));
    EXPECT_EQ(server.GetRequests()[before].path, "operation/apply");
    EXPECT_EQ(server.GetRequests()[before + 1].path, "event/cup/ranking");
    m_player.Step(1);
    EXPECT_FALSE(m_player.Get<PopupManager>().IsAnyPopupOpen());
}

TEST_F(EventsTest, LastPlaceGetsKindWords)
{
    GiveReward("SpaceRace", {});
    Open(EventClaimScreen());
    // A bundle without items still opens the screen, with a notice in place of rewards. The type
    // "SpaceRace" selects the object named EndOfContent.
    EXPECT_TRUE(m_player.IsShown("Frame/NoRewards") && m_player.IsShown("Frame/Event/EndOfContent"));
    EXPECT_FALSE(m_player.IsShown("Frame/Rewards") || m_player.IsShown("Frame/Event/StarTournament"));
    EXPECT_EQ(m_player.GetText("Frame/Claim/Label"), "Got it");
}

TEST_F(EventsTest, WinStreakTellsItsEndOnce)
{
    // Dividing one duration by another gives a plain count, here the seconds since 1970.
    const std::int64_t now = m_player.stage.GetRuntime().GetClock().GetUtc().time_since_epoch() / std::chrono::seconds(1);
    const auto streak = std::make_shared<WinStreakEventState>(m_player.stage.GetRuntime(),
        std::make_shared<WinStreakEvent>("streak", now, now + 100'000), m_player.Get<GameProgress>(), m_player.Get<Mailbox>());
    // Tier 2 means that the second mark is reached and the third is not.
    streak->SetPersistentCurrentWinStreakTier(2);
    Open(WinStreakWelcomeScreen{streak});
    EXPECT_TRUE(m_player.IsShown("Frame/Streak/Progress/Second/Reached"));
    EXPECT_FALSE(m_player.IsShown("Frame/Streak/Progress/Third/Reached"));
    streak->Expire();
    m_player.Step(1);
    // The end is told in a second popup while the welcome screen is still open. Having been told
    // here, it must not wait in the mailbox as well.
    EXPECT_EQ(m_player.Get<PopupManager>().GetOpenPopupCount(), 2);
    EXPECT_FALSE(m_player.Get<Mailbox>().GetMessage(Mailbox::ID_WIN_STREAK)) << "the map would tell it again";
}

TEST_F(EventsTest, InvitationIsTakenOnlyByItsButton)
{
    int accepted = 0;
    const EventWelcomeScreen invitation{
        .eventType = CalendarEventType::EndOfContent, .onAccepted = {m_player.Get<PopupManager>(), [&accepted] { accepted++; }}};
    Open(invitation);
    EXPECT_EQ(m_player.GetText("Frame/Heading"), "The trophy trail is open");
    m_player.Tap("Frame/Close");
    EXPECT_EQ(accepted, 0);
    // The same invitation is opened again, so the counter shows that closing it did not use it up.
    Open(invitation);
    m_player.Tap("Frame/Accept");
    EXPECT_EQ(accepted, 1);
}

}
