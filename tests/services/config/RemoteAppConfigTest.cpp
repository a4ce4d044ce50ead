/*
 * Checks how the configuration is chosen at login and how a version that is too old is held back.
 * The fixture wires a RemoteAppConfig by hand, without a network: a test writes files into the
 * user's folder, sends the login signal and reads the result. The last test runs a whole
 * CloudPlayer instead, and shows that what was fetched in one start still decides the next one
 * offline.
 */
#include "services/config/RemoteAppConfig.h"
#include "engine/core/Files.h"
#include "engine/core/TemporaryFolder.h"
#include "services/IServiceScreens.h"
#include "services/ServiceSignals.h"
#include "tests/services/backend/CloudPlayer.h"
#include <gtest/gtest.h>

namespace zarn {

namespace {

class ShownScreens : public IServiceScreens {
public:
    std::vector<std::string> storeAddresses;

    // A screen of another type makes any_cast throw, so a wrong screen fails the test. The
    // callback is left uncalled.
    void Show(std::any screen, engine::Callback<>) override { storeAddresses.push_back(std::any_cast<ForcedUpdateScreen>(screen).storeAddress); }
    bool CanOpen(const std::any&) const override { return true; }
};

// The configuration in a game without a network, version 1.4.2.
class RemoteAppConfigTest : public testing::Test {
protected:
    RemoteAppConfigTest()
    {
        // The services are offered before Inject looks for them, and Initialize comes last because
        // it needs what was injected.
        m_services.Offer(m_userFolder);
        m_services.Offer(m_build);
        m_services.Offer<IUserPrefs>(m_prefs);
        m_services.Offer<IServiceScreens>(m_screens);
        m_config.Inject(m_services);
        m_config.Initialize();
    }

    // The signal alone sets off the loading, so sending it again makes the configuration read its
    // files once more.
    void LogIn() { m_runtime.GetSignals().Get<GameSignals::OnOrvelLogin>().Dispatch(m_orvel); }
    // The file name carries the build version with underscores, so it must agree with the 1.4.2 in
    // m_build.
    void WriteConfig(const std::string& json) { m_userFolder.Write(m_prefs.GetUserDataPath() + "/appConfig_1_4_2.json", json); }

