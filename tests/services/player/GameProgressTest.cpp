/*
 * Checks what GameProgress keeps of a player's results: how older data is carried over, how scores
 * from several sources are merged and how missing stars are worked out. With the fixture, a test
 * writes saved data into the preferences first and calls Begin afterwards, since the data is read
 * and converted there. Of the tests without it, one needs real levels and therefore the whole
 * game, the other only a plain state.
 */
#include "services/player/GameProgress.h"
#include "engine/core/Log.h"
#include "engine/core/TemporaryFolder.h"
#include "meta/gacha/GachaConfig.h"
#include "services/player/MockUserPrefs.h"
#include "tests/services/PlayerServices.h"
#include <gtest/gtest.h>

namespace zarn {

namespace {

// The progress of one player, without the rest of the game.
class GameProgressTest : public testing::Test {
protected:
    // GameProgress is in the container by now, as it is made with the members, but it is not
    // connected before Begin.
    GameProgressTest() { services.Offer<IUserPrefs>(prefs); }

    void Begin()
    {
        services.Connect();
        services.Initialize();
    }

    const engine::LogCapture log;
    const engine::TemporaryFolder folder;
    engine::Runtime runtime;
    engine::UserFolder userFolder{folder.GetPath()};
    engine::Preferences device{runtime, userFolder};
    MockUserPrefs prefs{device};
    engine::Container services;
    GameProgress& progress = services.Add<GameProgress>(runtime);
};

}

TEST_F(GameProgressTest, TakesOverTheScoresOfTheFirstVersions)
{
    prefs.SetInt("PlayerDataVersion", 1);
    // The old form has no stars, so the records start with 0. Chapter "x" is no number and is left
    // out without harm to chapter 1.
    prefs.SetString("Scores", R"({"chapters": {"1": {"levels": {"1": 500, "2": 900}, "timestamp": 7}, "x": {"levels": {"1": 3}, "timestamp": 8}}})");
    Begin();
    EXPECT_EQ(prefs.GetString("LevelRecords"),
        R"({"chapters":[{"chapterNumber":1,"timestamp":7,"levels":[{"id":1,"score":500,"stars":0},{"id":2,"score":900,"stars":0}]}]})");
    // The old scores go and the version rises to 2, so the next start has nothing to convert.
    EXPECT_FALSE(prefs.HasString("Scores"));
    EXPECT_EQ(prefs.GetInt("PlayerDataVersion"), 2);
}

TEST_F(GameProgressTest, KeepsTheResultsOfALaterVersion)
{
    // Later than the 2 that this code writes, and with a field it does not write. The stars must
    // still be read and not be lost to a conversion.
    prefs.SetInt("PlayerDataVersion", 3);
    prefs.SetString("LevelRecords", R"({"chapters": [{"chapterNumber": 1, "levels": [{"id": 1, "score": 500, "stars": 3, "seconds": 90}]}]})");
    Begin();
    EXPECT_EQ(progress.GetLevelRecord(1, 1).stars, 3);
}

TEST_F(GameProgressTest, NoResultEverGetsWorse)
{
    Begin();
    progress.SaveScore(1, 3, 100, 1);
    progress.SaveScore(1, 3, 80, 2);
    // Score and stars are each kept at their best, even from different results: 100 points come
    // from the first and two stars from the second. Level 4 is new and adds three, which makes 5
    // in total.
    progress.SyncScores({{.chapter = 1, .updateTime = 40, .levels = {{.id = 3, .score = 90, .stars = 1}, {.id = 4, .score = 60, .stars = 3}}}});
    EXPECT_EQ(progress.GetLevelRecord(1, 3).score, 100);
    EXPECT_EQ(progress.GetLevelRecord(1, 3).stars, 2);
    EXPECT_EQ(progress.GetTotalStarsCollected(), 5);
    EXPECT_EQ(progress.GetChapterUpdateTimestamp(1), 40);

    progress.SetCurrentChapter(2);
    progress.SetLastLevel(4);
    // No score was saved for it; it counts because its chapter lies behind the current one. Within
    // chapter 2 the last level, 4, is the limit.
    EXPECT_TRUE(progress.LevelPlayedBefore(1, 9));
    EXPECT_TRUE(progress.LevelPlayedBefore(2, 4));
    EXPECT_FALSE(progress.LevelPlayedBefore(2, 5));
}

TEST(GameProgress, OldScoresGetTheirStars)
{
    const engine::LogCapture log;
    const engine::TemporaryFolder folder;
    PlayerServices player(folder.GetPath());
    player.levels->LoadLocalData();
    // Only records with 0 stars are worked out again from the level's limits. The second has the
    // points for three stars but keeps its one, and level 999 does not exist and only causes a
    // warning.
    player.progress->SaveScore(1, 1, player.levels->GetLevel(1, 1)->stars.twoStarsScore, 0);
    player.progress->SaveScore(1, 2, player.levels->GetLevel(1, 2)->stars.threeStarsScore, 1);
    player.progress->SaveScore(1, 999, 5000, 0);
    player.progress->RecalculateLocalStars(*player.levels);
    EXPECT_EQ(player.progress->GetLevelRecord(1, 1).stars, 2);
    EXPECT_EQ(player.progress->GetLevelRecord(1, 2).stars, 1) << "it has some already";
    EXPECT_TRUE(log.Has(engine::LogLevel::Warning, "Invalid record (level 999 chapter 1) saved to GameProgress"));
}

TEST(StarPinataState, TheNextGoalIsAMultipleOfTheIntervalAndNotTooNear)
{
    struct Case {
        int interval;
        int reached;
        int next;
    };
    // From 30 in steps of 25 the next multiple is 50, which is 20 away and far enough. From 45 it
    // would be only 5 away, less than the minimum of 10, so it becomes 75. A goal just reached
    // does not count again: 30 leads to 60.
    for (const Case& c : {Case{30, 0, 30}, Case{30, 30, 60}, Case{25, 30, 50}, Case{25, 45, 75}}) {
        const StarPinataState state{.currentStarPinataRequirement = c.reached};
        EXPECT_EQ(state.GetNextTotalStarRequirement({.starPinataInterval = c.interval, .minimumStarPinataIntervalAfterConfigChange = 10}), c.next);
    }
}

}
