/*
 * Plays the game against a CloudFolder and checks that coins, purchases and event results are kept
 * correctly. Two tests run an OnlineGame, destroy it and start another on the same folder, so what
 * the second one owns after its login must come from what the first one saved. The last test needs
 * no game: it settles events directly on plain response structs.
 */
#include "tools/cloud/CloudFolder.h"
#include "app/CoreInstaller.h"
#include "engine/Stage.h"
#include "engine/core/TemporaryFolder.h"
#include "engine/core/UserFolder.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ProgressOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "meta/quests/QuestManager.h"
#include "screens/Scenes.h"
#include "services/NetworkManager.h"
#include "services/store/IStore.h"
#include "tests/Folders.h"
#include <gtest/gtest.h>

using namespace engine;

namespace zarn {
namespace {

// The game with the folder that ships for trying out its online half.
class OnlineGame {
public:
    explicit OnlineGame(const std::string& folder)
        : userFolder(folder)
    {
        // The user folder and the CloudFolder are registered before CoreInstaller runs, so they
        // are already there for whatever it installs.
        services.Offer(userFolder);
        services.Add<CloudFolder>(CONTENT_FOLDER + "/cloud", CONTENT_FOLDER, folder);
        CoreInstaller::Install(stage, CONTENT_FOLDER);
        services.Get<Scenes>().GoToStartScreen();
    }

    // Steps no frame if the condition holds already, and gives up after 1200. The condition is
    // asked once more for the result, so one that also assigns something must bear being repeated.
    template <class Condition> bool StepUntil(const Condition& hasHappened)
    {
        for (int i = 0; i < 1200 && !hasHappened(); i++)
            stage.Step(Stage::FRAME);
        return hasHappened();
    }

