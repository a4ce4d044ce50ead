/*
 * Logs a player in against a game server in the test process and follows the start until the
 * connection stands. It then repeats a signal of the start and synchronizes, to see that nothing
 * is counted or granted twice.
 */
#include "services/NetworkManager.h"
#include "engine/core/TemporaryFolder.h"
#include "services/ServiceSignals.h"
#include "tests/services/PlayerServices.h"
#include "tools/cloud/GameServer.h"
#include <gtest/gtest.h>

namespace zarn {

TEST(NetworkManager, ALoginLeadsStepByStepToTheGameServer)
{
    GameServer server;
    const engine::TemporaryFolder folder;
    PlayerServices player(folder.GetPath(), server.GetAddress());
    const auto countStarts
        = [&] { return std::ranges::count(player.orvel.analytics.events, std::string("app_start_state"), &TestAnalytics::Event::name); };
    // Somebody who played before there was any experience.
    player.progress->SetCurrentChapter(2);
    // Set before the login, since the experience granted there is worked out from this progress.
    player.progress->SetLastLevel(5);
    player.LogIn("kavu");
    ASSERT_TRUE(player.StepUntil([&] { return player.network->GetConnection().IsLoggedIn() && countStarts() == 1; }));
    // Experience is owed for the levels from the first one that gives any up to the one reached,
    // each at the configured amount.
    const int levels = player.levels->GetSagaLevelNumber(2, 5) - player.services.Get<FeatureUnlockConfig>().GetFirstLevelThatGivesXP();
    const int experience = levels * player.config->GetPlayerProfileConfig().GetData().xpPerSagaLevelWin;
    // Guards the comparison below, which would also hold if nothing were owed and nothing granted.
    EXPECT_GT(experience, 0);
    EXPECT_EQ(player.inventory->GetCount(ItemType::Experience), experience);
    EXPECT_FALSE(player.offers->GetAllOffers().empty());
    EXPECT_GT(player.progress->GetCurrentStarPinataState().currentStarPinataRequirement, 0);

    player.runtime.GetSignals().Get<GameSignals::AllConfigsReady>().Dispatch();
    ASSERT_TRUE(player.Synchronize());
    EXPECT_EQ(countStarts(), 1) << "a step counts once";
    EXPECT_EQ(player.inventory->GetCount(ItemType::Experience), experience);
}

}
