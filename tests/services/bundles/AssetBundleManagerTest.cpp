/*
 * Checks where the game takes its bundles from, when it downloads them and how long they stay
 * loaded. The fixture sets up four bundles, one of which does not come with the game, and Serve
 * puts zips with metadata into the simulated cloud. Start must have finished before a bundle can
 * be had. Players made one after the other on the same folder and device act as successive starts,
 * and the sizes announced in all of them gather in one list.
 */
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/TemporaryFolder.h"
#include "foundation/AssetUtility.h"
#include "tests/services/backend/CloudPlayer.h"
#include <gmock/gmock.h>

using testing::ElementsAre;

namespace zarn {
namespace {

using Location = AssetBundleConfigs::Location;

class AssetBundleManagerTest : public testing::Test {
protected:
    AssetBundleManagerTest()
    {
        // chapter9 is the one without a shipped copy, so it alone makes a download necessary when
        // nothing has been fetched.
        device.bundles.configs
            = {{"theme_shared", Location::Both}, {"theme_meadow_day", Location::Both}, {"chapter1", Location::Both}, {"chapter9", Location::Orvel}};
    }

    // The levels are a zip like any other.
    void Serve(const std::string& name)
    {
        // A copy for each name, so that a test can delete one served file without touching the
        // others or the content folder.
        const std::string file = folder.GetPath() + "/" + name + ".zip";
        engine::WriteFileSafely(file, *engine::ReadFile(CONTENT_FOLDER + "/LevelData/levels.zip"));
        device.cloud.files[name] = file;
        // The hash stays the same from one start to the next until a test changes it, which makes
        // that bundle count as new. With a size of 100, the sums tell how many bundles were
        // announced.
        device.cloud.metadata[name] = {.hash = "hash of " + name, .size = 100};
    }
    // As the start screen does.
    void Start(CloudPlayer& player)
    {
        player.runtime.GetRoutines().Begin(
            player.bundles.CoInitialize({.onStartDownload = {player.bundles, [this](std::int64_t size) { downloadSizes.push_back(size); }}}));
        ASSERT_TRUE(player.StepUntil([&] { return player.bundles.IsInitialized(); }));
    }

