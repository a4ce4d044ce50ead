#include "engine/core/Log.h"
#include "tests/puzzle/EventLog.h"
#include "tests/puzzle/PlayedLevel.h"
#include <gmock/gmock.h>

namespace zarn {
namespace {

using enum TileObjectType;

TEST(ZarnGameLogic, OpensALockWhenItsGoalIsMet)
{
    PlayedLevel level("r r r\n"
                      " = . \n"
                      "! . w\n"
                      " . . \n",
        {.turns = 9, .levelObjectiveType = LevelObjectiveType::OpenAllLocks, .scrollLocks = {LockObjectiveType::CollectKeys}});
    EventLog log;
    level.logic->GetEvents().AddHandler(log);
    EXPECT_EQ(level.logic->GetCurrentScrollLockBorderLineY(), 2);
    level.Shoot(BubbleColor5, {0, 3});
    EXPECT_EQ(log.GetText(),
        "Created BubbleColor5 0,3\n"
        "TurnStarted\n"
        "BubbleLaunched BubbleColor5 0,3 BubbleShotBasic\n"
        "Disposed BubbleColor5 0,3 Matched\n"
        "Disposed Goal 0,2 Damaged\n"
        "Disposed ScrollLock 0,1 Cleared\n"
        "Disposed Wood 2,2 Disconnected\n"
        "Disposed BubbleColor1 0,0 LevelFinished\n"
        "Disposed BubbleColor1 1,0 LevelFinished\n"
        "Disposed BubbleColor1 2,0 LevelFinished\n"
        "TurnEnded\n"
        "GameCompleted\n");
    EXPECT_EQ(level.logic->GetCurrentScrollLockBorderLineY(), 0);
}

TEST(ZarnGameLogic, OpensLocksWithoutAGoalAtOnce)
{
    const engine::LogCapture errors;
    PlayedLevel level("r r r\n"
                      " = . \n"
                      "r b g\n"
                      " . . \n"
                      "= . .\n"
                      " b b \n"
                      ". . .\n",
        {.turns = 9});
    EXPECT_TRUE(errors.Has(engine::LogLevel::Error, "Scroll locks found on PopAllBubbles level. Please use OpenAllLocks objective type."));
    level.Shoot(BubbleColor5, {0, 6});
    EXPECT_EQ(level.Draw(),
        "r r r\n"
        " . . \n"
        "r b g\n"
        " . . \n"
        ". . .\n"
        " . b \n"
        ". . .\n"
        " . . \n");
}

TEST(ZarnGameLogic, MakesGoalsOfTheHighestSpawners)
{
    GameData data{.engineConfig = MakeEngineConfig()};
    data.bonusConfig.GoalSpawnHeights = {2, 4};
    const PlayedLevel level("$ . .\n"
                            " . $ \n"
                            "$ . .\n"
                            " $ r \n",
        {.turns = 9}, {{'$', {.type = BonusSpawner}}}, data);
    // From the last one up: too low, the first goal, too low again, the second goal.
    EXPECT_EQ(level.Draw(),
        "! . .\n"
        " . * \n"
        "! . .\n"
        " * r \n"
        ". . .\n");
}

}
}
