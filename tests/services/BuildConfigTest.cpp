/*
 * Reads the shipped configuration and small ones written for the test, and checks what the program
 * makes of them. One test ties the configured key and salt to a player's file that exists already;
 * the other covers absent files and absent fields.
 */
#include "services/BuildConfig.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Record.h"
#include "engine/core/TemporaryFolder.h"
#include "foundation/CryptoUtility.h"
#include "tests/services/PlayerServices.h"
#include <gtest/gtest.h>

namespace zarn {

TEST(BuildConfig, DevelopersCanReadThePlayersFilesOfEarlierVersions)
{
    const engine::LogCapture log;
    const auto config = engine::Record<BuildConfig>::ReadFile(std::string(CONTENT_FOLDER + "/") + BuildConfig::ConfigFile);
    EXPECT_FALSE(log.Has(engine::LogLevel::Warning, ""));

    // Written with the settings of today, for the player "Local-1".
    const CryptoUtility::Bytes file{0xb2, 0x42, 0xf9, 0xb7, 0x45, 0x26, 0xf1, 0x97, 0x00, 0xa8, 0x67, 0xec, 0xe1, 0x3e, 0xe4, 0x5d};
    // The password is the player's name followed by the configured key. Changing playerFileKey or
    // playerFileSalt therefore fails here, as it would make such files unreadable.
    const CryptoUtility::Bytes clear = CryptoUtility("Local-1" + config.playerFileKey, config.playerFileSalt).Decrypt(file, 0);
    EXPECT_EQ(std::string(clear.begin(), clear.end()), "{\"coins\": 12}");
}

TEST(BuildConfig, WithoutItsFileTheVersionIsThatOfTheProgram)
{
    const engine::TemporaryFolder folder;
    const std::string file = folder.GetPath() + "/gameConfig.json";
    // The file does not exist yet. Once it does, a field it leaves out gets its default, which is
    // why the version below is 0.0.0.
    EXPECT_NE(BuildConfig::Load(file).buildVersion, "0.0.0");
    engine::WriteFileSafely(file, R"({"environment": "stage"})");
    const BuildConfig config = BuildConfig::Load(file, true);
    EXPECT_EQ(config.ToString(),
        "cheats: True\nversion: 0.0.0\ncommit: unknown\nenvironment: stage\nprovider: Simulator\nbundleIdentifier: game.velkor.zarn\nautomated: "
        "False\n");
    EXPECT_EQ(config.GetEnvironmentFacebookAppIndex(), 2);

    // Whoever reads the log must not be told otherwise.
    const engine::LogCapture log;
    // The second argument decides about cheats, not the file.
    EXPECT_FALSE(BuildConfig::Load(file, false).cheatsEnabled);
    EXPECT_TRUE(log.Has(engine::LogLevel::Info, "cheats: False"));
}

}
