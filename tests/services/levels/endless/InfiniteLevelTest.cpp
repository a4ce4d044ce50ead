/*
 * Builds endless levels out of segments and checks their order, the filter by tags and where the
 * segments come from. Start makes a new container and database over the same user folder, so a
 * second Start within a test acts as a restart that finds what was stored before. The other
 * helpers read the database that was started last.
 */
#include "services/levels/endless/InfiniteLevel.h"
#include "engine/core/Log.h"
#include "engine/core/Runtime.h"
#include "engine/core/TemporaryFolder.h"
#include "engine/core/UserFolder.h"
#include "engine/scene/Container.h"
#include "foundation/GameRandom.h"
#include "puzzle/config/EngineConfig.h"
#include "services/BuildConfig.h"
#include "services/ServiceSignals.h"
#include "services/levels/endless/LevelSegmentDatabase.h"
#include "services/levels/endless/LevelSegmentTags.h"
#include "tests/Folders.h"
#include "tests/services/PlayerServices.h"
#include "tests/services/levels/FakeBackend.h"
#include <gmock/gmock.h>

using namespace engine;

namespace zarn {
namespace {

const std::string LEVEL_DATA = CONTENT_FOLDER + "/LevelData";

class InfiniteLevelTest : public testing::Test {
protected:
    using Difficulty = LevelSegmentDatabase::Difficulty;

    // Begins the game anew; the user's folder stays.
    LevelSegmentDatabase& Start(const std::string& levelDataFolder = LEVEL_DATA)
    {
        // Destroys the former container with its services, so a database returned by an earlier
        // Start must not be used any more.
        services.emplace();
        services->Offer(userFolder);
        services->Offer<IAssets>(backend);
        services->Add<BuildConfig>();
        database = &services->Add<LevelSegmentDatabase>(runtime, levelDataFolder);
        services->Connect();
        services->Initialize();
        return *database;
    }
    std::size_t Count(Difficulty difficulty, std::span<const char* const> tags = LevelSegmentTags::All)
    {
        // The tags are those that a segment may have, not those it must have, so a longer list
        // lets more through.
        return database->GetFilteredLevelList(difficulty, tags).size();
    }

    TemporaryFolder folder;
    UserFolder userFolder{folder.GetPath()};
    Runtime runtime;
    FakeBackend backend{runtime};
    std::optional<Container> services;
    LevelSegmentDatabase* database = nullptr;
    // A fixed seed, so that each run draws the same segments.
    GameRandom random{7};
    const EngineConfig config;
};

TEST_F(InfiniteLevelTest, GetsHarderOnTheWayUp)
{
    const std::optional<Level> level
        = InfiniteLevel::LoadInfiniteTestLevelFromSequence("first-steps", Start(), LevelSegmentTags::All, config, random);
    ASSERT_TRUE(level);
    ASSERT_EQ(level->segments.size(), 90U);
    // 90 segments of 6 rows each.
    EXPECT_EQ(level->height, 540);
    EXPECT_EQ(level->turns, 25);
    for (std::size_t i = 0; i < level->segments.size(); i++) {
        EXPECT_EQ(level->segments[i].startRow, static_cast<int>(i) * 6);
        // The list runs from the far end of the level to its beginning: 30 hard pieces, 30 medium
        // ones, then the 30 easy ones that are played first.
        EXPECT_THAT(level->segments[i].name, testing::StartsWith(i < 30 ? "hard/" : i < 60 ? "medium/" : "easy/"));
    }
    // The sequence is what the player meets first.
    EXPECT_EQ(level->segments[89].name, "easy/level_001-0");
    // The sequence runs against the list: its first piece is at 89, so its fifth is at 85.
    EXPECT_EQ(level->segments[85].name, "easy/level_008-0");
}

TEST_F(InfiniteLevelTest, LeavesOutPiecesWithOtherTags)
{
    Start();
    const std::array onlyTnt{LevelSegmentTags::Tnt};
    // Strictly fewer, so there are medium pieces that need the tag for TNT, and others that need a
    // different one.
    EXPECT_LT(Count(Difficulty::Medium, {}), Count(Difficulty::Medium, onlyTnt));
    EXPECT_LT(Count(Difficulty::Medium, onlyTnt), Count(Difficulty::Medium));
    for (const LevelSegmentData* segment : database->GetFilteredLevelList(Difficulty::Medium, LevelSegmentTags::All)) {
        // Tagged again on a copy, as the database's own segment is const. The result has to equal
        // the stored tags, so a second pass may neither add nor double any.
        LevelSegmentData tagged = *segment;
        LevelSegmentTags::AutoTagSegmentData(tagged);
        EXPECT_THAT(tagged.tags, testing::UnorderedElementsAreArray(segment->tags)) << segment->name;
    }
}

TEST_F(InfiniteLevelTest, TakesWhatTheBackendServesAlsoAtTheNextStart)
{
    const LogCapture log;
    // A folder without segments does not stop the start. The error is logged, and building a level
    // then gives nothing.
    Start("nowhere");
    EXPECT_TRUE(log.Has(LogLevel::Error, "No segments found?"));
    EXPECT_FALSE(InfiniteLevel::LoadFakeInfiniteTestLevel(*database, LevelSegmentTags::All, config, random));

    backend.files = {{LevelSegmentDatabase::ASSET, LEVEL_DATA + "/segments.zip"}};
    runtime.GetSignals().Get<GameSignals::OnOrvelLogin>().Dispatch(backend);
    const std::size_t served = Count(Difficulty::Hard);
    EXPECT_GT(served, 30U);
    // No login follows this start, so the segments have to come from what the first fetch left in
    // the user's folder.
    Start("nowhere");
    EXPECT_EQ(Count(Difficulty::Hard), served);
    EXPECT_TRUE(InfiniteLevel::LoadFakeInfiniteTestLevel(*database, LevelSegmentTags::All, config, random));
}

}
}