    const engine::LogCapture log;
    const engine::TemporaryFolder folder;
    CloudPlayer::Device device;
    std::vector<std::int64_t> downloadSizes;
};

}

TEST_F(AssetBundleManagerTest, WithoutANetworkWhatCameWithTheGameIsThere)
{
    device.cloud.isOnline = false;
    CloudPlayer player(folder.GetPath(), device);
    EXPECT_TRUE(player.bundles.GetBundleAsync("chapter1").HasFailed()) << "too early";
    Start(player);
    EXPECT_TRUE(player.bundles.RequiresDownload()) << "chapter9 never came";
    EXPECT_TRUE(player.bundles.GetBundleAsync("chapter9").HasFailed());
    EXPECT_TRUE(player.bundles.GetBundleAsync("unheard of").HasFailed());

    const AssetBundleAsync first = player.bundles.GetBundleAsync("chapter1");
    // Case does not matter in a name, so both requests count for one bundle and the report says
    // chapter1:2.
    const AssetBundleAsync second = player.bundles.GetBundleAsync("Chapter1");
    ASSERT_TRUE(first.GetAssetBundle());
    EXPECT_EQ(first.GetAssetBundle(), second.GetAssetBundle());
    EXPECT_EQ(player.bundles.ReportActiveBundles(), "chapter1:2, ");
    const auto chapters = AssetUtility::LoadAsset<AssetBundleManager::Manifest>(*first.GetAssetBundle(), "content/balance/bundleManifest.json");
    EXPECT_FALSE(chapters.dependencies.empty());
    // Gives back one of the two claims. The bundle goes with the last one, and then the handle
    // that is still held turns empty too.
    player.bundles.UnloadBundle(first.GetAssetBundle());
    EXPECT_TRUE(second.GetAssetBundle());
    player.bundles.UnloadBundle(second.GetAssetBundle());
    EXPECT_FALSE(second.GetAssetBundle());

    player.bundles.GetBundleAsync("chapter1");
    player.bundles.GetBundleAsync("chapter1");
    // Clears both claims in one call, where UnloadBundle would have to be called twice.
    player.bundles.ForceUnloadBundle("chapter1");
    EXPECT_EQ(player.bundles.ReportActiveBundles(), "");

    player.bundles.GetBundleAsync("theme_shared");
    player.bundles.GetBundleAsync("theme_meadow_day");
    // theme_shared was also asked for by name, yet that earlier request does not keep it loaded
    // once the bundle that needs it goes.
    player.bundles.UnloadBundle("theme_meadow_day");
    EXPECT_EQ(player.bundles.ReportActiveBundles(), "") << "it took what it needs with it";
}

TEST_F(AssetBundleManagerTest, FetchesOnlyWhatIsNewAndOnlyWithConsent)
{
    for (const char* name : {"chapter1", "chapter9"})
        Serve(name);
    device.cloud.files[AssetBundleDownloader::GetAssetBundlePlatformName()] = CONTENT_FOLDER;
    {
        CloudPlayer player(folder.GetPath(), device);
        Start(player);
        EXPECT_TRUE(player.bundles.RequiresDownload());
        // The start completes without consent, and no size is announced before consent is given.
        EXPECT_THAT(downloadSizes, testing::IsEmpty());
        player.bundles.SetDownloadConsent(true);
        player.Step();
    }
    {
        CloudPlayer player(folder.GetPath(), device);
        Start(player);
        // What was fetched is remembered in the folder, so the unchanged hashes leave nothing to
        // download.
        EXPECT_FALSE(player.bundles.RequiresDownload());
        EXPECT_TRUE(player.bundles.GetBundleAsync("chapter9").GetAssetBundle()->Read("level_001"));
        player.Step();
    }
    device.cloud.metadata["chapter1"].hash = "another";
    CloudPlayer player(folder.GetPath(), device);
    Start(player);
    // 200 are chapter1 and chapter9 together, the second start adds nothing, and 100 are chapter1
    // with its new hash. Consent was given in the first session and still holds in the third.
    EXPECT_THAT(downloadSizes, ElementsAre(200, 100));
    EXPECT_THAT(device.cloud.loads.back(), ElementsAre("chapter1"));

    // A lost file gives way to the one that came with the game.
    std::filesystem::remove(device.cloud.files["chapter1"]);
    // level_001 was read from a served zip above, while this manifest is in the chapter1 that came
    // with the game, so reading it tells which copy was opened.
    EXPECT_TRUE(player.bundles.GetBundleAsync("chapter1").GetAssetBundle()->Read("content/balance/bundleManifest.json"));
}

TEST_F(AssetBundleManagerTest, RefusesACatalogInWhichSomethingIsMissing)
{
    // chapter9 is left without metadata and has no shipped copy to fall back on, so the error
    // names it.
    Serve("chapter1");
    CloudPlayer player(folder.GetPath(), device);
    Start(player);
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "(ErrorAssetNotFound: 'Could not download metadata for all required assets')\nFailed: chapter9"));
}

TEST(AssetUtility, SplitsAPathIntoItsBundleAndItsFile)
{
    const std::string path = "chars:Characters/Kavu";
    EXPECT_EQ(AssetUtility::GetBundleName(path), "chars");
    // The part after the colon gets "content/" in front, and MakeBundledPath takes it off again. A
    // path without a colon names no bundle and gives an empty result.
    EXPECT_EQ(AssetUtility::GetAssetPath(path), "content/Characters/Kavu");
    EXPECT_EQ(AssetUtility::MakeBundledPath("chars", "content/Characters/Kavu"), path);
    EXPECT_EQ(AssetUtility::GetAssetPath("Characters/Kavu"), "");
}

}
