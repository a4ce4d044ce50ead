/*
 * Keeps the score of a level from the events of its turns. TurnStarted clears the counters,
 * launches and disposed objects then add points and fill them, and TurnEnded turns them into
 * bonuses. Points run through AddScore into the total, and ScoreObject also writes them on the
 * object. The score at the end of one turn is kept to measure what the next one gains.
 * OnGameCompleted adds the reward for unused turns last.
 */
#include "puzzle/goals/ZarnLevelWinCondition.h"
#include "engine/core/SignalHub.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/config/GameData.h"
#include "puzzle/goals/ScrollLockProgress.h"
#include "puzzle/level/Level.h"
#include "puzzle/objects/blocks/TurnBonusBubble.h"
#include "puzzle/playfield/Playfield.h"
#include "puzzle/playfield/ShotPath.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"

namespace zarn {

namespace {

// The last one that is reached counts, in the order of the table.
int GetBonus(const std::vector<BonusThreshold>& bonuses, int count)
{
    // With thresholds 5 and 10, a count of 12 passes both and gets the second bonus; a count of 4
    // gets 0. The table must rise, or a lower threshold further down would win.
    int bonus = 0;
    for (const BonusThreshold& entry : bonuses)
        if (count >= entry.threshold)
            bonus = entry.bonus;
    return bonus;
}

// Large blockers count once, by their first cell.
bool IsLaterCell(const TileObject& t) { return t.IsGrouped() && IsMultiTileType(t.GetTileObjectType()) && t.GetIndexInGroup() != 0; }

}

ZarnLevelWinCondition::ZarnLevelWinCondition(const Level& level, const GameData& gameData, Playfield& playfield)
    : LevelWinCondition(level.turns)
    , m_gameData(gameData)
    , m_playfield(playfield)
    , m_levelObjectiveType(level.levelObjectiveType)
{
}

void ZarnLevelWinCondition::TurnStarted()
{
    m_firstObjectOfMatch = nullptr;
    m_matchCount = 0;
    m_disconnectCount = 0;
}

void ZarnLevelWinCondition::BubbleLaunched(const ShotPath& path, ShotLaunchReason reason)
{
    if (reason != ShotLaunchReason::BubbleShotBasic)
        return;
    for (const PathPoint& point : path.GetPathPoints()) {
        if (point.pathEvent == PathEvent::Bounce)
            AddScore(m_gameData.scoringConfig.scorePerBounce);
        if (point.pathEvent == PathEvent::EnterPortal)
            AddScore(m_gameData.scoringConfig.scorePerPortalActivation);
    }
}

void ZarnLevelWinCondition::ObjectDisposed(TileObject& t)
{
    LevelWinCondition::ObjectDisposed(t);

    const ZarnScoringConfig& scoring = m_gameData.scoringConfig;
    const TileObjectType type = t.GetTileObjectType();
    // Extra turns are looked at before the returns below, so a matched bubble can grant them too.
    if (const auto* bonus = dynamic_cast<const TurnBonusBubble*>(&t);
        bonus && HasAny(t.GetDisposeReason(), m_gameData.engineConfig.turnBonusCondition))
        AddPendingTurnBonus(bonus->GetTurnsToAdd());

    if (t.GetDisposeReason() == DisposeReasons::Matched)
        return ScoreMatch(t);
    // When the cells of a large blocker drop one by one, this keeps it from raising the drop count
    // and scoring again for each.
    if (IsLaterCell(t))
        return;
    if (t.GetDisposeReason() == DisposeReasons::Disconnected) {
        m_disconnectCount++;
        return ScoreObject(t, IsBasicBubbleOrRainbowBubble(type) ? scoring.scorePerDroppedBubble : scoring.CalculateScoreForDestroyedObject(t));
    }
    // Secondary types earn nothing here, but a disconnected one has already been scored above.
    if (!IsSecondaryType(type))
        ScoreObject(t, scoring.CalculateScoreForDestroyedObject(t));
}

void ZarnLevelWinCondition::ScoreMatch(TileObject& t)
{
    m_matchCount++;
    if (!m_firstObjectOfMatch)
        m_firstObjectOfMatch = &t;
    // A secondary type still counts towards the match bonus, though it brings no points of its
    // own.
    if (!IsSecondaryType(t.GetTileObjectType()))
        ScoreObject(t, m_gameData.scoringConfig.scorePerPoppedBubble);
}

void ZarnLevelWinCondition::ScoreObject(TileObject& t, int points)
{
    t.SetScore(points);
    AddScore(points);
}

void ZarnLevelWinCondition::TurnEnded()
{
    // The order matters: the bonuses must be in the score before the combo is chosen, and the old
    // score may only be replaced afterwards. From 1000, a turn with 300 points and a bonus of 200
    // is judged by 500.
    AddTurnBonuses();
    CelebrateCombo();
    m_previousScore = GetScore();
    // The flag is never cleared, so the signal goes out at most once, and not at all for a game
    // already won.
    if (m_isCloseToFinishing || IsGameWon() || !IsCloseToFinishing())
        return;
    m_isCloseToFinishing = true;
    m_playfield.GetSignals().Get<GameSignals::CloseToLevelEndReached>().Dispatch();
}

void ZarnLevelWinCondition::AddTurnBonuses()
{
    const int matchBonus = GetBonus(m_gameData.scoringConfig.matchBonuses, m_matchCount);
    // The points rise from the first bubble of the match.
    if (m_firstObjectOfMatch && matchBonus > 0) {
        // This changes only the points on the object; the total gets the bonus below. The object
        // was disposed of earlier in the turn and must still exist here.
        m_firstObjectOfMatch->SetScore(m_firstObjectOfMatch->GetScore() + matchBonus);
        m_firstObjectOfMatch = nullptr;
    }
    AddScore(matchBonus + GetBonus(m_gameData.scoringConfig.dropBonuses, m_disconnectCount));
}

void ZarnLevelWinCondition::CelebrateCombo()
{
    const int gained = GetScore() - m_previousScore;
    const Combo* best = nullptr;
    // Finds the highest threshold within the gain, whatever the order; among equals the later one
    // wins. With 0, 500 and 1000, a gain of 700 picks 500, while a gain of 300 picks 0 and is not
    // celebrated.
    for (const Combo& combo : m_gameData.scoringConfig.combos)
        if (combo.scoreThreshold <= gained && (!best || combo.scoreThreshold >= best->scoreThreshold))
            best = &combo;
    if (best && best->scoreThreshold > 0)
        m_playfield.GetEvents().ComboAchieved(*best);
}

bool ZarnLevelWinCondition::IsCloseToFinishing() const
{
    const ZarnScoringConfig& scoring = m_gameData.scoringConfig;
    const int missing = GetItemsMissingFromObjectiveTarget();
    if (m_levelObjectiveType != LevelObjectiveType::OpenAllLocks)
        return scoring.GetCloseToLevelEndMessageThreshold(m_levelObjectiveType) >= missing;

    const ScrollLockProgress* lock = GetCurrentScrollLock();
    // With more than one lock missing the end is still far, however little the current one needs.
    // Only the last lock is judged, by the threshold of the level goal that matches its own.
    if (missing > 1 || !lock)
        return false;
    const LevelObjectiveType sameGoal = ObjectiveMethods::ToCorrespondingLevelObjectiveType(lock->GetLockObjective());
    return scoring.GetCloseToLevelEndMessageThreshold(sameGoal) >= lock->GetMissingFromTarget();
}

void ZarnLevelWinCondition::OnGameCompleted()
{
    // Three turns left at 500 points each would add 1500. This must come before the score is
    // marked as final.
    AddScore(GetRemainingTurnCount() * m_gameData.scoringConfig.bonusPerRemainingTurn);
    SetFinalScoreCalculated();
}

}
