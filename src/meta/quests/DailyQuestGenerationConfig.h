#pragma once
#include "meta/quests/QuestBase.h"
#include "puzzle/tiles/StoredTileType.h"
#include "services/config/OrvelConfig.h"

namespace zarn {

// A quest of this difficulty is to be in every batch.
struct DailyQuestPickingParams {
    int difficulty = 0;
};
BOOST_DESCRIBE_STRUCT(DailyQuestPickingParams, (), (difficulty))

// One quest of the pool.
struct DailyQuestConfig {
    std::string questId = {};
    // The key of a text with a place for the target.
    std::string questName = {};
    int difficulty = 0;
    QuestObjectiveType objectiveType = QuestObjectiveType::Destroy;
    int targetAmount = 0;
    std::vector<StoredTileType> validGameObjects = {};
    std::vector<QuestRewardItem> rewards = {};
    std::string iconId = {};
};
BOOST_DESCRIBE_STRUCT(DailyQuestConfig, (), (questId, questName, difficulty, objectiveType, targetAmount, validGameObjects, rewards, iconId))

struct QuestData {
    // When the next batch comes, in seconds after midnight UTC.
    int questsRegenTime = 14400;
    int masterQuestRewardAmount = 0;
    CurrencyType masterQuestRewardType = CurrencyType::Unknown;
    std::string masterQuestIconId = {};
    int dailyQuestXP = 0;
    int masterQuestXP = 0;
    std::vector<DailyQuestPickingParams> questsToPick = {};
    std::vector<DailyQuestConfig> questConfigs = {};
};
BOOST_DESCRIBE_STRUCT(QuestData, (),
    (questsRegenTime, masterQuestRewardAmount, masterQuestRewardType, masterQuestIconId, dailyQuestXP, masterQuestXP, questsToPick, questConfigs))

class DailyQuestGenerationConfig : public ConfigSection<QuestData> {
public:
    using ConfigSection::ConfigSection;
    std::string_view GetRuleName() const override { return "Daily quests"; }
    std::string_view GetConfigName() const override { return "DailyQuests"; }
};

}
