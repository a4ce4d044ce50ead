#pragma once
#include "engine/core/Clock.h"
#include "engine/scene/Service.h"
#include "meta/quests/DailyQuest.h"
#include "meta/quests/DailyQuestGenerationConfig.h"
#include <functional>

namespace engine {
class Container;
class Runtime;
}

namespace zarn {

class AnalyticsEvents;
class FeatureUnlockConfig;
class ILocalization;
class IServiceScreens;
class IUserPrefs;
class RemoteAppConfig;
class ZarnInventory;
struct BuildConfig;
struct GameStateObject;
struct RemoteAppConfigData;

// Gives the player new tasks every day, watches them being done, and pays for them.
class QuestManager : public engine::Service {
public:
    using Quest = std::shared_ptr<QuestBase>;

    // What the player gets for a quest, besides experience.
    struct QuestCompleteResponse {
        CurrencyType currencyType = CurrencyType::Unknown;
        int currencyGained = 0;
    };

    QuestManager(engine::Runtime& runtime, const RemoteAppConfigData& shipped);
    void Inject(engine::Container& services);
    void Initialize();
    void Tick();

    // Of today: the daily quests, then the master quest.
    const std::vector<Quest>& GetQuests() const { return m_quests; }
    // Of earlier days, with a reward that still waits.
    const std::vector<Quest>& GetPendingQuests() const { return m_pendingQuests; }
    // None when there is no such quest.
    Quest GetQuestByType(QuestType questType) const;
    Quest GetActiveQuestByType(QuestType questType) const;
    engine::UtcTime GetNextDailyQuestCreateTime() const { return m_nextDailyQuestCreateTime; }
    void SetNextDailyQuestCreateTime(engine::UtcTime time) { m_nextDailyQuestCreateTime = time; }

    bool FeatureUnlocked() const;
    bool HasUnrewardedQuests() const;
    bool HasUnrewardedDailyQuests() const;
    bool HasPendingQuests() const { return !m_pendingQuests.empty(); }
    // There are new quests that the player has not seen yet.
    bool GetHasRefreshedQuests() const { return m_hasRefreshedQuests; }
    void SetHasRefreshedQuests(bool hasRefreshed);
    bool HasQuestChangesAvailable() const { return m_hasRefreshedQuests || HasUnrewardedQuests(); }

    // For every tile that leaves the grid of a level.
    void HandleTileDestroyed(TileObjectType objType);
    // Pays the reward. Calls one of the two, with what the player got or with what is wrong.
    void CompleteQuest(Quest quest, const std::function<void(const std::vector<QuestCompleteResponse>&)>& onSuccess,
        const std::function<void(const std::string&)>& onFailure);

    void GenerateNewQuests();
    void AddQuest(Quest quest);
    void Clear();
    void SetQuestState(QuestBase& quest, QuestState newState, bool forceNotify);

    void LoadConfig(const RemoteAppConfig& remoteAppConfig);
    void Load();
    void Save();
    void SaveIfNeeded();

    // For development.
    void DebugComplete(QuestBase& quest);
    // For photographs of the screens.
    void SetNotificationsDisabled(bool areDisabled) { m_notificationsDisabled = areDisabled; }

private:
    void OnQuestCompleted(const QuestBase& quest);
    void OnLevelCompleted();
    void UpdateStates();
    bool IsNewDayDue() const;
    std::vector<QuestCompleteResponse> PayReward(const QuestBase& quest);
    void PayExperience(const QuestBase& quest);

    IUserPrefs* m_userPrefs = nullptr;
    const GameStateObject* m_gameStateObject = nullptr;
    const ILocalization* m_localization = nullptr;
    ZarnInventory* m_inventory = nullptr;
    const FeatureUnlockConfig* m_featureUnlockConfig = nullptr;
    AnalyticsEvents* m_analyticsEvents = nullptr;
    IServiceScreens* m_screens = nullptr;
    const BuildConfig* m_buildConfig = nullptr;

    DailyQuestGenerationConfig m_dailyQuestGenerationConfig;
    std::vector<Quest> m_quests;
    std::vector<Quest> m_pendingQuests;
    engine::UtcTime m_nextDailyQuestCreateTime;
    // Until the rules of the backend are known, no day begins.
    bool m_configLoaded = false;
    bool m_needSave = false;
    bool m_hasRefreshedQuests = false;
    bool m_notificationsDisabled = false;
    float m_delay = 1;
};

}
