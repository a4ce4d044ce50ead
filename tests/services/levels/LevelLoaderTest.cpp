/*
 * Feeds LevelLoader from the packaged folder, the fake backend and the pack kept from an earlier
 * fetch, and checks which of them wins and how saga numbers map to chapters. A dispatched login
 * makes the loader ask the backend, which answers inside the dispatch; the loader then announces a
 * pack through a signal, where the fixture notes count and tag. A pack is a pair, a manifest that
 * lists the levels and an archive that holds them. Loading one level is a routine that waits until
 * there is a pack.
 */
#include "services/levels/LevelLoader.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Preferences.h"
#include "engine/core/Record.h"
#include "engine/core/Runtime.h"
#include "engine/core/TemporaryFolder.h"
#include "engine/core/UserFolder.h"
#include "engine/scene/Container.h"
#include "services/ServiceSignals.h"
#include "tests/Folders.h"
#include "tests/services/levels/FakeBackend.h"
#include <filesystem>
#include <gmock/gmock.h>

using namespace engine;
using testing::ElementsAre;

namespace zarn {
namespace {

class LevelLoaderTest : public testing::Test {
protected:
    LevelLoaderTest()
    {
        // What the loader depends on goes into the container before Connect and Initialize run.
        services.Add<ChapterConfig>(Record<ChapterConfig>::ReadFile(CONTENT_FOLDER + "/balance/chapterConfig.json"));
        services.Offer(preferences);
        services.Offer<IAssets>(backend);
        loader = &services.Add<LevelLoader>(runtime, CONTENT_FOLDER + "/LevelData");
        services.Connect();
        services.Initialize();
        listening = runtime.GetSignals().Get<GameSignals::LevelPackLoaded>().Listen([this](IChapterDatabase&) {
            loadedCount++;
            // Read inside the signal, which shows that the tag is already set when listeners hear
            // of the pack.
            announcedTag = loader->GetLevelPackTag();
        });
    }

    void LogIn() { runtime.GetSignals().Get<GameSignals::OnOrvelLogin>().Dispatch(backend); }
    std::optional<Level> Load(const std::string& name)
    {
        std::optional<Level> loaded;
        // Needs a loaded pack: then the routine ends within Begin and fills the local variable in
        // time. Without one it would wait, and its callback would come after this function has
        // returned.
        runtime.GetRoutines().Begin(loader->LoadLevel(name, [&](std::optional<Level> level) { loaded = std::move(level); }));
        return loaded;
    }
    // A pack whose only chapter has this many levels, which all are the packaged pack's.
    IAssets::Files MakePack(const std::string& name, int levelCount)
    {
        LevelInfoConfig::LevelPack pack{.chapters = {{.name = name}}};
        // The names have room for one digit, so levelCount may be 9 at most.
        for (int i = 1; i <= levelCount; i++)
            pack.chapters[0].levels.push_back({.levelName = "level_00" + std::to_string(i)});
        const std::string path = folder.GetPath() + "/" + name;
        WriteFileSafely(path + ".json", Record<LevelInfoConfig::LevelPack>::WriteText(pack));
        // The archive holds more levels than the manifest lists, and the manifest alone decides
        // where the saga ends. Overwriting lets a test make a pack of the same name again.
        std::filesystem::copy_file(CONTENT_FOLDER + "/LevelData/levels.zip", path + ".zip", std::filesystem::copy_options::overwrite_existing);
        return {{LevelLoader::MANIFEST, path + ".json"}, {LevelLoader::LEVEL_PACK, path + ".zip"}};
    }

