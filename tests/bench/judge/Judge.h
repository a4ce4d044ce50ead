#pragma once
#include "puzzle/config/GameData.h"
#include "puzzle/level/Level.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include <vector>

namespace zarn {

// How a level went for many players who had the same friends and the same number of moves.
struct Outcome {
    int players = 0;
    // Of those who won, the lowest first.
    std::vector<int> scores = {};
    // Of those who had moves left, but nothing to shoot at; the lowest first.
    std::vector<int> strandedScores = {};

    // In percent.
    double GetWinRate() const { return 100.0 * static_cast<double>(scores.size()) / players; }
    // Scores for stars: every victory earns one; of three winners one gets two, and one gets all three.
    Stars GetStars(const Level& level) const;
};

// Lets many imagined players play one level, on all cores at once. The same seed always gives the same outcome.
class Judge {
public:
    Judge(const GameData& gameData, int players, int seed)
        : m_gameData(gameData)
        , m_players(players)
        , m_seed(seed)
    {
    }

    Outcome Play(Level level, const LevelCharacters& characters, int moves) const;
    // The moves with which the share of winners comes closest to the plan. The level's own stay where chance could explain the difference.
    int FindMoves(const Level& level, const LevelCharacters& characters, int planToWin) const;
    // For a level won by points: what its board brings to the least lucky player. No goal should lie above that.
    int FindLeastScore(Level level, const LevelCharacters& characters) const;

private:
    const GameData& m_gameData;
    int m_players;
    int m_seed;
};

}
