/*
 * Plays levels by sending the signals of a game, without a game behind them, and checks the table
 * that the statistics make of them. Two sessions follow each other on the same folder, so the
 * second has to continue from what the first has stored there.
 */
#include "services/analytics/PlaytestStatistics.h"
#include "engine/core/Runtime.h"
#include "engine/core/TemporaryFolder.h"
#include "engine/core/UserFolder.h"
#include "engine/scene/Container.h"
#include "foundation/signals/ExtraTurnSource.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "tests/services/PlayerServices.h"
#include <gtest/gtest.h>

namespace zarn {

namespace {

// One session of the playtest.
struct Playtest {
    // The folder is offered before the services are connected, and they are connected before they
    // are initialized. The statistics are switched on last, before any level is played.
    explicit Playtest(const std::string& path)
        : folder(path)
        , statistics(services.Add<PlaytestStatistics>(runtime))
    {
        services.Offer(folder);
        services.Connect();
        services.Initialize();
        statistics.SetEnabled(true);
    }

    // Without turnsLeft the level is lost; with it the level is won, even when the value is 0.
    void Play(const LevelMeta& level, int score, std::optional<int> turnsLeft, int bought = 0)
    {
        engine::SignalHub& signals = runtime.GetSignals();
        signals.Get<GameSignals::NewLevelStarted>().Dispatch(level);
        // Sent for every attempt, with 0 when nothing was bought, and before the end of the level
        // so that it belongs to this attempt.
        signals.Get<GameSignals::ExtraTurnsAdded>().Dispatch(bought, ExtraTurnSource::GemsWhenOutOfMoves);
        LevelWinCondition result(turnsLeft.value_or(0));
        result.SetScore(score);
        if (turnsLeft)
            signals.Get<GameSignals::LevelCompleted>().Dispatch(result);
        else
            signals.Get<GameSignals::LevelFailed>().Dispatch(result);
    }

    // The order of the members matters: the statistics are built from the runtime inside the
    // container, and the reference to them is taken from there.
    engine::Runtime runtime;
    engine::UserFolder folder;
    engine::Container services;
    PlaytestStatistics& statistics;
};

}

TEST(PlaytestStatistics, GoOnInTheNextSession)
{
    const engine::TemporaryFolder folder;
    const LevelMeta alone{"level_007", "PopAllBubbles", 30, "tirlo_kavu", ""};
    LevelMeta together = alone;
    // Another companion on the same level gets a row of its own, so the attempts of the two are
    // not mixed.
    together.grobCharacter = "grob_tolk";
    {
        // The block ends the first session before the second one opens the folder.
        Playtest first(folder.GetPath());
        first.Play(alone, 100, std::nullopt);
        first.Play(alone, 900, 4, 5);
        first.Play(together, 700, 12);
        first.Play(alone, 200, std::nullopt);
    }
    Playtest second(folder.GetPath());
    second.statistics.TestSerialization();
    // Three attempts with one pass give 1 / 3 = 0.33. The won attempt shows its turns left and the
    // bought ones as "4 +5", and the scores keep the order of play.
    EXPECT_EQ(second.statistics.Serialize().ToString(),
        "\"Level name\",\"Objective\",\"Turn count\",\"Tirlo\",\"Grob\",\"Attempts\",\"Passes\",\"Pass rate\",\"Turns left for each "
        "pass\",\"Scores\"\n"
        "\"level_007\",\"PopAllBubbles\",\"30\",\"tirlo_kavu\",\"\",\"3\",\"1\",\"0.33\",\"4 +5\",\"100, 900, 200\"\n"
        "\"level_007\",\"PopAllBubbles\",\"30\",\"tirlo_kavu\",\"grob_tolk\",\"1\",\"1\",\"1.00\",\"12\",\"700\"\n");
    second.Play(alone, 800, 2);
    // The three stored attempts and this one make 4; the stored win and this one make 2.
    EXPECT_EQ(second.statistics.GetCurrentLevelStats()->attempts, 4);
    EXPECT_EQ(second.statistics.GetCurrentLevelStats()->winData.size(), 2U);
    EXPECT_EQ(second.statistics.GetCurrentLevelAttemptStats().hash.size(), 36U);
}

}