    // Members are destroyed from the last to the first: the connection goes before what its
    // listener uses, and the container before the preferences, backend and runtime that its
    // services refer to.
    const TemporaryFolder folder;
    UserFolder userFolder{folder.GetPath()};
    Runtime runtime;
    Preferences preferences{runtime, userFolder};
    FakeBackend backend{runtime};
    Container services;
    LevelLoader* loader = nullptr;
    int loadedCount = 0;
    std::string announcedTag;
    Connection listening;
};

TEST_F(LevelLoaderTest, CountsLevelsThroughAllChapters)
{
    EXPECT_EQ(loader->GetSagaLevelNumber(1, 1), 0) << "nothing is loaded yet";
    loader->LoadLocalData();
    // Two chapters of 20 levels come before it: 2 * 20 + 5.
    EXPECT_EQ(loader->GetSagaLevelNumber(3, 5), 45);
    EXPECT_EQ(loader->GetLevels(3).front().sagaLevelNumber, 41);
    EXPECT_EQ(loader->GetChapter(2)->chapter->id, "tree-village-day");

    EXPECT_EQ(loader->GetLevelNumber(41), (LevelPlace{3, 1}));

    // Takes the last level won and gives the one to play next: 19 leads to 20, and the last level
    // of chapter 2 to the first of chapter 3. Chapter 0 leads to the beginning, whatever the
    // level.
    EXPECT_EQ(loader->GetActiveLevel(0, 7), (LevelPlace{1, 1}));
    EXPECT_EQ(loader->GetActiveLevel(1, 19), (LevelPlace{1, 20}));
    EXPECT_EQ(loader->GetActiveLevel(2, 20), (LevelPlace{3, 1}));

    const int end = loader->GetEndOfContentLevel();
    const LevelPlace last = loader->GetLevelNumber(end).value();
    // A saved place may lie past the end if a newer pack is shorter. It is then pulled back to the
    // last level there is.
    const int beyond = last.chapter + 1;
    EXPECT_EQ(last.chapter, loader->GetChapterCount());
    EXPECT_FALSE(loader->GetLevelNumber(end + 1));
    EXPECT_EQ(loader->GetActiveLevel(last.chapter, last.level), last) << "the end of the saga";
    EXPECT_EQ(loader->GetActiveLevel(last.chapter, last.level + 5), last) << "there were more levels";
    EXPECT_EQ(loader->GetActiveLevel(beyond, 3), last) << "there were more chapters";
    EXPECT_EQ(loader->GetSagaLevelNumber(beyond, 3), end);

    const LogCapture log;
    // Unlike GetActiveLevel, this does not fall back to the last level: it returns nothing and
    // logs both the chapter and the level.
    EXPECT_FALSE(loader->GetLevel(beyond, 1));
    EXPECT_TRUE(log.Has(LogLevel::Error, "Invalid chapter number: " + std::to_string(beyond)));
    EXPECT_TRUE(log.Has(LogLevel::Warning, "Invalid level 1 chapter " + std::to_string(beyond)));
}

TEST_F(LevelLoaderTest, TakesTheNewestLevelsThatItCanGet)
{
    backend.files = MakePack("first", 1);
    LogIn();
    EXPECT_EQ(loader->GetEndOfContentLevel(), 1);
    EXPECT_EQ(announcedTag, "newest");

    // A level may be on the screen while newer ones arrive.
    const auto played = loader->GetLevelPack();
    backend.files = MakePack("second", 2);
    LogIn();
    EXPECT_EQ(loader->GetEndOfContentLevel(), 2);
    // Whoever holds the first pack still has it whole, so the loader must replace its pack and not
    // change it in place.
    EXPECT_EQ(played->chapters[0].name, "first");

    // Without files the backend answers with an error, and the loader goes back to the second
    // pack.
    backend.files.clear();
    LogIn();
    EXPECT_EQ(loader->GetEndOfContentLevel(), 2) << "those that were fetched last";
    backend.isLoggedIn = false;
    // The manifest of the second pack stays on the disk, but without its archive the packaged
    // levels have to be used.
    std::filesystem::remove(folder.GetPath() + "/second.zip");
    LogIn();
    EXPECT_GE(loader->GetEndOfContentLevel(), 120) << "the list alone is worth nothing";
    // One for each of the four logins, including the one that failed and the one without an
    // account.
    EXPECT_EQ(loadedCount, 4) << "those who wait for levels hear of every login";
}

TEST_F(LevelLoaderTest, KeepsItsLevelsWhenDamagedOnesArrive)
{
    loader->LoadLocalData();
    // The last of these begins like an archive, so looking at the first bytes is not enough to
    // refuse it.
    for (const char* damaged : {"", "no archive at all", "PK\x05\x06 but then nothing"}) {
        backend.files = MakePack("damaged", 3);
        // The manifest stays good and lists 3 levels, so an end of 120 or more proves that it was
        // not taken without its archive.
        WriteFileSafely(backend.files[LevelLoader::LEVEL_PACK], damaged);
        LogIn();
        EXPECT_GE(loader->GetEndOfContentLevel(), 120);
    }
    EXPECT_TRUE(Load("level_003"));
    // A refused pack must not be remembered, or the loader would come back to it later.
    EXPECT_FALSE(preferences.Has(LevelLoader::CACHED_PACK_KEY));
}

TEST_F(LevelLoaderTest, RefusesAPackWithAChapterInWhichNobodyCouldStand)
{
    backend.files = MakePack("hollow", 3);
    const std::string& manifest = backend.files[LevelLoader::MANIFEST];
    auto pack = Record<LevelInfoConfig::LevelPack>::ReadFile(manifest);
    // The archive is good and the other chapter has its levels. One chapter without any is enough
    // to refuse the whole pack.
    pack.chapters.emplace_back();
    WriteFileSafely(manifest, Record<LevelInfoConfig::LevelPack>::WriteText(pack));
    LogIn();
    EXPECT_GE(loader->GetEndOfContentLevel(), 120) << "those that came with the game";
}

TEST_F(LevelLoaderTest, WaitsForThePackAndFindsSamplesBesideIt)
{
    std::vector<std::string> arrived;
    // Begun by hand and not through Load, because here the routine has to wait, and its callback
    // needs a list that lives until the end of the test.
    runtime.GetRoutines().Begin(
        loader->LoadLevel("level_002", [&](const std::optional<Level>& level) { arrived.push_back(level->segments.front().name); }));
    runtime.Step(0.1);
    EXPECT_THAT(arrived, testing::IsEmpty());
    loader->LoadLocalData();
    runtime.Step(0.1);
    EXPECT_THAT(arrived, ElementsAre("level_002"));

    // A path with a folder and an ending is read from beside the archive, a bare name from within
    // it.
    EXPECT_EQ(Load("samples/two-locks.level.json")->segments.front().name, "two-locks");
    EXPECT_FALSE(Load("level_999"));
}

TEST(LevelInfoConfig, SortsLevelsByTheirTags)
{
    const LevelInfoConfig::LevelPack pack{
        .chapters = {{.levels = {{.levelName = "A", .tags = {"p1", "p2"}}, {.levelName = "B", .tags = {"p1", ""}}, {}}}}};
    LevelPoolContainer pools = pack.GetLevelPools();
    // The empty tag of B makes no pool, and the level without name or tags appears in none.
    EXPECT_THAT(pools.GetAllTags(), ElementsAre("p1", "p2"));
    EXPECT_THAT(pools.GetLevelPool("p1").levels, ElementsAre("A", "B"));
    EXPECT_TRUE(pools.GetLevelPool("other").IsEmpty());

    const auto rate = [](std::vector<std::string> tags) { return LevelInfoConfig::LevelMetaData{.tags = std::move(tags)}.GetDifficulty(); };
    // The harder of two tags wins, and upper and lower case count: "hardlevels" is no known tag
    // and gives Normal.
    EXPECT_EQ(rate({"HardLevels", "NightmareLevels"}), LevelDifficulty::Extreme);
    EXPECT_EQ(rate({"HardLevels"}), LevelDifficulty::Hard);
    EXPECT_EQ(rate({"hardlevels"}), LevelDifficulty::Normal);
}

}
}
