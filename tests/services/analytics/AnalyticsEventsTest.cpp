#include "services/analytics/AnalyticsEvents.h"
#include "foundation/FPS.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/grid/GameGrid.h"
#include "services/analytics/PlaytestStatistics.h"
#include "tests/services/PlayerServices.h"
#include <gtest/gtest.h>

namespace zarn {

namespace {

class AnalyticsEventsTest : public testing::Test {
protected:
    AnalyticsEventsTest()
    {
        player.services.Add<FPS>(player.runtime.GetClock());
        player.services.Add<PlaytestStatistics>(player.runtime);
        analytics = &player.services.Add<AnalyticsEvents>(player.runtime);
        player.services.Connect();
        player.services.Initialise();
        player.levels->LoadLocalData();
    }

    PlayerFolder folder;
    PlayerServices player{folder.path};
    AnalyticsEvents* analytics = nullptr;
};

}

TEST_F(AnalyticsEventsTest, ALevelsEndTellsHowFarItsGoalWas)
{
    struct Case {
        LevelObjectiveType type;
        int current;
        int target;
        const char* goal;
        const char* cleared;
    };
    // Halves go to the even number.
    for (const Case& c : {Case{LevelObjectiveType::RescueTirlets, 2, 3, "goal_rescue_done", "67"},
             Case{LevelObjectiveType::CollectAllCollectibles, 1, 8, "goal_collect_done", "12"}}) {
        player.gameState->levelObjectiveType = c.type;
        LevelWinCondition result(20);
        result.AddObjective(std::make_unique<LevelObjective>(c.target));
        result.GetObjectives().front()->SetCurrent(c.current);
        const AnalyticsEvents::Parameters told = analytics->GetLevelEndParameters(result, player.levels->GetLevel(1, 1), GameGrid(11, 5), "failed");
        EXPECT_EQ(told.at(c.goal), std::to_string(c.current));
        EXPECT_EQ(told.at("objective_cleared"), c.cleared);
        EXPECT_EQ(told.at("moves_left"), "20");
        EXPECT_EQ(told.at("selectable_tirlo_1"), "tirlo_kavu");
        EXPECT_EQ(told.at("event_level_max"), "-1");
    }
}

TEST_F(AnalyticsEventsTest, OnlyCurrenciesHaveAName)
{
    EXPECT_EQ(AnalyticsEvents::GetCurrency(ItemType::CharacterTokens, "tirlo_dris"), "tirlo_dris_token");
    EXPECT_THROW(AnalyticsEvents::GetCurrency(ItemType::PowerUp, "hammer"), std::invalid_argument);
}

}
