/*
 * Checks the names and parameters of the events that the game reports, either by asking for the
 * parameters directly or by reading what the test's analytics has recorded. Events reach that
 * record while the player is online, so the tests that read it set isOnline before the calls they
 * want to see. Each test has a player of its own in a temporary folder, so steps already told and
 * items already owned do not carry over from one test to the next.
 */
#include "services/analytics/AnalyticsEvents.h"
#include "engine/core/TemporaryFolder.h"
#include "foundation/FPS.h"
#include "foundation/signals/LevelMeta.h"
#include "meta/badges/BadgeState.h"
#include "meta/inventory/ItemOperations.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/playfield/GameGrid.h"
#include "puzzle/playfield/TileObject.h"
#include "services/analytics/PlaytestStatistics.h"
#include "services/levels/GameManager.h"
#include "tests/services/PlayerServices.h"
#include <gmock/gmock.h>

using testing::HasSubstr;

namespace zarn {

namespace {

class AnalyticsEventsTest : public testing::Test {
protected:
    // The test of a level's end takes a level from this service, so the levels have to be loaded
    // by then.
    AnalyticsEventsTest() { player.levels->LoadLocalData(); }

    // Comes before the player, whose constructor needs the path; the folder is also destroyed
    // after it.
    engine::TemporaryFolder folder;
    PlayerServices player{folder.GetPath()};
    AnalyticsEvents* analytics = player.analytics;
};

}

TEST_F(AnalyticsEventsTest, ALevelsEndTellsHowFarItsGoalWas)
{
    // The share is told in whole percent: 2 of 3 is 66.7 and becomes 67, while 1 of 8 is exactly
    // 12.5 and becomes 12.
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
        // The kind of objective is taken from the game's state and decides which goal parameter is
        // filled; the objective added below holds just the numbers.
        player.gameState->levelObjectiveType = c.type;
        // These 20 turns come back as "moves_left".
        LevelWinCondition result(20);
        result.AddObjective(std::make_unique<LevelObjective>(c.target));
        result.GetObjectives().front()->SetCurrent(c.current);
        // The parameters are returned to the caller, so this test needs neither a connection nor
        // the recorded events.
        const AnalyticsEvents::Parameters told = analytics->GetLevelEndParameters(result, player.levels->GetLevel(1, 1), GameGrid(11, 5), "failed");
        EXPECT_EQ(told.at(c.goal), std::to_string(c.current));
        EXPECT_EQ(told.at("objective_cleared"), c.cleared);
        EXPECT_EQ(told.at("moves_left"), "20");
        EXPECT_EQ(told.at("selectable_tirlo_1"), "tirlo_kavu");
        EXPECT_EQ(told.at("event_level_max"), "-1");
    }
}

TEST_F(AnalyticsEventsTest, EveryStepOfATutorialIsToldOnce)
{
    // Told while offline, so it leaves no record, yet it counts as told: the same step is not sent
    // again once the player is online.
    analytics->TutorialStepStart(4, "open_level_1");
    player.orvel.isOnline = true;
    for (const int step : {4, 5, 5, 3, 6})
        analytics->TutorialStepStart(step, "step");
    std::vector<std::string> steps;
    for (const TestAnalytics::Event& event : player.orvel.analytics.events)
        steps.push_back(event.parameters.at("tutorial_step_number"));
    // Of 4, 5, 5, 3 and 6 two remain. 4 was told before, the second 5 is a repetition, and 3 lies
    // below the step already reached.
    EXPECT_EQ(steps, (std::vector<std::string>{"5", "6"}));
    EXPECT_EQ(player.orvel.analytics.events[0].parameters.at("bal_life"), "5");
}

TEST_F(AnalyticsEventsTest, TheFirstThreeLevelsAreStepsOfTheTutorial)
{
    using enum AnalyticsEvents::LevelStep;
    player.orvel.isOnline = true;
    // Levels 0 and 4 lie just outside the tutorial on either side. Of the 15 calls, the nine for
    // levels 1 to 3 leave an event.
    for (const int level : {0, 1, 2, 3, 4})
        for (const auto step : {Open, Goal, End})
            analytics->LevelStepStart(step, level);
    std::string steps;
    for (const TestAnalytics::Event& event : player.orvel.analytics.events)
        steps += event.parameters.at("tutorial_step_number") + " " + event.parameters.at("tutorial_step_name") + "\n";
    // The numbers have gaps, as from 5 to 8, but they rise with every call. They have to, since a
    // step below one already told would be dropped.
    EXPECT_EQ(steps,
        "4 open_level_1\n5 level_1_goal_pop_up\n8 level_1_complete\n"
        "9 open_level_2\n10 level_2_goal_pop_up\n12 level_2_complete\n"
        "13 open_level_3\n14 level_3_goal_pop_up\n17 level_3_complete\n");
}

