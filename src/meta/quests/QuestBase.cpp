/*
 * Holds what all quests share: the step from active to completed, the share that is done, and
 * whether a reward waits.
 */
#include "meta/quests/QuestBase.h"
#include "engine/core/SignalHub.h"
#include "services/ServiceSignals.h"

namespace zarn {

bool QuestBase::IsRewardWaiting() const
{
    return (state == QuestState::Completed || state == QuestState::Pending) && CalculateIsCompleted();
}

float QuestBase::CalculatePercentageCompleted() const
{
    float sum = 0;
    for (const std::unique_ptr<QuestObjective>& objective : objectives)
        sum += objective->GetShare();
    // Objectives weigh the same: shares of 1 and 0.5 give 0.75.
    return objectives.empty() ? 0 : sum / static_cast<float>(objectives.size());
}

std::string QuestBase::GetDisplayName() const { return std::string(engine::GetEnumeratorName(questType)); }

void QuestBase::CheckIfCompleted(engine::SignalHub& signals)
{
    if (state != QuestState::Active || !CalculateIsCompleted())
        return;
    // Set before the signal, so that listeners see the new state and a nested check cannot report
    // the quest twice.
    state = QuestState::Completed;
    signals.Get<GameSignals::QuestCompleted>().Dispatch(*this);
}

void QuestBase::DebugComplete(engine::SignalHub& signals)
{
    for (const std::unique_ptr<QuestObjective>& objective : objectives)
        objective->progress = objective->count;
    CheckIfCompleted(signals);
}

}
