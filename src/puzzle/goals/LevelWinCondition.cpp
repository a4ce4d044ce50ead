/*
 * Passes disposed tiles and the score on to a level's objectives, sums up what they report, and
 * keeps count of turns and power-ups. The objectives hold their own counts, so whether the level
 * is won is worked out afresh on each call.
 */
#include "puzzle/goals/LevelWinCondition.h"
#include "foundation/signals/ExtraTurnSource.h"
#include <algorithm>

namespace zarn {

bool LevelWinCondition::IsGameWon() const
{
    // Also true without any objectives, so they have to be added first.
    return std::ranges::all_of(m_objectives, [](const auto& objective) { return objective->IsCompleted(); });
}

int LevelWinCondition::GetItemsMissingFromObjectiveTarget() const
{
    // An objective beyond its target counts as 0 and cannot make up for another: 3 of 5 and 7 of 4
    // leave 2 missing.
    int missing = 0;
    for (const auto& objective : m_objectives)
        missing += std::max(objective->GetTarget() - objective->GetCurrent(), 0);
    return missing;
}

const ScrollLockProgress* LevelWinCondition::GetCurrentScrollLock() const
{
    for (const auto& objective : m_objectives)
        if (const auto* locks = dynamic_cast<const OpenAllLocksObjective*>(objective.get()))
            return locks->GetCurrentScrollLock();
    return nullptr;
}

void LevelWinCondition::SetScore(int score)
{
    m_score = score;
    for (const auto& objective : m_objectives)
        objective->SetScore(score);
}

void LevelWinCondition::ObjectDisposed(TileObject& t)
{
    for (const auto& objective : m_objectives)
        objective->ObjectDisposed(t);
}

void LevelWinCondition::OnExtraTurnsBought(int count, ExtraTurnSource source)
{
    // Turns count whatever their source. The statistics note just the two sources below.
    m_turnsBought += count;
    if (source == ExtraTurnSource::AdWhenOutOfMoves)
        m_statistics.moreTurnsFromAdUsageTimes++;
    if (source == ExtraTurnSource::GemsWhenOutOfMoves)
        m_statistics.moreTurnsWithGemsUsageTimes++;
}

void LevelWinCondition::ConsumeTurnBonus()
{
    // Cleared once added, so a second call changes nothing.
    m_turnsModified += m_pendingTurnBonus;
    m_pendingTurnBonus = 0;
}

int LevelWinCondition::GetPowerUpUseCount(PowerUp powerUp) const
{
    // The operator [] would insert an entry and cannot be used in a const method.
    const auto used = m_powerUpsUsed.find(powerUp);
    return used == m_powerUpsUsed.end() ? 0 : used->second;
}

}