TEST_F(AnalyticsEventsTest, RewardsAreToldByWhatTheyAre)
{
    player.orvel.isOnline = true;
    // The kind of item chooses the event, currency_gain or item_gain, and the name of the contest
    // chooses the action.
    analytics->ClaimedRewardFromEventEnd({ItemType::HardCurrency, "", 30}, "SpaceRace");
    analytics->ClaimedRewardFromEventEnd({ItemType::PowerUp, "hammer", 2}, "WinStreak");
    // Nobody counts these.
    analytics->ClaimedRewardFromEventEnd({ItemType::Character, "tirlo_dris", 1}, "WinStreak");
    const std::vector<TestAnalytics::Event>& events = player.orvel.analytics.events;
    // Ends the test here if the count is wrong, because the lines below index into the list.
    ASSERT_EQ(events.size(), 2U);
    EXPECT_EQ(events[0].name, "currency_gain");
    EXPECT_EQ(events[0].parameters.at("action"), "reward_eoc_event");
    EXPECT_EQ(events[1].name, "item_gain");
    EXPECT_EQ(events[1].parameters.at("action"), "reward_winstreak_event");
    EXPECT_EQ(events[1].parameters.at("action_sub2"), "hammer");
}

TEST_F(AnalyticsEventsTest, CharactersAndBadgesAreToldAsTheyStand)
{
    player.orvel.isOnline = true;
    // The deposit sends no event of its own: the two events counted below are those of
    // AppStartState and LevelEndProgress.
    player.inventory->Apply<InventoryDepositOperation>("Level", ItemType::CharacterTokens, 4, "tirlo_kavu");
    // The badge must be configured before the signals below, or the bubble would not count towards
    // it. It is open from level 1, which is the level set here.
    player.remoteConfig->SetFromJson(R"({"badgeConfig": {"disposeBadges": [{"type": "SimpleDispose1", "unlockLevel": 1,
        "acceptedDisposeMethods": "Matched", "disposeTargets": ["BubbleColor1"], "badgeLevels": [{"requirement": 2, "xpReward": 10}]}]}})");
    player.gameState->isRealGame = true;
    player.gameState->levelSequenceNumber = 1;
    player.runtime.GetSignals().Get<GameSignals::NewLevelStarted>().Dispatch(LevelMeta());
    // One bubble of the two required gives a progress of 0.5, written as 5E-1, and leaves the
    // badge at tier 0.
    player.runtime.GetSignals().Get<GameSignals::TileObjectDisposed>().Dispatch(TileObjectType::BubbleColor1, DisposeReasons::Matched);
    analytics->AppStartState();
    // The badges earned are handed over by the caller, so RubberBounce appears here although it is
    // not in the configuration above.
    analytics->LevelEndProgress(
        {std::make_shared<BadgeState>(AchievementState{.id = static_cast<int>(AchievementType::RubberBounce), .level = 2}, nullptr)});
    const std::vector<TestAnalytics::Event>& events = player.orvel.analytics.events;
    ASSERT_EQ(events.size(), 2U);
    EXPECT_EQ(events[0].name, "app_start_state");
    EXPECT_THAT(events[0].parameters.at("card_states"), HasSubstr(R"({"card_name":"tirlo_kavu","token_balance":4,)"));
    EXPECT_EQ(events[0].parameters.at("badge_states"), R"([{"name":"SimpleDispose1","tier":0,"progress":5E-1}])");
    EXPECT_EQ(events[1].name, "level_end_progress");
    // At the end of a level the cards form an object keyed by name, whereas at the start of the
    // app they are a list in which each card carries its name.
    EXPECT_THAT(events[1].parameters.at("card_state_level_end"), HasSubstr(R"("tirlo_kavu":{"card_level":1,"token_balance":4})"));
    EXPECT_EQ(events[1].parameters.at("badges_earned"), R"({"RubberBounce":2})");
}

TEST_F(AnalyticsEventsTest, OnlyCurrenciesHaveAName)
{
    // A character's tokens are named after the character, with "_token" added. An item that is no
    // currency throws instead of getting a made-up name.
    EXPECT_EQ(AnalyticsEvents::GetCurrency(ItemType::CharacterTokens, "tirlo_dris"), "tirlo_dris_token");
    EXPECT_THROW(AnalyticsEvents::GetCurrency(ItemType::PowerUp, "hammer"), std::invalid_argument);
}

}
