/*
 * Counts progress for the two kinds of quest: daily quests advance by destroyed tiles, the master
 * quest by completed daily quests. Both then call CheckIfCompleted, which changes the state and
 * sends the signal.
 */
#include "meta/quests/DailyQuest.h"
#include "engine/core/RecordCode.h"

template struct engine::Record<zarn::DailyQuest>;
template struct engine::Record<zarn::DailyMasterQuest>;

namespace zarn {

bool DailyQuest::CalculateIsCompleted() const
{
    int missing = 0;
    for (const std::unique_ptr<QuestObjective>& objective : objectives)
        missing += objective->count - objective->progress;
    return missing == 0;
}

bool DailyQuest::HandleObjectDestroyed(TileObjectType objType, engine::SignalHub& signals)
{
    bool hasProgressed = false;
    // The call stands before the ||, so that later objectives still count the tile after one has
    // progressed.
    for (const std::unique_ptr<QuestObjective>& objective : objectives)
        hasProgressed = objective->HandleObjectDestroyed(objType) || hasProgressed;
    CheckIfCompleted(signals);
    return hasProgressed;
}

bool DailyMasterQuest::CalculateIsCompleted() const { return !objectives.empty() && objectives.front()->IsCompleted(); }

bool DailyMasterQuest::HandleQuestCompleted(const QuestBase& quest, engine::SignalHub& signals)
{
    // The master quest's own completion must not count towards itself.
    if (quest.questType != QuestType::Daily || objectives.empty())
        return false;
    objectives.front()->SetProgress(objectives.front()->progress + 1);
    CheckIfCompleted(signals);
    return true;
}

}
