#pragma once
#include "meta/quests/DailyQuest.h"

namespace engine {
class Runtime;
}

namespace zarn {

class ILocalization;
class QuestManager;
struct DailyQuestConfig;
struct QuestData;

// Draws the quests of a new day.
class DailyQuestGenerator {
public:
    DailyQuestGenerator(engine::Runtime& runtime, QuestManager& questManager, const QuestData& config, const ILocalization& localization);

    // Adds them to the manager, which has none left of the day before. No two of them ask for the same tiles, so there can be fewer than
    // the configuration wants.
    void GenerateQuests(bool giveXp);
    std::unique_ptr<DailyQuest> CreateDailyQuestPop(const DailyQuestConfig& config) const;
    std::unique_ptr<DailyMasterQuest> CreateMasterQuest(int goalCount, const QuestData& config, bool giveXp) const;
    // Every wildcard gives way to the types that it stands for.
    static std::vector<TileObjectType> FilterTileObjectTypes(const std::vector<TileObjectType>& types);

private:
    std::unique_ptr<DailyQuest> DrawQuest(int difficulty) const;
    bool IsAlreadyAskedFor(const QuestBase& quest) const;
    void Begin(QuestBase& quest) const;

    engine::Runtime& m_runtime;
    QuestManager& m_questManager;
    const QuestData& m_config;
    const ILocalization& m_localization;
};

}
