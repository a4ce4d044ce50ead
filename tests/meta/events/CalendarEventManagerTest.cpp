/*
 * Plays calendar events from the server's calendar to their end, with a local game server and a
 * complete set of player services. A test sets the calendar and the progress the server knows,
 * logs in, and then moves time, wins levels or restarts the player. Results are read from the
 * event states, the saved progress and the mailbox, where invitations, endings and rewards arrive.
 * Device and server each have a clock of their own, and several tests depend on whether both are
 * moved or just one.
 */
#include "meta/events/CalendarEventManager.h"
#include "engine/core/TemporaryFolder.h"
#include "meta/events/EventMessageHandlers.h"
#include "meta/events/EventScreens.h"
#include "meta/events/NicknameGenerator.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ProgressOperations.h"
#include "meta/offers/TargetedOffer.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "tests/services/PlayerServices.h"
#include "tools/cloud/GameServer.h"
#include <gmock/gmock.h>

using testing::AnyOf;
using testing::ElementsAre;
using testing::IsEmpty;

namespace zarn {

namespace {

// The moment at which the tests begin, in seconds. The starts and ends of events are given
// relative to it.
constexpr std::int64_t NOW = 1'800'000'000;

// Start and end are offsets from NOW in seconds, so a start of -100 means that the event is
// already running. The config is JSON text and is passed on unparsed, which lets a test send one
// that makes no sense.
RawCalendarEvent MakeRawEvent(const std::string& id, const std::string& type, std::int64_t start, std::int64_t end, const std::string& config = "{}")
{
    return {.id = id, .templateTypeName = type, .startDateSec = NOW + start, .endDateSec = NOW + end, .config = {config}};
}

// A player who has finished the saga.
class CalendarEventManagerTest : public testing::Test {
protected:
    CalendarEventManagerTest() { Start(); }

    // Also serves as a restart of the game: the new player gets the same folder and the same
    // server, so it knows only what was saved there. Pointers taken from the former player must
    // not be used afterwards.
    void Start()
    {
        player.reset();
        player.emplace(folder.GetPath(), server.GetAddress());
        // The levels have to be loaded first, since the counts below come from them.
        player->levels->LoadLocalData();
        player->progress->SetCurrentChapter(player->levels->GetChapterCount());
        player->progress->SetLastLevel(player->levels->GetLevelCountInChapter(player->levels->GetChapterCount()));
        // Each new player brings its own manager, so the pointer has to be renewed here.
        events = player->events;
    }
    // Returns once the login is complete and the events have been fetched as well. Waiting for the
    // login alone would let a test look at the events before the calendar has come.
    bool LogIn()
    {
        player->orvel.isOnline = true;
        GameServerConnection& connection = player->network->GetConnection();
        connection.Login();
        return player->StepUntil([&] { return connection.IsLoggedIn() && !connection.IsLoginInProgress() && !connection.IsSyncingEvents(); });
    }
    // Moves the device and the server together, so that they go on agreeing about the time. A test
    // that wants a wrong device clock sets only that one.
    void Pass(std::int64_t seconds)
    {
        player->clock->SetUtc(player->clock->GetUtc() + std::chrono::seconds(seconds));
        server.Pass(seconds);
    }
    // Only sends the signal of a completed level. Saga progress stays as it is, so a test that
    // needs another level sets it beforehand.
    void WinLevel()
    {
        LevelWinCondition won(10);
        player->runtime.GetSignals().Get<GameSignals::LevelCompleted>().Dispatch(won);
    }
    // What the messages of an event say, and reads them.
    std::vector<std::string> TakeMessages(const char* id)
    {
        std::vector<std::string> contents;
        for (const auto& message : player->mailbox->GetMessages(id)) {
            contents.push_back(message->content.value_or("none"));
            // A message that was read does not come back, so the next call gives only what has
            // arrived since.
            player->mailbox->MarkMessageRead(*message);
        }
        return contents;
    }

