#pragma once
#include "puzzle/goals/LevelWinCondition.h"

namespace zarn {

class Playfield;
struct GameData;
struct Level;

// The game's score: points for all that goes, more for much in one turn, and for the turns left over.
class ZarnLevelWinCondition : public LevelWinCondition {
public:
    // The data lasts as long as the level.
    ZarnLevelWinCondition(const Level& level, const GameData& gameData, Playfield& playfield);

    void TurnStarted() override;
    void BubbleLaunched(const ShotPath& path, ShotLaunchReason reason) override;
    void ObjectDisposed(TileObject& t) override;
    void TurnEnded() override;
    void OnGameCompleted() override;

private:
    void AddScore(int points) { SetScore(GetScore() + points); }
    void ScoreMatch(TileObject& t);
    void ScoreObject(TileObject& t, int points);
    void AddTurnBonuses();
    void CelebrateCombo();
    bool IsCloseToFinishing() const;

    const GameData& m_gameData;
    Playfield& m_playfield;
    LevelObjectiveType m_levelObjectiveType;

    // In the present turn.
    int m_matchCount = 0;
    int m_disconnectCount = 0;
    TileObject* m_firstObjectOfMatch = nullptr;

    int m_previousScore = 0;
    bool m_isCloseToFinishing = false;
};

}