    const RemoteAppConfigData m_shipped = RemoteAppConfigData::Load(CONTENT_FOLDER + "/balance");
    // The order matters: members are built from top to bottom, and the later ones are given the
    // earlier ones. m_config comes last and is therefore destroyed first, while what it uses still
    // exists.
    engine::TemporaryFolder m_folder;
    engine::Runtime m_runtime;
    engine::UserFolder m_userFolder{m_folder.GetPath()};
    engine::Preferences m_device{m_runtime, m_userFolder};
    BuildConfig m_build{.buildVersion = "1.4.2", .playerFileKey = "key", .playerFileSalt = "salt"};
    UserPrefs m_prefs{m_runtime, m_userFolder, m_device, m_build};
    ShownScreens m_screens;
    TestOrvel m_orvel{m_runtime};
    engine::Container m_services;
    RemoteAppConfig m_config{m_runtime, m_shipped};
};

}

TEST_F(RemoteAppConfigTest, AnnouncesWhatWasFetchedEarlierOrWhatCameWithTheGame)
{
    int announcements = 0;
    const engine::Connection counting = m_runtime.GetSignals().Get<GameSignals::AllConfigsReady>().Listen([&] { announcements++; });
    EXPECT_FALSE(m_config.IsConfigsLoaded());
    LogIn();
    EXPECT_TRUE(m_config.IsConfigsLoaded());
    EXPECT_EQ(m_config.GetGameConfigInstance().GetConfigData(), m_shipped.gameConfig);

    // Names a single field of one section, next to a null section and an unknown key, neither of
    // which may spoil the rest.
    WriteConfig(R"({"gameConfig": {"fbRewardBucket": "fetched"}, "DailyQuests": null, "unknown": 1})");
    LogIn();
    EXPECT_EQ(m_config.GetGameConfigInstance().GetData().fbRewardBucket, "fetched");
    EXPECT_EQ(m_config.GetGameConfigInstance().GetData().lives.refillCost, m_shipped.gameConfig->lives.refillCost) << "nobody has named it";
    // A field missing from a named section comes from the shipped configuration, but a section
    // that is missing altogether stays without data.
    EXPECT_FALSE(m_config.GetRewardConfigInstance().HasConfigData());

    const engine::LogCapture log;
    // A lone brace is not valid JSON. The warning is all that comes of it, and the values fetched
    // before stay.
    m_config.SetFromJson("{");
    EXPECT_TRUE(log.Has(engine::LogLevel::Warning, "Invalid RemoteAppConfigData : "));
    EXPECT_EQ(m_config.GetGameConfigInstance().GetData().fbRewardBucket, "fetched");
    EXPECT_EQ(announcements, 3);
}

TEST_F(RemoteAppConfigTest, HoldsAVersionThatIsTooOld)
{
    const engine::LogCapture log;
    // 1.4.2 is below 1.10.0, since 4 is less than 10, and "all" takes in whatever channel the
    // build has.
    m_userFolder.Write(RemoteAppConfig::FORCED_VERSIONS_FILE_NAME,
        R"({"stores": [{"distributionChannel": "velkor", "address": "store"}], "minVersions": [{"version": "1.10.0", "distributionChannels": ["all"]}]})");
    LogIn();
    EXPECT_FALSE(m_config.IsConfigsLoaded());
    EXPECT_EQ(m_screens.storeAddresses, std::vector<std::string>{"store"});
    EXPECT_EQ(m_config.GetStatus(), "m_fetchingConfigs: False\nm_fetchingForcedVersions: False\nm_forcedVersion: False\n");
    // A list that makes no sense changes nothing.
    m_config.SetForcedVersionsData("<html>");
    EXPECT_FALSE(m_config.IsConfigsLoaded());
    // The list is read again at the next login. An empty object sets no minimum, so the same
    // version now passes.
    m_userFolder.Write(RemoteAppConfig::FORCED_VERSIONS_FILE_NAME, "{}");
    LogIn();
    EXPECT_TRUE(m_config.IsConfigsLoaded());
}

TEST(RemoteAppConfig, WhatWasFetchedAlsoHoldsWithoutANetwork)
{
    const engine::TemporaryFolder folder;
    CloudPlayer::Device device;
    device.cloud.configuration = R"({"gameConfig": {"fbRewardBucket": "fetched"}})";
    device.cloud.signature = "signed";
    const std::string versions = folder.GetPath() + "/served.json";
    device.cloud.files[RemoteAppConfig::FORCED_VERSIONS_FILE_NAME] = versions;
    // One whole start of the game, which returns false if the version is held back. The wait must
    // also end on the update screen, because the configuration does not count as loaded then. The
    // fetched values and their signature are expected either way.
    const auto start = [&] {
        CloudPlayer player(folder.GetPath(), device);
        const bool isReady
            = player.StepUntil([&] { return player.remoteConfig->IsConfigsLoaded() || player.screens.GetFirst<ForcedUpdateScreen>(); });
        EXPECT_TRUE(isReady);
        player.Step();
        EXPECT_EQ(player.config->GetFbRewardBucket(), "fetched");
        EXPECT_EQ(player.remoteConfig->GetConfigSignature(), "signed");
        return player.remoteConfig->IsConfigsLoaded();
    };
    engine::WriteFileSafely(versions, "{}");
    EXPECT_TRUE(start());
    engine::WriteFileSafely(versions, R"({"minVersions": [{"version": "1.0.0", "distributionChannels": ["all"]}]})");
    EXPECT_FALSE(start());
    // The cloud can no longer be asked, so this start depends on the list that the second one left
    // in the folder.
    device.cloud.isOnline = false;
    EXPECT_FALSE(start()) << "this version stays too old";
}

}
