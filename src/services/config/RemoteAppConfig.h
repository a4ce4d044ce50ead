#pragma once
#include "engine/scene/Service.h"
#include "services/config/ForcedVersions.h"
#include "services/config/RemoteAppConfigData.h"
#include <optional>
#include <string>

namespace engine {
class Container;
class Runtime;
class UserFolder;
}

namespace zarn {

class IServiceScreens;
class IUserPrefs;
class Orvel;

// The newest configuration that there is: that of the backend, that which was fetched earlier, or that which came with the game. It is
// looked for after every login, and everybody hears of it and takes their section. It also knows whether this version of the game is too
// old to be played.
class RemoteAppConfig : public engine::Service {
public:
    static constexpr const char* FORCED_VERSIONS_FILE_NAME = "forcedVersions.json";
    static constexpr const char* KeyLastConfigSignature = "LastConfigSignature";

    RemoteAppConfig(engine::Runtime& runtime, RemoteAppConfigData shipped);
    void Inject(engine::Container& services);
    void Initialize();

    // It looks for the newest one.
    bool IsFetching() const { return m_fetchingConfigs || m_fetchingForcedVersions; }
    // False meanwhile, and for as long as the player must install a newer version.
    bool IsConfigsLoaded() const { return !IsFetching() && !IsUpdateRequired(); }
    bool IsUpdateRequired() const { return !m_forcedVersion.empty(); }
    // For the log.
    std::string GetStatus() const;

    // Marks every operation, so that the server knows by which rules it was made. Empty as long as nothing was ever fetched.
    const std::string& GetConfigSignature() const { return m_configSignature; }
    const OrvelGameConfig& GetGameConfigInstance() const { return m_gameConfig; }
    const TutorialConfig& GetTutorialConfigInstance() const { return m_tutorialConfig; }
    const Nicknames& GetNicknamesInstance() const { return m_nicknames; }
    const PlayerProfileConfig& GetPlayerProfileConfigInstance() const { return m_playerProfileConfig; }
    const RewardConfig& GetRewardConfigInstance() const { return m_rewardConfig; }
    const GachaConfig& GetGachaConfigInstance() const { return m_gachaConfig; }
    const ShopConfig& GetShopConfigInstance() const { return m_shopConfig; }
    const OfferConfig& GetTargetedOfferConfig() const { return m_targetedOfferConfig; }
    const DailyQuestGenerationConfig& GetDailyQuestConfigInstance() const { return m_dailyQuestConfig; }
    const BadgeConfig& GetBadgeConfigInstance() const { return m_badgeConfig; }

    // Forgets everything; those who took their section keep it.
    void Reset();
    // What is known without the backend.
    void LoadLocalData();
    // Sections that the text does not have stay as they are.
    void SetFromJson(std::string_view json);
    void SetForcedVersionsData(std::string_view json);

private:
    void OnOrvelLogin(Orvel& orvel);
    void FetchConfigs(Orvel& orvel);
    void OnFetched(int login, const std::string& userId, const std::string& json, const std::string& signature);
    void FetchForcedVersions(Orvel& orvel);
    std::string GetLocalConfigFile(const std::string& userId) const;
    // None when there is no such file, or when it makes no sense.
    std::optional<RemoteAppConfigData> ReadLocalConfig() const;
    void Adopt(const RemoteAppConfigData& data);
    // Calls visit(section, its member of RemoteAppConfigData) for every section.
    template <class Visit> void ForEachInstance(Visit visit);

    const RemoteAppConfigData m_shipped;
    IUserPrefs* m_userPrefs = nullptr;
    IServiceScreens* m_screens = nullptr;
    engine::UserFolder* m_folder = nullptr;
    const BuildConfig* m_build = nullptr;
    std::string m_configSignature;
    OrvelGameConfig m_gameConfig{nullptr};
    TutorialConfig m_tutorialConfig{nullptr};
    Nicknames m_nicknames{nullptr};
    PlayerProfileConfig m_playerProfileConfig{nullptr};
    RewardConfig m_rewardConfig{nullptr};
    GachaConfig m_gachaConfig{nullptr};
    ShopConfig m_shopConfig{nullptr};
    OfferConfig m_targetedOfferConfig{nullptr};
    DailyQuestGenerationConfig m_dailyQuestConfig{nullptr};
    BadgeConfig m_badgeConfig{nullptr};
    std::optional<ForcedVersions> m_forcedVersionsData;
    // The one that the player must install; empty when this one is good enough.
    std::string m_forcedVersion;
    bool m_fetchingConfigs = true;
    bool m_fetchingForcedVersions = true;
    // Answers to what was asked at an earlier login come too late.
    int m_logins = 0;
};

}
