/*
 * Tests how a level is won, lost track of and paid for: turn counting, the goals that open a
 * scroll lock, the objective counter, points and stars. The simpler tests call a condition or a
 * ScrollLockProgress directly. The others play shots in a PlayedLevel drawn as text, where a shot
 * pops or drops tiles and the win condition, reached through the level's logic, turns that into
 * score, events and signals. Expected scores are written as sums, so that each term can be traced
 * to one rule.
 */
#include "foundation/definitions/PowerUp.h"
#include "foundation/signals/ExtraTurnSource.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/goals/ScrollLockProgress.h"
#include "tests/puzzle/EventLog.h"
#include "tests/puzzle/PlayedLevel.h"
#include <gmock/gmock.h>

namespace zarn {
namespace {

using enum TileObjectType;

TEST(LevelWinCondition, CountsTurns)
{
    LevelWinCondition condition(20);
    // More turns are consumed than the 20 at hand. The surplus has to be remembered: 20 + 2 + 3 +
    // 2 = 27 turns in total minus 27 consumed leaves 0, whereas a count that stopped at 20 would
    // leave 7.
    for (int i = 0; i < 27; i++)
        condition.TurnConsumed();
    condition.AddExtraTurns(2);
    condition.OnExtraTurnsBought(3, ExtraTurnSource::GemsWhenOutOfMoves);
    condition.OnExtraTurnsBought(2, ExtraTurnSource::AdWhenOutOfMoves);
    EXPECT_EQ(condition.GetRemainingTurnCount(), 0);
    EXPECT_EQ(condition.GetTotalTurnsLimit(), 27);
    EXPECT_EQ(condition.GetStatistics().moreTurnsWithGemsUsageTimes, 1);
    EXPECT_EQ(condition.GetStatistics().moreTurnsFromAdUsageTimes, 1);

    condition.OnPowerUpConsumed(PowerUp::Hammer);
    condition.OnPowerUpConsumed(PowerUp::Hammer);
    EXPECT_EQ(condition.GetPowerUpUseCount(PowerUp::Hammer), 2);
    EXPECT_EQ(condition.GetPowerUpUseCount(PowerUp::Rainbow), 0);
}

TEST(ScrollLockProgress, CountsItsOwnGoalsWhereverTheyGo)
{
    GridPicture level("! .\n"
                      " = \n"
                      "! r\n"
                      " ! \n"
                      "! .\n"
                      " . \n");
    ScrollLockProgress progress(LockObjectiveType::CollectKeys, 3);
    progress.SetRows(2, 4);
    // The end row is exclusive. Rows 2 and 3 hold one key each, which makes the target 2, and the
    // key in row 4 stays unmarked.
    progress.FindTargets(level.grid, 3);
    EXPECT_EQ(progress.GetCollectingTarget(), 2);
    EXPECT_EQ(level.At(0, 3).GetLockId(), 3);
    EXPECT_FALSE(level.At(0, 4).IsLockGoal());

    // The reference is taken before the swap, because it has to follow the tile itself and not the
    // cell at 0,3.
    TileObject& strayed = level.At(0, 3);
    level.grid.SwapTileObjects({0, 3}, {1, 0});
    // Of these four, just the key at 0,2 carries this lock's mark. The keys in rows 0 and 4 lie
    // outside its rows and 1,2 is a plain bubble, so progress stands at 1 of 2 until the strayed
    // key is collected from row 0.
    for (TileObject* t : {&level.At(0, 0), &level.At(0, 2), &level.At(0, 4), &level.At(1, 2)})
        progress.TryCollect(*t);
    EXPECT_FALSE(progress.IsCleared());
    progress.TryCollect(strayed);
    EXPECT_TRUE(progress.IsCleared());
    EXPECT_EQ(progress.ToString(), "LOCK: CollectKeys CheckObjectivesStartY 2 CheckObjectivesEndY 4 current 2 target 2");
}

TEST(ScrollLockProgress, KnowsWhatOpensItsLock)
{
    // The second number is the column of the one tile in the picture that belongs to the
    // objective. A target of 1 shows that its three neighbors are not counted.
    for (const auto& [objective, x] :
        {std::pair{LockObjectiveType::DefeatEnemies, 0}, {LockObjectiveType::CollectKeys, 1}, {LockObjectiveType::CollectCollectibles, 2}}) {
        GridPicture level("m ! * r\n");
        ScrollLockProgress progress(objective, 0);
        progress.SetRows(0, 1);
        progress.FindTargets(level.grid, 0);
        EXPECT_EQ(progress.GetCollectingTarget(), 1);
        EXPECT_TRUE(level.At(x, 0).IsLockGoal());
    }
}

TEST(LevelObjective, CountsWhatTheLevelIsAbout)
{
    struct Case {
        LevelObjectiveType objective;
        int target;
        int current;
        const char* counter;
        // How many fly to the counter.
        int shown;
    };
    // The g at 1,0 is left alone below, so PopAllBubbles ends at 1 of 2 while the goals with a
    // single tile end at 1 of 1. ScoreLimit takes its target from oneStarScore and shows that
    // target alone, without the current value.
    const Case cases[] = {
        {LevelObjectiveType::PopAllBubbles, 2, 1, "{0}/{1}", 1},
        {LevelObjectiveType::CollectAllCollectibles, 1, 1, "{0}/{1}", 1},
        {LevelObjectiveType::RescueGroblets, 1, 1, "{0}/{1}", 0},
        {LevelObjectiveType::DefeatEnemies, 1, 1, "{0}/{1}", 0},
        {LevelObjectiveType::ScoreLimit, 1000, 500, "{1}", 0},
    };
    for (const Case& c : cases) {
        PlayedLevel level("r g * ! m k\n"
                          " . . . . . \n",
            {.levelObjectiveType = c.objective, .stars = {.oneStarScore = 1000}}, {{'k', {.type = TolkMatchExplodingBubble1}}});
        int shown = 0;
        const engine::Connection counter = level.signals.Get<GameSignals::SimpleGoalTileDisposed>().Listen([&shown] { shown++; });
        for (const int x : {0, 2, 3, 4})
            level.At(x, 0).Dispose(*level.logic, DisposeReasons::Popped);
        // A Grob's bubbles are no goals, whether they were drawn or thrown in.
        level.At(5, 0).Dispose(*level.logic, DisposeReasons::Popped);
        // This bubble is created after the level was set up, so a target counted at the start
        // could not have included it. If it were counted when popped, PopAllBubbles would go
        // beyond 1.
        level.logic->CreateTileObjectAt(TolkMatchExplodingBubble1, {0, 1}).Dispose(*level.logic, DisposeReasons::Popped);

        const LevelObjective& objective = *level.logic->GetWinCondition().GetObjectives().front();
        SCOPED_TRACE(engine::GetEnumeratorName(c.objective));
        EXPECT_EQ(objective.GetTarget(), c.target);
        EXPECT_EQ(objective.GetCurrent(), c.current);
        EXPECT_EQ(objective.GetGoalTextFormatString(), c.counter);
        EXPECT_EQ(shown, c.shown);
    }
}

TEST(ZarnLevelWinCondition, ScoresTurns)
{
    const PathPoint bounce{.pathEvent = PathEvent::Bounce};
    const PathPoint sideBounce{.pathEvent = PathEvent::SideBounce};
    const PathPoint portal{.pathEvent = PathEvent::EnterPortal};

    struct Case {
        const char* what;
        const char* picture;
        std::vector<PathPoint> onTheWay;
        std::vector<BonusThreshold> matchBonuses;
        std::vector<BonusThreshold> dropBonuses;
        int score;
    };
    // The g in the corner is not hit, so the level stays unfinished and no points for unused turns
    // get into the sums. A popped bubble gives 50, and one match besides the shot bubble is enough
    // to pop. With five popped, both {5, 300} and {3, 100} are reached, and the later entry in the
    // list decides. With two popped, {3, 100} is not reached. The blocker covers two cells but
    // pays 3 * 50 for its health once, not per cell.
    const Case cases[] = {
        {"five popped",
            "r r r r g\n"
            " . . . . \n",
            {}, {{3, 100}, {5, 300}}, {}, 5 * 50 + 300},
        {"a bubble that drops",
            "r . . . g\n"
            " . . . . \n"
            ". . b . .\n",
            {}, {}, {}, 2 * 50 + 40},
        {"the last entry that is reached counts",
            "r r r r g\n"
            " . . . . \n",
            {}, {{5, 300}, {3, 100}}, {}, 5 * 50 + 100},
        {"bounces and portals, but not the sides of the screen",
            "r . . . g\n"
            " . . . . \n",
            {bounce, sideBounce, bounce, portal}, {{3, 100}}, {}, 2 * 50 + 2 * 60 + 70},
        {"a large blocker drops once, for its health",
            "r . . . g\n"
            " . . . . \n"
            ". . W W .\n",
            {}, {}, {{1, 70}}, 2 * 50 + 3 * 50 + 70},
    };
    for (const Case& c : cases) {
        GameData data{.engineConfig = MakeEngineConfig()};
        data.scoringConfig.scorePerDroppedBubble = 40;
        data.scoringConfig.scorePerBounce = 60;
        data.scoringConfig.scorePerPortalActivation = 70;
        data.scoringConfig.matchBonuses = c.matchBonuses;
        data.scoringConfig.dropBonuses = c.dropBonuses;
        PlayedLevel level(c.picture, {.turns = 9}, {}, data);
        level.Shoot(BubbleColor1, {0, 1}, c.onTheWay);
        EXPECT_EQ(level.logic->GetWinCondition().GetScore(), c.score) << c.what;
    }
}

TEST(ZarnLevelWinCondition, CountsEachTurnAfresh)
{
    GameData data{.engineConfig = MakeEngineConfig()};
    data.scoringConfig.matchBonuses = {{3, 300}};
    data.scoringConfig.dropBonuses = {{1, 70}};
    PlayedLevel level("r r . . g g\n"
                      " . . . . . \n"
                      ". . b . . .\n",
        {.turns = 9}, {}, data);
    const LevelWinCondition& condition = level.logic->GetWinCondition();
    // The references are taken now because the shot empties these cells, and the points are read
    // from the popped tiles afterwards.
    const TileObject& first = level.At(0, 0);
    const TileObject& second = level.At(1, 0);
    level.Shoot(BubbleColor1, {0, 1});
    EXPECT_EQ(condition.GetScore(), 3 * 50 + 300 + 50 + 70);
    // The points rise from where they were made.
    EXPECT_EQ(first.GetScore() + second.GetScore(), 50 + 50 + 300);
    // Nothing matches this bubble. It adds 50 and neither bonus, which shows that the three
    // matches and the one drop of the turn before are forgotten.
    level.Shoot(BubbleColor5, {0, 1});
    EXPECT_EQ(condition.GetScore(), 3 * 50 + 300 + 50 + 70 + 50);
    const TileObject& third = level.At(4, 0);
    const TileObject& fourth = level.At(5, 0);
    level.Shoot(BubbleColor3, {4, 1});
    EXPECT_EQ(third.GetScore() + fourth.GetScore(), 50 + 50 + 300);
}

TEST(ZarnLevelWinCondition, CelebratesAndPaysForTheTurnsLeft)
{
    GameData data{.engineConfig = MakeEngineConfig()};
    // The list runs from high to low. The first shot pops three bubbles for 150 points, which
    // reaches both 150 and 100, and the combo reported is 150.
    data.scoringConfig.combos = {{.scoreThreshold = 400}, {.scoreThreshold = 150}, {.scoreThreshold = 100}};
    data.scoringConfig.closeToLevelEndMessageThresholds = {{.objectiveType = LevelObjectiveType::PopAllBubbles, .threshold = 2}};
    PlayedLevel level("r r b b . g\n"
                      " . . . . . \n",
        {.turns = 6}, {}, data);
    EventLog log;
    level.logic->GetEvents().AddHandler(log);
    int closeToEnd = 0;
    const engine::Connection message = level.signals.Get<GameSignals::CloseToLevelEndReached>().Listen([&closeToEnd] { closeToEnd++; });

    level.Shoot(BubbleColor1, {0, 1});
    // Two b and one g remain, which is still above the threshold of 2. The next shot leaves one
    // bubble and raises the signal.
    EXPECT_EQ(closeToEnd, 0);
    EXPECT_THAT(log.GetText(), testing::HasSubstr("ComboAchieved 150\nTurnEnded"));
    level.Shoot(BubbleColor4, {3, 1});
    EXPECT_EQ(closeToEnd, 1);
    log.Clear();
    // A shot without a match scores 50, below the lowest combo of 100. It also uses up the third
    // of six turns.
    level.Shoot(BubbleColor5, {0, 1});
    EXPECT_THAT(log.GetText(), testing::Not(testing::HasSubstr("ComboAchieved")));

    const int score = level.logic->GetWinCondition().GetScore();
    level.Shoot(BubbleColor3, {4, 1});
    EXPECT_TRUE(level.logic->IsGameCompleted());
    // Two bubbles pop for 50 each. This was the fourth of six turns, so two are left over and pay
    // 500 each.
    EXPECT_EQ(level.logic->GetWinCondition().GetScore(), score + 2 * 50 + 2 * 500);
    EXPECT_TRUE(level.logic->GetWinCondition().IsFinalScoreCalculated());
    // The signal is raised once per level, although the last shot also ends below the threshold.
    EXPECT_EQ(closeToEnd, 1);
}

TEST(Stars, AreEarnedByReachingTheirScore)
{
    constexpr Stars STARS{.oneStarScore = 100, .twoStarsScore = 200, .threeStarsScore = 300};
    for (const auto& [score, stars] : {std::pair{99, 0}, {100, 1}, {199, 1}, {200, 2}, {300, 3}})
        EXPECT_EQ(STARS.GetStarRating(score), stars);
    // Thresholds that were not set give no stars, however high the score.
    EXPECT_EQ(Stars().GetStarRating(1000), 0);
    constexpr Stars OUT_OF_ORDER{.oneStarScore = 300, .twoStarsScore = 200, .threeStarsScore = 100};
    // The highest star whose threshold is reached counts. At 100 points just the third threshold
    // is met, and the rating is 3, not 1.
    EXPECT_EQ(OUT_OF_ORDER.GetStarRating(100), 3);
}

}
}
