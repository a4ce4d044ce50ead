/*
 * Draws one quest for each configured difficulty and closes the batch with a master quest that
 * counts them. Each quest goes to the manager before the next is drawn, because the check for
 * repeated targets looks at the manager's list. The manager must have cleared its old quests and
 * set the next creation time beforehand, since that time becomes the end of every new quest.
 */
#include "meta/quests/DailyQuestGenerator.h"
#include "engine/core/Runtime.h"
#include "engine/core/TextFormatter.h"
#include "foundation/EngineRandom.h"
#include "foundation/ListExtensions.h"
#include "meta/quests/QuestManager.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "services/ILocalization.h"
#include <algorithm>

using namespace engine;

namespace zarn {

DailyQuestGenerator::DailyQuestGenerator(Runtime& runtime, QuestManager& questManager, const QuestData& config, const ILocalization& localization)
    : m_runtime(runtime)
    , m_questManager(questManager)
    , m_config(config)
    , m_localization(localization)
{
}

void DailyQuestGenerator::GenerateQuests(bool giveXp)
{
    int goalCount = 0;
    for (const DailyQuestPickingParams& slot : m_config.questsToPick) {
        std::unique_ptr<DailyQuest> quest = DrawQuest(slot.difficulty);
        // No candidate of this difficulty was left, so the batch becomes smaller.
        if (!quest)
            continue;
        quest->xpAmount = giveXp ? m_config.dailyQuestXP : 0;
        m_questManager.AddQuest(std::move(quest));
        // Counts only quests that were really added. With three slots and one of them unfilled,
        // the master quest asks for 2, so it can still be completed.
        goalCount++;
    }
    if (goalCount > 0)
        m_questManager.AddQuest(CreateMasterQuest(goalCount, m_config, giveXp));
    else
        LogError("Could not create any quests. The config is probably wrong.");
    LogInfo(FormatText("Generated {0} quests", goalCount));
}

std::unique_ptr<DailyQuest> DailyQuestGenerator::DrawQuest(int difficulty) const
{
    std::vector<const DailyQuestConfig*> candidates;
    for (const DailyQuestConfig& config : m_config.questConfigs)
        if (config.difficulty == difficulty)
            candidates.push_back(&config);

    EngineRandom random(m_runtime.GetRandom());
    while (!candidates.empty()) {
        // Each draw takes its candidate out of the list, so a rejected one is not tried again and
        // the loop ends.
        std::unique_ptr<DailyQuest> quest = CreateDailyQuestPop(*TakeRandomElement(candidates, random));
        if (!IsAlreadyAskedFor(*quest))
            return quest;
    }
    return nullptr;
}

bool DailyQuestGenerator::IsAlreadyAskedFor(const QuestBase& quest) const
{
    // One shared target is enough to reject the whole quest, whatever the amounts are.
    return std::ranges::any_of(m_questManager.GetQuests(), [&](const QuestManager::Quest& other) {
        return std::ranges::any_of(quest.GetObjectives(), [&](const auto& objective) {
            return std::ranges::any_of(other->GetObjectives(), [&](const auto& otherObjective) { return objective->TargetEquals(*otherObjective); });
        });
    });
}

std::unique_ptr<DailyQuest> DailyQuestGenerator::CreateDailyQuestPop(const DailyQuestConfig& config) const
{
    std::vector<TileObjectType> types;
    std::ranges::transform(config.validGameObjects, std::back_inserter(types), &StoredTileType::type);

    auto quest = std::make_unique<DailyQuest>();
    quest->uniqueId = config.questId;
    quest->iconId = config.iconId;
    // The finished text is kept in the quest, so a later change of language does not alter it.
    quest->dailyQuestDisplayName = FormatText(m_localization.GetString(config.questName), config.targetAmount);
    quest->objectives.push_back(std::make_unique<QuestDestroyObjective>(FilterTileObjectTypes(types), config.targetAmount));
    quest->rewardItems = config.rewards;
    Begin(*quest);
    return quest;
}

std::unique_ptr<DailyMasterQuest> DailyQuestGenerator::CreateMasterQuest(int goalCount, const QuestData& config, bool giveXp) const
{
    auto quest = std::make_unique<DailyMasterQuest>();
    quest->iconId = config.masterQuestIconId;
    quest->objectives.push_back(std::make_unique<QuestObjective>(goalCount));
    quest->rewardItems = {{config.masterQuestRewardType, config.masterQuestRewardAmount}};
    quest->xpAmount = giveXp ? config.masterQuestXP : 0;
    Begin(*quest);
    return quest;
}

// Quests of one batch share their end, which is the moment when the next batch is due.
void DailyQuestGenerator::Begin(QuestBase& quest) const
{
    quest.state = QuestState::Active;
    quest.startTime = m_runtime.GetClock().GetUtc();
    quest.endTime = m_questManager.GetNextDailyQuestCreateTime();
}

std::vector<TileObjectType> DailyQuestGenerator::FilterTileObjectTypes(const std::vector<TileObjectType>& types)
{
    std::vector<TileObjectType> filtered;
    for (const TileObjectType type : types) {
        // An ordinary type passes through as a list of one. Duplicates stay, for example when a
        // wildcard and one of its own types are both listed.
        const std::vector<TileObjectType> meant = IsAnyType(type) ? AnyTypeToTypeArray(type) : std::vector{type};
        filtered.insert(filtered.end(), meant.begin(), meant.end());
    }
    return filtered;
}

}
