/*
 * Plays small levels drawn as text and checks what the game logic makes of them. Most tests build
 * a PlayedLevel from a picture and its rules, make shots or hammer hits that run to their end,
 * then compare the new picture, the event log, the view's text or the win condition. In the
 * pictures row 0 is the top, odd rows are shifted by half a cell, '=' is a scroll lock, '!' a goal
 * and '*' a collectible; cells are given as x, y. A board keeps its state between the shots of a
 * test, so their order matters.
 */
#include "engine/core/Log.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/boosters/IChargingBooster.h"
#include "puzzle/tiles/IExplodingTileObject.h"
#include "tests/puzzle/EventLog.h"
#include "tests/puzzle/PlayedLevel.h"
#include <gmock/gmock.h>

namespace zarn {
namespace {

using enum TileObjectType;

TEST(ZarnGameLogic, ShootsWhereThePlayerAims)
{
    // One board serves all four shots, so the rows expected for a shot are also the starting
    // position of the next one. Moving or dropping a case changes what the later ones find.
    PlayedLevel level("y r b g g r r\n"
                      " w b . . g r \n"
                      ". b . . . . .\n"
                      " . . . . * . \n"
                      ". . . . . . .\n"
                      " . . . . . . \n"
                      ". . . . . . .\n",
        {.turns = 9});
    ChargingBoosterConfig booster;
    booster.DamagePerShot = 2;
    booster.PenetrationDistance = 2;
    booster.ExplosionStyle = booster.ExplosionStyleSecondary = ExplosionStyle::radius_1_0;
    // The characters have to be set before the first booster shot, since BoosterShot7 and
    // BoosterShot5 below depend on this configuration for their damage, reach and explosions.
    level.logic->SetCharacters({.left = {CharacterType::TirloKavu, booster}, .right = {}, .tolk = {}});
    struct Shot {
        const char* what;
        TileObjectType bubble;
        IntVec2 target;
        // Nothing is left below.
        const char* topRows;
    };
    const Shot shots[] = {
        {"straight up", BubbleColor3, {3, 0},
            "y r b . . r r\n"
            " w b . . . r \n"
            ". b . . . . .\n"
            " . . . . * . \n"},
        {"through a collectible", BubbleColor1, {5, 1},
            "y r b . . . .\n"
            " w b . . . . \n"
            ". b . . . . .\n"
            " . . . . . . \n"},
        {"through one bubble into the next", BoosterShot7, {0, 1},
            "y r b . . . .\n"
            " w . . . . . \n"
            ". . . . . . .\n"
            " . . . . . . \n"},
        {"three at once", BoosterShot5, {1, 0},
            "y . . . . . .\n"
            " . . . . . . \n"
            ". . . . . . .\n"
            " . . . . . . \n"},
    };
    for (const Shot& shot : shots) {
        level.ShootAt(shot.bubble, shot.target);
        // Just the top four rows are compared, so the number of empty rows drawn below them does
        // not matter. The name of the case is printed on failure, as the loop alone would not tell
        // which shot went wrong.
        EXPECT_THAT(level.Draw(), testing::StartsWith(shot.topRows)) << shot.what;
    }
    EXPECT_EQ(level.logic->GetWinCondition().GetTurnsUsed(), 4);
}

TEST(ZarnGameLogic, AsksForTheLevelsOwnGoal)
{
    // The same row of tiles is used for all objectives, so the target shows what each objective
    // counts. PopAllBubbles finds 2, the r and the b, and leaves out the other five tiles;
    // DefeatEnemies finds the m and the x.
    struct Case {
        LevelObjectiveType objective;
        int target;
        // Hit with the hammer, one after another; the last one wins.
        std::vector<IntVec2> hits;
    };
    const Case cases[] = {
        {LevelObjectiveType::PopAllBubbles, 2, {{0, 0}, {1, 0}}},
        {LevelObjectiveType::CollectAllCollectibles, 1, {{2, 0}}},
        {LevelObjectiveType::DefeatEnemies, 2, {{3, 0}, {4, 0}}},
        {LevelObjectiveType::RescueTirlets, 1, {{5, 0}}},
        {LevelObjectiveType::RescueGroblets, 1, {{5, 0}}},
        {LevelObjectiveType::ScoreLimit, 50, {{0, 0}}},
    };
    for (const Case& c : cases) {
        GameData data{.engineConfig = MakeEngineConfig()};
        // With a health of 1 the enemy is gone after one hit, which the list of hits relies on: it
        // names each cell once.
        data.engineConfig.MovingEnemyHealth = 1;
        Level rules{.turns = 9, .levelObjectiveType = c.objective};
        // The score objective takes its target from the first star, so this 50 is the 50 in the
        // ScoreLimit case. The other objectives do not use it for their target.
        rules.stars.oneStarScore = 50;
        PlayedLevel level("r b * m x ! s\n", rules, {}, data);
        const LevelWinCondition& condition = level.logic->GetWinCondition();
        ASSERT_EQ(condition.GetObjectives().size(), 1U);
        EXPECT_EQ(condition.GetObjectives()[0]->GetTarget(), c.target);
        // A score level has no goals to count, so it asks for 0 here although its target is 50.
        // For the others the two numbers agree.
        EXPECT_EQ(level.logic->GetMinGoalsRequiredToPass(), c.objective == LevelObjectiveType::ScoreLimit ? 0 : c.target);
        for (const IntVec2 cell : c.hits) {
            // Checked before every hit, so a level that is won one hit too early fails here. With
            // two hits, the game must still be running after the first.
            EXPECT_FALSE(level.logic->IsGameCompleted());
            EXPECT_TRUE(level.HitWithHammer(cell));
        }
        EXPECT_TRUE(level.logic->IsGameCompleted()) << static_cast<int>(c.objective);
    }
}

TEST(ZarnGameLogic, OpensALockWhenItsGoalIsMet)
{
    PlayedLevel level("r r r\n"
                      " = . \n"
                      "! . w\n"
                      " . . \n",
        {.turns = 9, .levelObjectiveType = LevelObjectiveType::OpenAllLocks, .scrollLocks = {LockObjectiveType::CollectKeys}});
    EventLog log;
    level.logic->GetEvents().AddHandler(log);
    // The border is the row right below the lowest closed lock. The lock is in row 1, which gives
    // 2; once it is open nothing is closed any more and the border becomes 0.
    EXPECT_EQ(level.logic->GetCurrentScrollLockBorderLineY(), 2);
    level.Shoot(BubbleColor5, {0, 3});
    // The whole log is compared, so the order counts: the goal beside the shot goes first, then
    // the lock it belonged to, then the wood that the lock had held. The reds in the top row are
    // cleared after that, because the level is won, and the turn ends before the game is reported
    // as completed.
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

TEST(ZarnGameLogic, OpensLocksFromTheLowestUp)
{
    GameData data{.engineConfig = MakeEngineConfig()};
    // Both thresholds are set to see which one is used. Opening the lower lock leaves 1 lock,
    // which is within the threshold of 2, and yet no message is expected; it comes when 1
    // collectible is left for the upper lock.
    data.scoringConfig.closeToLevelEndMessageThresholds = {{.objectiveType = LevelObjectiveType::OpenAllLocks, .threshold = 2},
        {.objectiveType = LevelObjectiveType::CollectAllCollectibles, .threshold = 1}};
    // The objectives are listed from the top lock down: the lock in row 1 wants the two
    // collectibles, the one in row 3 wants the key below it.
    PlayedLevel level("r r r r\n"
                      " = . . \n"
                      "b * . *\n"
                      " = . . \n"
                      "g ! . y\n"
                      " . . . \n",
        {.turns = 9,
            .levelObjectiveType = LevelObjectiveType::OpenAllLocks,
            .scrollLocks = {LockObjectiveType::CollectCollectibles, LockObjectiveType::CollectKeys}},
        {}, data);
    int closeToEnd = 0;
    const engine::Connection message = level.signals.Get<GameSignals::CloseToLevelEndReached>().Listen([&closeToEnd] { closeToEnd++; });
    const LevelObjective& objective = *level.logic->GetWinCondition().GetObjectives().front();
    const int linesCleared = level.logic->GetLinesCleared();

    // This shot leaves the key alone, so both locks stay closed. The bubbles are then drawn twenty
    // times, so that a wrong colour is unlikely to slip through by luck: red and blue are on the
    // board but behind a lock, and green is the one colour left below.
    level.Shoot(BubbleColor5, {2, 5});
    EXPECT_EQ(level.Draw(),
        "r r r r\n"
        " = . . \n"
        "b * . *\n"
        " = . . \n"
        "g ! . .\n"
        " . . . \n"
        ". . . .\n");
    // Only what can be reached is fed.
    for (int i = 0; i < 20; i++)
        EXPECT_EQ(level.logic->GetBubbleFeeder().GetNextBubble(level.logic->GetGrid().GetCountsOfColoredBubbles(), Empty, Empty), BubbleColor3);

    // The key goes, and the lower lock with it. The green bubble falls, while the row below the
    // upper lock stays. That row hangs from the lock along its whole width: the collectible at 3,2
    // has no neighbour left and still does not fall.
    level.Shoot(BubbleColor5, {1, 5});
    EXPECT_EQ(level.Draw(),
        "r r r r\n"
        " = . . \n"
        "b * . *\n"
        " . . . \n"
        ". . . .\n"
        " . . . \n"
        ". . . .\n");
    EXPECT_EQ(objective.GetCurrent(), 1);
    // The border moves from row 4 up to row 2, which makes two more cleared lines.
    EXPECT_EQ(level.logic->GetLinesCleared(), linesCleared + 2);
    EXPECT_EQ(closeToEnd, 0);

    // Takes the first of the two collectibles, which leaves 1 and so meets the threshold. The next
    // shot takes the second, opens the last lock and wins the level.
    level.Shoot(BubbleColor5, {1, 3});
    EXPECT_EQ(closeToEnd, 1);
    level.Shoot(BubbleColor5, {2, 3});
    EXPECT_TRUE(level.logic->IsGameCompleted());
}

TEST(ZarnGameLogic, TellsTheScreenWhatToShow)
{
    PlayedLevel level("r b w\n"
                      " = . \n"
                      "! . *\n"
                      " . . \n",
        {.turns = 9, .levelObjectiveType = LevelObjectiveType::OpenAllLocks, .scrollLocks = {LockObjectiveType::CollectKeys}});
    level.HitWithHammer({2, 0});
    // Taking the text also empties it, so each check sees just what the view was told since the
    // one before.
    EXPECT_EQ(level.view.TakeText(), "hammer 2,0\n");
    level.Shoot(BubbleColor5, {1, 4});
    EXPECT_EQ(level.view.TakeText(), "portals\n");
    // Opening the last lock drops the collectible at 2,2, and the view hears of it before it is
    // told to show all lines. The portals come at the end, as after the plain shot above.
    level.Shoot(BubbleColor5, {0, 3});
    EXPECT_EQ(level.view.TakeText(), "collectible 2,2\nall lines\nportals\n");
}

TEST(ZarnGameLogic, ShootsThreeBubblesAtOnce)
{
    PlayedLevel level("y r b g y\n"
                      " . . . . \n"
                      ". . . . .\n"
                      " . . . . \n",
        {.turns = 9});
    level.logic->SetCharacters({.left = {CharacterType::TirloKavu, {.ExplosionStyle = ExplosionStyle::oneTile}}, .right = {}, .tolk = {}});
    EventLog log;
    level.logic->GetEvents().AddHandler(log);
    level.ShootAt(BoosterShot5, {2, 0});
    // Row 1 is shifted by half a cell, so its cells 1 and 2 are the two that touch the target at
    // 2,0 from below. The main bubble takes 2,1 and the secondary ones 2,1 and 1,1.
    EXPECT_THAT(log.GetText(),
        testing::HasSubstr("BubbleLaunched BoosterShot5 2,1 BubbleShotTriskaMain\n"
                           "BubbleLaunched BoosterShot5_secondary 2,1 BubbleShotBoosterSecondary\n"
                           "BubbleLaunched BoosterShot5_secondary 1,1 BubbleShotBoosterSecondary\n"));
    // Only the one in the middle scores, and its bounces do not.
    EXPECT_EQ(level.logic->GetWinCondition().GetScore(), 50);
    // The path is given by hand to have a bounce in it. The score grows by the same 50 as before,
    // so the bounce has added nothing.
    level.Shoot(BoosterShot5, {2, 2}, {{.pathEvent = PathEvent::Bounce}});
    EXPECT_EQ(level.logic->GetWinCondition().GetScore(), 2 * 50);
}

TEST(ZarnGameLogic, GivesTheTolksBubblesTheirStrength)
{
    // This test builds the logic itself, without a PlayedLevel. What the logic works with is
    // declared before it and is therefore destroyed after it; keep that order.
    const GameData data;
    GameRandom random{1};
    HeadlessGridView view;
    engine::SignalHub signals;
    ZarnGameLogic logic({.height = 6}, data, {.left = {}, .right = {}, .tolk = {.explosionPattern = ExplosionStyle::radius_2_0}},
        {.random = random, .gridView = view, .signals = signals});
    TileObject& bubble = logic.CreateTileObjectAt(TolkMatchExplodingBubble1, {3, 3});
    // A cell has 6 neighbours and 12 more cells around those, which makes 18, so the bubble itself
    // is not in the list. From row 3 the pattern reaches rows 1 to 5, and a height of 6 has room
    // for all of them.
    EXPECT_EQ(bubble.AsExploding()->GetAffectedTiles(logic).size(), 18U);
}

TEST(ZarnGameLogic, GivesEachGoalToTheNearestLockAboveIt)
{
    // Locks are numbered from the top, starting at 0. A goal belongs to the nearest lock in a row
    // above its own; one in the same row does not count. So the goal at 0,2 goes to lock 0
    // although lock 1 is in row 2, and the goal at 0,0 has no lock at all.
    PlayedLevel level("! = .\n"
                      " . ! \n"
                      "! . =\n"
                      " ! . \n"
                      ". . .\n",
        {.levelObjectiveType = LevelObjectiveType::OpenAllLocks, .scrollLocks = {LockObjectiveType::CollectKeys, LockObjectiveType::CollectKeys}});
    EXPECT_FALSE(level.At(0, 0).IsLockGoal());
    EXPECT_EQ(level.At(1, 1).GetLockId(), 0);
    EXPECT_EQ(level.At(0, 2).GetLockId(), 0);
    EXPECT_EQ(level.At(0, 3).GetLockId(), 1);
}

TEST(ZarnGameLogic, OpensALockWithTheOneBelowItWhenItsGoalsAreGone)
{
    PlayedLevel level("r r r r\n"
                      " = . . \n"
                      "b ! . .\n"
                      " = . . \n"
                      "g ! . y\n"
                      " . . . \n",
        {.turns = 9,
            .levelObjectiveType = LevelObjectiveType::OpenAllLocks,
            .scrollLocks = {LockObjectiveType::CollectKeys, LockObjectiveType::CollectKeys}});
    // As an explosion below the lock may do.
    level.At(1, 2).Dispose(*level.logic, DisposeReasons::Damaged);
    level.Shoot(BubbleColor5, {2, 5});
    // The upper lock has lost its key, but it waits behind the lower one: the border is still row
    // 4, right below the lock in row 3.
    EXPECT_EQ(level.logic->GetCurrentScrollLockBorderLineY(), 4);
    // Takes the key of the lower lock. Both locks must open in this one turn for the game to be
    // completed.
    level.Shoot(BubbleColor5, {1, 5});
    EXPECT_TRUE(level.logic->IsGameCompleted());
}

TEST(ZarnGameLogic, LetsFallWhatAnOpenLockNoLongerHides)
{
    PlayedLevel level("r . . .\n"
                      " = . . \n"
                      "! . b .\n"
                      " . . b \n"
                      "= . . .\n"
                      " ! . . \n"
                      ". . . .\n",
        {.turns = 9,
            .levelObjectiveType = LevelObjectiveType::OpenAllLocks,
            .scrollLocks = {LockObjectiveType::CollectKeys, LockObjectiveType::CollectKeys}});
    // Takes away what the bubble at 2,3 was hanging from, while the lock in row 4 is still closed.
    // When the shot below opens that lock, the bubble has to fall; the key at 0,2 stays, as it is
    // right below the upper lock.
    level.At(2, 2).Dispose(*level.logic, DisposeReasons::Damaged);
    level.Shoot(BubbleColor5, {0, 6});
    EXPECT_EQ(level.Draw(),
        "r . . .\n"
        " = . . \n"
        "! . . .\n"
        " . . . \n"
        ". . . .\n"
        " . . . \n"
        ". . . .\n"
        " . . . \n");
}

TEST(ZarnGameLogic, DropsPortalsBelowALockWhenTheyWouldHangAmongTheCharacters)
{
    // Builds a level 14 rows high with an unbroken column of reds down its right side and two
    // portals on the left, at 0,9 and 0,13. The column reaches the last row and keeps the level
    // long until it is popped.
    std::string picture = "= r r\n"
                          " ! r \n";
    for (int y = 2; y < 14; y++)
        picture += y == 9 || y == 13 ? " q r \n" : y % 2 == 1 ? " . r \n" : ". . r\n";
    PlayedLevel level(picture, {.turns = 9, .levelObjectiveType = LevelObjectiveType::OpenAllLocks, .scrollLocks = {LockObjectiveType::CollectKeys}},
        {{'q', {.type = PortalColor1}}});
    // The references are taken before the shots and read after them, so the test relies on a
    // disposed tile object staying alive until then.
    TileObject& high = level.At(0, 9);
    TileObject& low = level.At(0, 13);
    // Blue does not match the column, so the level keeps its length and the low portal must
    // survive this turn.
    level.Shoot(BubbleColor2, {0, 6});
    EXPECT_FALSE(low.IsDisposed());
    // The column goes, and the level scrolls down to the lock.
    level.Shoot(BubbleColor1, {1, 12});
    EXPECT_TRUE(low.IsDisposed());
    EXPECT_FALSE(high.IsDisposed());
}

TEST(ZarnGameLogic, OpensALockAboveWhichItsLastGoalWasCarried)
{
    PlayedLevel level("r r r r\n"
                      " r = @ \n"
                      ". . . !\n"
                      " . . . \n"
                      ". . . .\n",
        {.turns = 9, .levelObjectiveType = LevelObjectiveType::OpenAllLocks, .scrollLocks = {LockObjectiveType::CollectKeys}});
    // Puts the key into the top row, above the lock in row 1. No goal is left below the lock, so
    // the next turn has to open it without one.
    level.logic->GetGrid().SwapTileObjects({3, 0}, {3, 2});
    level.Shoot(BubbleColor5, {0, 5});
    EXPECT_EQ(level.logic->GetCurrentScrollLockBorderLineY(), 0);
    // The key is still to be found.
    EXPECT_FALSE(level.logic->IsGameCompleted());
    // The key is searched for by its type, so the test does not depend on where it is after the
    // turn.
    const auto key = std::ranges::find(level.logic->GetGrid().GetTileObjects(), Goal, &TileObject::GetTileObjectType);
    ASSERT_NE(key, level.logic->GetGrid().GetTileObjects().end());
    (*key)->Dispose(*level.logic, DisposeReasons::Damaged);
    // The key was disposed of outside a turn. This shot brings the turn in which the game finds
    // that nothing is left to do.
    level.Shoot(BubbleColor5, {0, 5});
    EXPECT_TRUE(level.logic->IsGameCompleted());
}

TEST(ZarnGameLogic, RefusesToHammerALock)
{
    PlayedLevel level("r r\n"
                      " = \n"
                      "! .\n",
        {.turns = 9, .levelObjectiveType = LevelObjectiveType::OpenAllLocks, .scrollLocks = {LockObjectiveType::CollectKeys}});
    EXPECT_FALSE(level.HitWithHammer({0, 1}));
    // A refused hit must not leave a turn open, or the level would wait for an end that does not
    // come.
    EXPECT_TRUE(level.logic->IsIdle());
}

TEST(ZarnGameLogic, PlaysOnWhenALockHasNoGoal)
{
    // The capture has to exist before the level does, because the error is logged while the level
    // is being set up.
    const engine::LogCapture errors;
    // Two locks but one objective, and that goes to the upper lock, number 0. Lock 1 in row 3 is
    // left without, which is the number in the message.
    PlayedLevel level("! r r\n"
                      " = . \n"
                      "! b .\n"
                      " = . \n"
                      "g . .\n",
        {.turns = 9, .levelObjectiveType = LevelObjectiveType::OpenAllLocks, .scrollLocks = {LockObjectiveType::CollectKeys}});
    EXPECT_TRUE(errors.Has(engine::LogLevel::Error, "Scroll lock 1 does not have objective"));
    // The lock without an objective opens in the first turn. The upper one still has its key at
    // 0,2 and stays closed, so the border stops at row 2.
    level.Shoot(BubbleColor5, {2, 5});
    EXPECT_EQ(level.logic->GetCurrentScrollLockBorderLineY(), 2);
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
    // Neither lock has a goal, so one turn opens both, and all that hung below them falls. The top
    // row stays, as it does not depend on a lock.
    level.Shoot(BubbleColor5, {0, 6});
    EXPECT_EQ(level.Draw(),
        "r r r\n"
        " . . \n"
        ". . .\n"
        " . . \n"
        ". . .\n"
        " . . \n"
        ". . .\n"
        " . . \n");
}

TEST(ZarnGameLogic, CharactersHelpWhenTheyAreCharged)
{
    PlayedLevel level("r r g g w b\n"
                      " . . . . . \n",
        {.turns = 9});
    ChargingBoosterConfig booster;
    booster.chargingStyle = ChargingStyle::ChargingLogicColored;
    booster.ChargeThreshold = 3;
    booster.ExplosionStyle = ExplosionStyle::oneTile;
    booster.replacesPriority = {Wood};
    // Copied after the shared settings are made, so the two boosters differ in their threshold
    // alone.
    ChargingBoosterConfig slowBooster = booster;
    slowBooster.ChargeThreshold = 4;
    level.logic->SetCharacters({.left = {CharacterType::TirloKavu, booster}, .right = {CharacterType::GrobBrukk, slowBooster}, .tolk = {}});

    // The two reds and the shot itself make 3, just what Tirlo's booster needs.
    level.Shoot(BubbleColor1, {0, 1});
    EXPECT_TRUE(level.logic->GetTirloBooster().IsLoaded());
    EXPECT_EQ(level.logic->GetWinCondition().GetRemainingTurnCount(), 9);
    level.Shoot(BoosterShot1, {2, 0});
    EXPECT_FALSE(level.logic->GetTirloBooster().IsLoaded());
    EXPECT_EQ(level.Draw(),
        ". . . g w b\n"
        " . . . . . \n"
        ". . . . . .\n");
    // Each green bubble counts once, also those of the turn before.
    level.Shoot(BubbleColor3, {2, 1});
    // 75 percent is 3 of the 4 bubbles this booster needs. The next green shot, into the same
    // cell, brings the fourth.
    EXPECT_EQ(level.logic->GetGrobBooster().GetChargePercentage(), 75);
    level.Shoot(BubbleColor3, {2, 1});
    EXPECT_TRUE(level.logic->GetGrobBooster().IsReady());
    // The launch just starts the booster; the turn has to be finished before its effect can be
    // read from the board.
    level.logic->LaunchGrobBooster();
    level.FinishTurn();
    EXPECT_EQ(level.At(4, 0).GetHealth(), 2);
    // Four shots and one launch have used up three of the nine turns.
    EXPECT_EQ(level.logic->GetWinCondition().GetRemainingTurnCount(), 6);
}

TEST(ZarnGameLogic, MakesGoalsOfTheHighestSpawners)
{
    GameData data{.engineConfig = MakeEngineConfig()};
    // With the lowest row as height 1, the spawners stand at heights 1, 2, 3 and 4. The first goal
    // needs a height of 2, the second one of 4; a spawner that is too low for the next goal
    // becomes a collectible.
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