    GameServer server;
    engine::TemporaryFolder folder;
    // Declared after the server and the folder, so it is destroyed before them and still has both
    // while it shuts down.
    std::optional<PlayerServices> player;
    CalendarEventManager* events = nullptr;
};

}

TEST_F(CalendarEventManagerTest, TheRaceBeyondTheSagaGoesOnFromLevelToLevel)
{
    server.SetCalendar({MakeRawEvent("race", "SpaceRace", -100, 1000, R"({"levels": ["level_001", "HardLevels", "Nowhere", "level_002"]})")});
    ASSERT_TRUE(LogIn());
    ASSERT_TRUE(events->CanPlayEndOfContentEvent());
    const auto race = events->GetCurrentEndOfContentEvent();
    // HardLevels is no level of its own but stands for one out of a group, while a name that is
    // not known, such as Nowhere, is given back unchanged.
    EXPECT_THAT(race->GetLevel(2), AnyOf("level_020", "level_040", "level_060", "level_080"));
    EXPECT_EQ(race->GetLevel(3), "Nowhere");
    // The race starts over after its last entry: with four levels, the fifth is the first again.
    EXPECT_EQ(race->GetLevel(5), "level_001");
    EXPECT_THAT(TakeMessages(Mailbox::ID_END_OF_CONTENT), ElementsAre("start"));

    // The answer does not know of the level that is won while it is on its way.
    bool isDone = false;
    // The request leaves before the next two operations are applied, so its answer cannot include
    // them.
    player->network->GetConnection().SendOperationQueueToServer({*player->network, [&] { isDone = true; }});
    player->inventory->Apply<SpaceRaceLevelOperation>("race", 3, 1);
    player->inventory->Apply<SpaceRaceLevelOperation>("another race", 3, 1);
    ASSERT_TRUE(player->StepUntil([&] { return isDone; }));
    EXPECT_FALSE(race->IsExpired());
    // The answer must not undo level 1 and its three trophies. The operation for another race has
    // changed nothing, or there would be six.
    EXPECT_EQ(race->GetNextLevel(), 2);
    EXPECT_EQ(race->GetCollectedTrophiesCount(), 3);

    server.SetEventProgress({{.id = "race", .score = 3, .rank = 7, .level = 1}});
    // Level 2 is won before the queue is sent and level 3 while it is on its way.
    player->inventory->Apply<SpaceRaceLevelOperation>("race", 2, 2);
    // Without this reset the wait below would end at once, with the flag of the first request.
    isDone = false;
    player->network->GetConnection().SendOperationQueueToServer({*player->network, [&] { isDone = true; }});
    player->inventory->Apply<SpaceRaceLevelOperation>("race", 1, 3);
    ASSERT_TRUE(player->StepUntil([&] { return isDone; }));
    EXPECT_EQ(race->GetRank(), 7);
    // The rank is taken from the server, but its level 1 is behind the player's own 3, so the next
    // one is 4 and not 2.
    EXPECT_EQ(race->GetNextLevel(), 4);

    // The server has closed the race.
    server.SetEventProgress({});
    ASSERT_TRUE(player->Synchronize());
    // The state was fetched before the end and is still held here, so whoever keeps it can see
    // that it has expired.
    EXPECT_TRUE(race->IsExpired());
    EXPECT_FALSE(events->CanPlayEndOfContentEvent());

    server.SetCalendar({MakeRawEvent("next race", "SpaceRace", -10, 1000, R"({"levels": ["level_001"]})")});
    events->RequestLiveCalendar();
    ASSERT_TRUE(player->StepUntil([&] { return events->CanPlayEndOfContentEvent(); }));
    EXPECT_EQ(events->GetCurrentEndOfContentEvent()->GetNextLevel(), 1);
}

TEST_F(CalendarEventManagerTest, AWinStreakGrowsUntilItsTimeIsOverAndTheNextOneBegins)
{
    // There are gaps between the three streaks, so that a moment exists at which none is running,
    // and the third is there to show that the nearest one is chosen.
    server.SetCalendar({MakeRawEvent("first", "WinStreak", -100, 100), MakeRawEvent("second", "WinStreak", 300, 1000),
        MakeRawEvent("third", "WinStreak", 2000, 3000)});
    int endings = 0;
    const engine::Connection ending
        = player->runtime.GetSignals().Get<GameSignals::EventTimeExpiredLocal>().Listen([&](const ICalendarEventState&) { endings++; });
    ASSERT_TRUE(LogIn());
    ASSERT_TRUE(events->IsWinStreakEventActive());
    EXPECT_THAT(TakeMessages(Mailbox::ID_WIN_STREAK), ElementsAre("open"));
    for (int won = 0; won < 4; won++)
        events->GetCurrentWinStreakEvent()->GrowWinStreakTier();
    // Four wins, but the tier stops at 3.
    EXPECT_EQ(player->progress->GetCurrentWinStreakTier(), 3);

    // Now at NOW + 200: the first streak ended at 100 and the second begins at 300.
    Pass(200);
    player->Step();
    EXPECT_EQ(player->progress->GetCurrentWinStreakTier(), 0);
    EXPECT_THAT(TakeMessages(Mailbox::ID_WIN_STREAK), ElementsAre("end"));
    EXPECT_EQ(endings, 1);
    // The end of an event makes the connection fetch the events again. The check below has to wait
    // for that answer.
    ASSERT_TRUE(player->StepUntil([&] { return !player->network->GetConnection().IsSyncingEvents(); }));
    EXPECT_FALSE(events->IsWinStreakEventActive());
    // Now at NOW + 400, within the second streak. It is the won level that makes the manager look
    // for it.
    Pass(200);
    WinLevel();
    ASSERT_TRUE(player->StepUntil([&] { return events->IsWinStreakEventActive(); }));
    EXPECT_EQ(events->GetCurrentWinStreakEvent()->GetEventId(), "second");
    EXPECT_THAT(TakeMessages(Mailbox::ID_WIN_STREAK), ElementsAre("open"));
}

TEST_F(CalendarEventManagerTest, TheEndOfAnOldStreakLeavesTheNewOneAlone)
{
    server.SetCalendar({MakeRawEvent("old", "WinStreak", -100, 100)});
    ASSERT_TRUE(LogIn());
    // Begins exactly where the old one ends, so at NOW + 200 the old streak is over and this one
    // is running.
    player->progress->SaveNextWinStreakEvent({"new", NOW + 100, NOW + 1000});
    // Offline, the change from one to the other has to work from saved data alone.
    player->orvel.isOnline = false;
    Pass(200);
    // A level was won in the frame in which the old one ended.
    events->RefreshEventStatuses();
    ASSERT_EQ(events->GetCurrentWinStreakEvent()->GetEventId(), "new");
    events->GetCurrentWinStreakEvent()->GrowWinStreakTier();
    // Gives a late ending of the old streak time to strike. If it reset the tier without looking
    // at whose it is, the 1 would become 0.
    for (int frame = 0; frame < 5; frame++)
        player->Step();
    EXPECT_TRUE(events->IsWinStreakEventActive());
    EXPECT_EQ(player->progress->GetCurrentWinStreakTier(), 1);
    EXPECT_EQ(events->GetActiveEvents().size(), 1U);
}

TEST_F(CalendarEventManagerTest, AStarTournamentOutlivesARestartAndTheNextOneBeginsWithoutStars)
{
    server.SetCalendar({MakeRawEvent("cup", "StarTournament", -100, 1000, R"({"rewards": [[{"type": "HardCurrency", "amount": 30}]]})")});
    server.SetEventProgress({{.id = "cup", .score = 12, .rank = 4}});
    ASSERT_TRUE(LogIn());
    EXPECT_EQ(events->GetCurrentStarTournamentEvent()->GetRewards().at(0).at(0).amount, 30);
    // The server already has a score for this player, who therefore needs no invitation.
    EXPECT_THAT(TakeMessages(Mailbox::ID_STAR_TOURNAMENT), IsEmpty());

    // No login follows, so the 12 stars and rank 4 checked below can only come from what was
    // saved.
    Start();
    events->RefreshEventStatuses();
    ASSERT_TRUE(events->IsStarTournamentEventActive());
    EXPECT_EQ(events->GetCurrentStarTournamentEvent()->GetStarsCollected(), 12);
    EXPECT_EQ(events->GetCurrentStarTournamentEvent()->GetRank(), 4);
    // The ranking may not know of the last stars yet.
    events->GetCurrentStarTournamentEvent()->SyncLeaderboard({.players = {{.score = 20, .rank = 1}, {.score = 9, .rank = 2}}, .myIndex = 1});
    EXPECT_EQ(events->GetCurrentStarTournamentEvent()->GetStarsCollected(), 12);
    EXPECT_EQ(events->GetCurrentStarTournamentEvent()->GetRank(), 2);

    server.SetCalendar({MakeRawEvent("next cup", "StarTournament", -10, 2000)});
    server.SetEventProgress({});
    ASSERT_TRUE(LogIn());
    EXPECT_EQ(events->GetCurrentStarTournamentEvent()->GetEventId(), "next cup");
    EXPECT_EQ(events->GetCurrentStarTournamentEvent()->GetStarsCollected(), 0);
    EXPECT_THAT(TakeMessages(Mailbox::ID_STAR_TOURNAMENT), ElementsAre("start"));
}

TEST_F(CalendarEventManagerTest, EventsOpenAlongTheSaga)
{
    server.SetCalendar({MakeRawEvent("race", "SpaceRace", -100, 1000, R"({"levels": ["level_001"]})"),
        MakeRawEvent("streak", "WinStreak", -100, 1000), MakeRawEvent("cup", "StarTournament", -100, 1000)});
    // Sets the progress, reports a won level so that the manager looks at its events again, and
    // returns the ids of those now running, in the manager's order.
    const auto reach = [this](int chapter, int level) {
        player->progress->SetCurrentChapter(chapter);
        player->progress->SetLastLevel(level);
        WinLevel();
        std::string running;
        for (const CalendarEventManager::EventState& event : events->GetActiveEvents())
            running += event->GetEventId() + " ";
        return running;
    };
    // The fixture has finished the saga, which would open all three events at login. This puts the
    // player back near the beginning first.
    reach(1, 20);
    ASSERT_TRUE(LogIn());
    EXPECT_EQ(reach(2, 4), "");
    EXPECT_EQ(reach(2, 5), "streak ");
    EXPECT_EQ(reach(2, 14), "streak cup ");
    EXPECT_EQ(reach(6, 19), "streak cup ");
    // Whoever has begun the race stays in it when the saga goes on.
    player->progress->SetCurrentEndOfContentEventId("race");
    EXPECT_EQ(reach(6, 19), "streak cup race ");
    // Only one invitation is out at a time. The cup's comes with the refresh after the streak's
    // has been read.
    EXPECT_THAT(TakeMessages(Mailbox::ID_WIN_STREAK), ElementsAre("open"));
    events->RefreshEventStatuses();
    EXPECT_THAT(TakeMessages(Mailbox::ID_STAR_TOURNAMENT), ElementsAre("start"));
    events->RefreshEventStatuses();
    EXPECT_THAT(TakeMessages(Mailbox::ID_END_OF_CONTENT), IsEmpty()) << "the player knows it already";
}

TEST_F(CalendarEventManagerTest, TheEndOfAnEventBringsItsReward)
{
    server.SetCalendar({MakeRawEvent("cup", "StarTournament", -100, 100)});
    server.SetEventProgress({{.id = "cup", .score = 12, .rank = 4}});
    ASSERT_TRUE(LogIn());
    int endings = 0;
    const engine::Connection ending
        = player->runtime.GetSignals().Get<GameSignals::EventTimeExpiredServer>().Listen([&](const ICalendarEventState&) { endings++; });
    // Stays in the queue until the event ends, so that there is something left to send.
    player->inventory->Apply<EventScoreOperation>("cup", 14);
    // The cup is missing from the server's progress from now on, which closes it for the player.
    server.SetEventProgress({});
    for (const std::string type : {"StarTournament", "SpaceRace"})
        server.Grant({.id = type, .source = ItemBundleSource::EventReward, .sourceData = {R"({"type": ")" + type + R"("})"}});
    // By itself: what the player has won until then is sent at the end, and the answer has the reward.
    Pass(101);
    ASSERT_TRUE(player->StepUntil([&] { return player->mailbox->GetMessage(Mailbox::ID_STAR_TOURNAMENT) != nullptr; }));
    // An empty history means that the score was sent before the reward was fetched.
    EXPECT_EQ(player->inventory->GetOperationHistorySize(), 0);
    EXPECT_THAT(TakeMessages(Mailbox::ID_STAR_TOURNAMENT), ElementsAre("claim_rewards"));
    EXPECT_THAT(TakeMessages(Mailbox::ID_END_OF_CONTENT), ElementsAre("claim_rewards"));
    // Two rewards came, but only the cup was running for this player, so there is one ending.
    EXPECT_EQ(endings, 1);
    EXPECT_NE(player->progress->GetSavedStarTournamentEvent().id, "cup");
}

TEST_F(CalendarEventManagerTest, ASaleOfTheCalendarLastsAsLongAsItsEvent)
{
    server.SetCalendar({MakeRawEvent("sale", "TimedOffer", -100, 1000,
        R"({"offerType": "CharacterToken", "minimumLevel": 3, "iapId": "offer_friend_quenna", "referenceIapId": null, "discountPercentage": 0.5,
            "backgroundId": "cave-town-day"})")});
    ASSERT_TRUE(LogIn());
    Pass(1);
    const TargetedOfferManager::Offer sale = player->offers->GetPrimaryOffer();
    ASSERT_NE(sale, nullptr);
    // The offer takes the id of its calendar event, and the discount of 0.5 is shown as -50%.
    EXPECT_EQ(sale->GetOfferID(), "sale");
    EXPECT_EQ(sale->GetInfo().offerType, OfferType::CharacterToken);
    EXPECT_EQ(sale->GetDiscountPercentage(), "-50%");
    EXPECT_EQ(sale->GetBackgroundID(), "cave-town-day");
    // It was to run until NOW + 1000, and one second has passed.
    EXPECT_EQ(sale->GetTimeLeft(), std::chrono::seconds(999));
}

TEST_F(CalendarEventManagerTest, AFlightAcrossTheWorldEndsNoEvent)
{
    server.SetCalendar({MakeRawEvent("streak", "WinStreak", -100, 3600)});
    ASSERT_TRUE(LogIn());
    for (const auto offset : {std::chrono::hours(9), -std::chrono::hours(9)}) {
        // The same moment in UTC with another local time. If the remaining time were reckoned in
        // local time, nine hours forward would end an event that has less than one hour left.
        player->runtime.GetClock().SetWallClock(std::make_shared<engine::SteppedWallClock>(player->clock->GetUtc(), offset));
        player->Step();
        EXPECT_TRUE(events->IsWinStreakEventActive());
        EXPECT_EQ(events->GetCurrentWinStreakEvent()->GetFormattedRemainingTime(), "59m 59s");
    }
}

TEST_F(CalendarEventManagerTest, AClockThatIsWrongEndsNoEventEarlierOrLater)
{
    server.SetCalendar({MakeRawEvent("race", "SpaceRace", -100, 3600, R"({"levels": ["level_001"]})"),
        MakeRawEvent("streak", "WinStreak", -100, 3600), MakeRawEvent("cup", "StarTournament", -100, 3600)});
    // The device believes that all of them are over.
    player->clock->SetUtc(player->clock->GetUtc() + std::chrono::hours(5));
    ASSERT_TRUE(LogIn());
    ASSERT_EQ(events->GetActiveEvents().size(), 3U);
    for (const CalendarEventManager::EventState& event : events->GetActiveEvents())
        EXPECT_EQ(event->GetFormattedRemainingTime(), "59m 59s") << event->GetEventId();
}

TEST_F(CalendarEventManagerTest, OneInvitationAfterTheOther)
{
    server.SetCalendar({MakeRawEvent("cup", "StarTournament", -100, 1000), MakeRawEvent("streak", "WinStreak", -100, 1000)});
    ASSERT_TRUE(LogIn());
    // Both events are running, but the streak's invitation goes first and the cup has to wait
    // until it was read.
    EXPECT_THAT(TakeMessages(Mailbox::ID_STAR_TOURNAMENT), IsEmpty());
    EXPECT_THAT(TakeMessages(Mailbox::ID_WIN_STREAK), ElementsAre("open"));
    // Another level was won.
    events->RefreshEventStatuses();
    EXPECT_THAT(TakeMessages(Mailbox::ID_STAR_TOURNAMENT), ElementsAre("start"));
}

TEST_F(CalendarEventManagerTest, AnInvitationThatWasNotReadComesOnceAfterARestart)
{
    server.SetCalendar({MakeRawEvent("race", "SpaceRace", -100, 1000, R"({"levels": ["level_001"]})")});
    ASSERT_TRUE(LogIn());
    Start();
    ASSERT_TRUE(LogIn());
    // The invitation from before the restart is still there, and the second login must not add
    // another to it.
    EXPECT_THAT(TakeMessages(Mailbox::ID_END_OF_CONTENT), ElementsAre("start"));
    // Another level was won.
    events->RefreshEventStatuses();
    EXPECT_THAT(TakeMessages(Mailbox::ID_END_OF_CONTENT), IsEmpty());
}

TEST_F(CalendarEventManagerTest, NobodyIsWelcomedToWhatIsOver)
{
    server.SetCalendar({MakeRawEvent("race", "SpaceRace", -100, 1000, R"({"levels": ["level_001"]})"),
        MakeRawEvent("streak", "WinStreak", -100, 1000), MakeRawEvent("cup", "StarTournament", -100, 1000)});
    ASSERT_TRUE(LogIn());
    EOCMessageHandler race(player->services);
    WinStreakMessageHandler streak(player->services);
    StarTournamentMessageHandler cup(player->services);
    // Hands each handler a begin message made up on the spot and counts the screens that open. The
    // streak calls its message "open", the other two "start".
    const auto countWelcomes = [&] {
        for (MessageHandler* handler : std::initializer_list<MessageHandler*>{&race, &streak, &cup}) {
            const char* begin = handler == &streak ? "open" : "start";
            player->runtime.GetRoutines().Begin(
                handler->HandleMessage(std::make_shared<Mailbox::PersistentMessage>("event", begin, 1, MessageImportance::Mandatory)));
        }
        const std::size_t count = player->screens.GetOpenCount();
        // Closing them after the count lets the next round start from zero.
        while (player->screens.GetOpenCount() > 0)
            player->screens.CloseFirst();
        return count;
    };
    EXPECT_EQ(countWelcomes(), 3U);
    // The device has slept for a week.
    player->orvel.isOnline = false;
    Pass(7 * 86'400);
    // Counted before the next frame, when the manager may not have noticed the ends yet. The
    // handlers must therefore look at the time themselves.
    EXPECT_EQ(countWelcomes(), 0U);
    player->Step();
    player->Step();
    // Two screens tell of the end; whoever comes first is the only one.
    EXPECT_TRUE(events->GetCurrentWinStreakEvent()->ShowEndNotification());
    EXPECT_FALSE(events->GetCurrentWinStreakEvent()->ShowEndNotification());
}

TEST_F(CalendarEventManagerTest, AnotherPlayerFindsNoneOfTheseEvents)
{
    server.SetCalendar({MakeRawEvent("streak", "WinStreak", -100, 1000)});
    player->LogIn("firstAccount");
    ASSERT_TRUE(LogIn());
    // Held across the change of account, to see that the old state expires instead of going on
    // under the second player.
    const auto streak = events->GetCurrentWinStreakEvent();
    ASSERT_NE(streak, nullptr);
    player->LogIn("secondAccount");
    EXPECT_TRUE(streak->IsExpired());
    EXPECT_FALSE(events->IsWinStreakEventActive());
    EXPECT_THAT(events->GetActiveEvents(), IsEmpty());
}

TEST_F(CalendarEventManagerTest, TheTimeLeftIsShownInItsTwoLargestUnits)
{
    // Smaller units are cut off, not rounded: 104,580 seconds are 1 day, 5 hours and 3 minutes,
    // and the minutes are dropped. Only seconds are padded to two digits.
    const std::pair<int, const char*> cases[] = {{104580, "1d 5h"}, {7620, "2h 7m"}, {245, "4m 05s"}, {9, "0m 09s"}, {-1, ""}};
    for (const auto& [seconds, text] : cases) {
        const StarTournamentEventState state(player->runtime, std::make_shared<StarTournamentEvent>("cup", 1, NOW + seconds), *player->progress);
        EXPECT_EQ(state.GetFormattedRemainingTime(), text);
    }
}

TEST_F(CalendarEventManagerTest, AnEntryThatMakesNoSenseLeavesTheOthersAlone)
{
    // A sale without its settings, a number where a list belongs, an unknown type, and an end that
    // fits into 64 bits as seconds but not as milliseconds. Each has to be skipped on its own, so
    // the valid streak comes last.
    server.SetCalendar({MakeRawEvent("sale", "TimedOffer", -100, 1000), MakeRawEvent("race", "SpaceRace", -100, 1000, R"({"levels": 3})"),
        MakeRawEvent("what", "Picnic", -100, 1000), MakeRawEvent("eternal", "WinStreak", -100, 1'000'000'000'000'000'000),
        MakeRawEvent("streak", "WinStreak", -100, 1000)});
    ASSERT_TRUE(LogIn());
    ASSERT_EQ(events->GetActiveEvents().size(), 1U);
    EXPECT_EQ(events->GetActiveEvents()[0]->GetEventId(), "streak");
}

TEST_F(CalendarEventManagerTest, OnlyWhoTakesPartInATournamentIsAskedForAName)
{
    server.SetCalendar({MakeRawEvent("cup", "StarTournament", -100, 1000)});
    ASSERT_TRUE(LogIn());
    StarTournamentMessageHandler handler(player->services);
    const auto message = player->mailbox->GetMessage(Mailbox::ID_STAR_TOURNAMENT);
    for (const bool accepts : {false, true, false}) {
        player->runtime.GetRoutines().Begin(handler.HandleMessage(message));
        const auto* welcome = player->screens.GetFirst<EventWelcomeScreen>();
        ASSERT_NE(welcome, nullptr);
        if (accepts)
            welcome->onAccepted();
        player->screens.CloseFirst();
        // The handler waits for its screen to close, and this frame lets it go on and decide
        // whether to ask for a name.
        player->Step();
        ASSERT_EQ(player->screens.GetOpenCount(), accepts ? 1U : 0U);
        if (accepts) {
            EXPECT_NE(player->screens.GetFirst<ChooseNameScreen>(), nullptr);
            // Closed here, so that the next round begins without any open screen.
            player->screens.CloseFirst();
            player->Step();
        }
    }
}

TEST_F(CalendarEventManagerTest, OnlyPlayersWithANameCollectStarsForATournament)
{
    server.SetCalendar({MakeRawEvent("cup", "StarTournament", -100, 1000)});
    ASSERT_TRUE(LogIn());
    for (const auto& [level, name] : {std::pair(1, ""), std::pair(2, "Brave Fox")}) {
        player->network->GetConnection().GetProfile().nickname = name;
        player->gameManager->PrepareSagaLevel(level);
        player->gameState->stars = Stars{100, 200, 300};
        player->gameManager->HandleLevelCompleted(300);
        // Each level earns three stars. The total after the second is 3 and not 6, so those of the
        // first are not added later.
        EXPECT_EQ(events->GetCurrentStarTournamentEvent()->GetStarsCollected(), level == 1 ? 0 : 3);
    }
}

TEST_F(CalendarEventManagerTest, NicknamesHaveOneWordOfEachList)
{
    NicknameGenerator generator(player->runtime, RemoteAppConfigData::Load(CONTENT_FOLDER + "/balance"));
    generator.Inject(player->services);
    generator.Initialize();
    player->services.Get<Localization>().SetLocale("ja-JP");
    EXPECT_EQ(generator.GenerateName().find(' '), std::string::npos) << "the game's own words are in the player's language";
    player->services.Get<Localization>().SetLocale("en-US");
    player->remoteConfig->SetFromJson(R"({"nicknames": {"nouns": ["Fox"], "adjectives": ["Brave", "Quick"]}})");
    // The adjective comes first. One noun and two adjectives leave just these two names.
    EXPECT_THAT(generator.GenerateName(), AnyOf("Brave Fox", "Quick Fox"));
    player->remoteConfig->SetFromJson(R"({"nicknames": {"nouns": [], "adjectives": ["Lost"]}})");
    // With one list empty the new words are not used at all, not even Lost, and the former ones
    // stay.
    EXPECT_THAT(generator.GenerateName(), AnyOf("Brave Fox", "Quick Fox"));
}

}
