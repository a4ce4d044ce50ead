/*
 * Plays the first turns of two real levels with a simple automatic player and checks that each
 * turn ends and reports its shot as finished once. ShootWell tries random bubbles and directions
 * against the level's own shot calculator and fires the best it found. Play shoots and waits for
 * the end of the turn by turns, and stops early when the logic isn't idle or no valid shot turns
 * up.
 */
#include "services/levels/LevelResources.h"
#include "tests/gridview/ShownGame.h"
#include <gtest/gtest.h>

namespace zarn {
namespace {

// Where most goes, of a few tries.
bool ShootWell(ShownGame& game)
{
    IShotPathCalculator& shots = game.logic->GetShotCalculator();
    TileObjectType best = TileObjectType::BubbleColor1;
    engine::Vec2 bestTarget;
    std::size_t most = 0;
    for (int i = 0; i < 40; i++) {
        const auto bubble = static_cast<TileObjectType>(game.random.Range(1, 7));
        // Tenths give fine steps to the side, from -3.5 on, while y stays 40 / 10 = 4 from the
        // source.
        const engine::Vec2 target = game.GetShotSource() + engine::Vec2(static_cast<float>(game.random.Range(-35, 36)), 40) / 10;
        shots.CalculateShot(bubble, target);
        if (!shots.GetOutput().IsValid())
            continue;
        TileObjectSet match;
        const IntVec2 cell = shots.GetOutput().GetResults().front().path.GetHitHex();
        if (game.logic->GetGrid().IsValidLocation(cell))
            game.logic->GetMatchLogic().FindMatchingBubbles(cell, bubble, match);
        // The shot bubble counts as one, so a valid shot without a match still beats the initial
        // 0. On a tie the earlier try stays.
        if (match.size() + 1 <= most)
            continue;
        most = match.size() + 1;
        best = bubble;
        bestTarget = target;
    }
    return most > 0 && game.Shoot(best, bestTarget);
}

// At ten times the speed, as automatic players do.
void Play(const std::string& name, const Level& level, int turns)
{
    SCOPED_TRACE(name);
    ShownGame game(level);
    game.stage.GetRuntime().GetClock().SetScale(10);
    for (int turn = 0; turn < turns && game.logic->IsIdle() && ShootWell(game); turn++) {
        ASSERT_TRUE(game.FinishTurn()) << "turn " << turn << " goes on for ever";
        ASSERT_EQ(game.shotsFinished, turn + 1);
    }
}

TEST(Turns, AllComeToAnEndAndReportTheirShotOnce)
{
    const LevelResources levels(std::string(CONTENT_FOLDER) + "/LevelData/Levels");
    for (const std::string name : {"heart-of-the-village", "two-locks"})
        Play(name, *levels.LoadLevelFromResources(name), 4);
}

}
}
