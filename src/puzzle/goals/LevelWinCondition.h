#pragma once
#include "puzzle/goals/LevelObjective.h"
#include <map>
#include <memory>

namespace zarn {

class ShotPath;
enum class ExtraTurnSource;
enum class PowerUp;
enum class ShotLaunchReason;

// What happened in a level besides the score. The rules and the input count it, statistics read it.
struct LevelStatistics {
    int moreTurnsWithGemsUsageTimes = 0;
    int moreTurnsFromAdUsageTimes = 0;
    int moreTurnsOfferCount = 0;
    int autoAimAssistedShotsFired = 0;
    // Aimed above the catapult, or pulled back below it.
    int shotsAboveCatapultCount = 0;
    int shotsBelowCatapultCount = 0;

    int tirloBoosterChargeCount = 0;
    int tirloBoosterUseCount = 0;
    int tirloInstantChargeCount = 0;
    int grobBoosterChargeCount = 0;
    int grobBoosterUseCount = 0;
    int grobInstantChargeCount = 0;
};

// Keeps a level's objectives, score and turns, and tells whether it is won.
class LevelWinCondition {
public:
    explicit LevelWinCondition(int levelTurnsLimit)
        : m_levelTurnsLimit(levelTurnsLimit)
    {
    }
    virtual ~LevelWinCondition() = default;

    void AddObjective(std::unique_ptr<LevelObjective> objective) { m_objectives.push_back(std::move(objective)); }
    const std::vector<std::unique_ptr<LevelObjective>>& GetObjectives() const { return m_objectives; }
    // Every objective is met.
    bool IsGameWon() const;
    int GetItemsMissingFromObjectiveTarget() const;
    // None in a level that is not about locks, or when all are open.
    const ScrollLockProgress* GetCurrentScrollLock() const;

    int GetScore() const { return m_score; }
    void SetScore(int score);
    // Whether the turns left over are in the score.
    bool IsFinalScoreCalculated() const { return m_finalScoreCalculated; }

    // What happens in the level, in the order in which a turn tells it.
    virtual void TurnStarted() { }
    virtual void BubbleLaunched(const ShotPath&, ShotLaunchReason) { }
    virtual void ObjectDisposed(TileObject& t);
    virtual void TurnEnded() { }
    virtual void OnGameCompleted() { }

    int GetRemainingTurnCount() const { return GetTotalTurnsLimit() - m_turnsUsed; }
    int GetTotalTurnsLimit() const { return m_levelTurnsLimit + m_turnsModified + m_turnsBought; }
    // Of the level itself.
    int GetLevelTurnsLimit() const { return m_levelTurnsLimit; }
    int GetTurnsUsed() const { return m_turnsUsed; }
    int GetTurnsModified() const { return m_turnsModified; }
    int GetTurnsBought() const { return m_turnsBought; }
    void TurnConsumed() { m_turnsUsed++; }
    // The level itself gives them.
    void AddExtraTurns(int count) { m_turnsModified += count; }
    void OnExtraTurnsBought(int count, ExtraTurnSource source);

    // Turns from bonus bubbles count once the player has seen the bubbles go.
    bool HasPendingTurnBonus() const { return m_pendingTurnBonus > 0; }
    void ConsumeTurnBonus();

    void OnPowerUpConsumed(PowerUp powerUp) { m_powerUpsUsed[powerUp]++; }
    int GetPowerUpUseCount(PowerUp powerUp) const;
    LevelStatistics& GetStatistics() { return m_statistics; }
    const LevelStatistics& GetStatistics() const { return m_statistics; }

protected:
    void AddPendingTurnBonus(int turns) { m_pendingTurnBonus += turns; }
    void SetFinalScoreCalculated() { m_finalScoreCalculated = true; }

private:
    std::vector<std::unique_ptr<LevelObjective>> m_objectives;
    std::map<PowerUp, int> m_powerUpsUsed;
    LevelStatistics m_statistics;
    int m_score = 0;
    bool m_finalScoreCalculated = false;
    int m_levelTurnsLimit;
    int m_turnsModified = 0;
    int m_turnsBought = 0;
    int m_turnsUsed = 0;
    int m_pendingTurnBonus = 0;
};

}