    // Members are destroyed in reverse order, so the user folder outlives the stage whose services
    // it was offered to. The stage comes before services, which refers into it.
    UserFolder userFolder;
    Stage stage{{.width = 270, .height = 480, .headless = true}, CONTENT_FOLDER};
    Container& services = stage.GetServices();
};

}

TEST(CloudFolder, RunsAStreakACupAndATrailAndKeepsItsBooks)
{
    const LogCapture log;
    const TemporaryFolder folder;
    int coins = 0;
    {
        OnlineGame game(folder.GetPath());
        const auto& events = game.services.Get<CalendarEventManager>();
        ASSERT_TRUE(game.StepUntil([&] { return game.services.Get<Scenes>().IsSceneLoaded(Scenes::MAP); }));
        EXPECT_TRUE(events.IsWinStreakEventActive());
        EXPECT_TRUE(events.CanPlayEndOfContentEvent());
        ASSERT_TRUE(events.GetCurrentStarTournamentEvent());
        EXPECT_TRUE(game.StepUntil([&] { return !game.services.Get<QuestManager>().GetQuests().empty(); }));

        auto& inventory = game.services.Get<ZarnInventory>();
        inventory.Apply<InventoryDepositOperation>("Level", ItemType::SoftCurrency, 7);
        // Read after the deposit, so the later game has to show the 7 coins too.
        coins = inventory.GetSoftCurrency();
        const std::string cup = events.GetCurrentStarTournamentEvent()->GetEventId();
        inventory.Apply<EventScoreOperation>(cup, 40);
        const EventRankingInfo* ranking = nullptr;
        game.services.Get<CalendarEventManager>().UpdateLeaderboard(cup);
        // The condition also stores the leaderboard, which stays null until the ranking has
        // arrived.
        ASSERT_TRUE(game.StepUntil([&] { return (ranking = events.GetCurrentStarTournamentEvent()->GetLeaderboard()) != nullptr; }));
        EXPECT_EQ(ranking->size, 30);
        EXPECT_EQ(ranking->players.at(static_cast<std::size_t>(ranking->myIndex)).score, 40);
    }
    // The first game ended with its block, so the two never use the folder at the same time.
    OnlineGame later(folder.GetPath());
    ASSERT_TRUE(later.StepUntil([&] { return later.services.Get<NetworkManager>().GetConnection().IsLoggedIn(); }));
    EXPECT_EQ(later.services.Get<ZarnInventory>().GetSoftCurrency(), coins);
    EXPECT_FALSE(log.Has(LogLevel::Error, ""));
}

TEST(CloudFolder, KnowsWhatWasBought)
{
    const LogCapture log;
    const TemporaryFolder folder;
    int gems = 0;
    {
        OnlineGame game(folder.GetPath());
        ASSERT_TRUE(game.StepUntil([&] { return game.services.Get<Scenes>().IsSceneLoaded(Scenes::MAP); }));
        auto& inventory = game.services.Get<ZarnInventory>();
        // What the player should own after the purchase: the present count and the 60 gems bought.
        gems = inventory.GetCount(ItemType::HardCurrency) + 60;
        bool isGranted = false;
        game.services.Get<IStore>().Purchase("gems_060", {inventory, [&] { isGranted = true; }}, {});
        ASSERT_TRUE(game.StepUntil([&] { return isGranted; }));
        bool isSent = false;
        game.services.Get<NetworkManager>().GetConnection().ClaimAllBundles({inventory, [&] { isSent = true; }});
        // Waits for the empty history as well as the callback, so that no operation is left in it
        // when this game ends. The gem count after it shows that claiming does not grant the
        // purchase twice.
        ASSERT_TRUE(game.StepUntil([&] { return isSent && inventory.GetOperationHistorySize() == 0; }));
        EXPECT_EQ(inventory.GetCount(ItemType::HardCurrency), gems);
    }
    OnlineGame later(folder.GetPath());
    ASSERT_TRUE(later.StepUntil([&] { return later.services.Get<NetworkManager>().GetConnection().IsLoggedIn(); }));
    EXPECT_EQ(later.services.Get<ZarnInventory>().GetCount(ItemType::HardCurrency), gems);
    EXPECT_FALSE(log.Has(LogLevel::Error, ""));
}

TEST(CloudFolder, RewardsThePlayersPlaceWhenAnEventIsOver)
{
    // The server time is in milliseconds and the end dates are in seconds. 2'000'000 is second
    // 2000, so "over" ended a second ago and "running" has one left.
    PlayerStateResponse player{.serverTime = 2'000'000,
        .profile = PlayerProfileResponse(),
        .inventory = InventoryResponse(),
        .eventProgress = EventProgress{{{.id = "over", .score = 5}, {.id = "running", .score = 1}}}};
    // One list of rewards for each place: 30 for the first, 20 for the second.
    const JsonText rewards{R"({"rewards": [[{"type": "HardCurrency", "amount": 30}], [{"type": "HardCurrency", "amount": 20}]]})"};
    const std::vector<RawCalendarEvent> calendar{{.id = "over", .templateTypeName = "StarTournament", .endDateSec = 1999, .config = rewards},
        {.id = "running", .templateTypeName = "StarTournament", .endDateSec = 2001, .config = rewards}};
    // With 5 points the player stands between the rivals' 9 and 4, which makes second place and 20
    // gems. With 1 point in the running event the player is third.
    EventRankings({{.name = "first", .score = 9}, {.name = "last", .score = 4}}).Settle(calendar, player);
    ASSERT_EQ(player.inventory->itemBundles.size(), 1);
    EXPECT_EQ(player.inventory->itemBundles.front().items.front().amount, 20);
    EXPECT_EQ(ReadEventReward(player.inventory->itemBundles.front())->rank, 2);
    // The settled event has left the progress, and the running one stays with its rank brought up
    // to date.
    ASSERT_EQ(player.eventProgress->events.size(), 1);
    EXPECT_EQ(player.eventProgress->events.front().rank, 3);
}

}
