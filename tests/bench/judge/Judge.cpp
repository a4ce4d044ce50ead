/*
 * Plays one level many times with imagined players and turns the results into star scores, a
 * fitting number of moves or a lowest score. Play is the base of the rest: FindMoves repeats it
 * with other numbers of moves, and FindLeastScore runs it with a goal out of reach. A player's
 * beginning and seed follow from their index alone, so it does not matter which thread plays whom.
 * The threads share a counter and write to separate elements.
 */
#include "tests/bench/judge/Judge.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "tests/bench/judge/HeadlessLevel.h"
#include "tests/bench/judge/ImaginedPlayer.h"
#include <algorithm>
#include <atomic>
#include <cmath>
#include <limits>
#include <thread>

namespace zarn {

namespace {

// The game begins a level in as many ways, one for each second of a minute.
constexpr int BEGINNINGS = 60;
// Nobody plays one level for longer.
constexpr int MOST_MOVES = 90;
constexpr int STAR_STEP = 100;

struct Play {
    bool isWon = false;
    bool isStranded = false;
    int score = 0;
};

Play PlayOnce(const Level& level, const GameData& gameData, const LevelCharacters& characters, int beginning, int player)
{
    HeadlessLevel played(level, gameData, characters, beginning);
    const bool isStranded = !ImaginedPlayer(played, player).Play();
    return {.isWon = played.GetLogic().IsGameCompleted(), .isStranded = isStranded, .score = played.GetLogic().GetWinCondition().GetScore()};
}

}

Stars Outcome::GetStars(const Level& level) const
{
    if (scores.empty())
        return level.stars;
    // The scores are sorted, so this picks the one a third or two thirds of the way up and rounds
    // it down to a full step. With 10 winners the indices are 3 and 6, and 1270 becomes 1200.
    const auto getScore = [this](std::size_t third) { return scores[third * (scores.size() - 1) / 3] / STAR_STEP * STAR_STEP; };
    Stars stars;
    // Somebody will be less lucky than anybody here, and still win.
    stars.oneStarScore
        = level.levelObjectiveType == LevelObjectiveType::ScoreLimit ? level.stars.oneStarScore : scores.front() / 2 / STAR_STEP * STAR_STEP;
    // Keeps the three scores at least a step apart even when the winners scored alike: if all have
    // 1000, the stars come at 500, 1000 and 1100.
    stars.twoStarsScore = std::max(getScore(1), stars.oneStarScore + STAR_STEP);
    stars.threeStarsScore = std::max(getScore(2), stars.twoStarsScore + STAR_STEP);
    return stars;
}

Outcome Judge::Play(Level level, const LevelCharacters& characters, int moves) const
{
    level.turns = moves;
    std::vector<zarn::Play> plays(static_cast<std::size_t>(m_players));
    std::atomic<int> next = 0;
    const auto work = [&] {
        for (int i = next++; i < m_players; i = next++)
            plays[static_cast<std::size_t>(i)] = PlayOnce(level, m_gameData, characters, i % BEGINNINGS, m_seed * m_players + i);
    };
    {
        // Leaving this block joins the threads, so the plays are complete before they are counted.
        std::vector<std::jthread> threads;
        for (unsigned i = 0; i < std::thread::hardware_concurrency(); i++)
            threads.emplace_back(work);
    }
    Outcome outcome{.players = m_players};
    for (const zarn::Play& play : plays) {
        if (play.isWon)
            outcome.scores.push_back(play.score);
        if (play.isStranded)
            outcome.strandedScores.push_back(play.score);
    }
    std::ranges::sort(outcome.scores);
    std::ranges::sort(outcome.strandedScores);
    return outcome;
}

int Judge::FindMoves(const Level& level, const LevelCharacters& characters, int planToWin) const
{
    const auto getMissing = [&](int moves) { return planToWin - Play(level, characters, moves).GetWinRate(); };
    // Twice as far as chance leads on average.
    const double chance = 2 * std::sqrt(planToWin * (100.0 - planToWin) / m_players);
    int moves = level.turns;
    double missing = getMissing(moves);
    // With a plan of 50 and 200 players, chance is about 7, so a win rate from 43 to 57 keeps the
    // level's own moves.
    if (std::abs(missing) <= chance)
        return moves;
    for (const int step = missing > 0 ? 1 : -1; moves + step > 0 && moves + step <= MOST_MOVES; moves += step) {
        const double next = getMissing(moves + step);
        // The sign has turned, so the plan lies between the two numbers of moves, and the nearer
        // one is taken. If 12 percent were missing and now 3 are too many, the new number wins.
        if (next * step <= 0)
            return std::abs(next) < std::abs(missing) ? moves + step : moves;
        missing = next;
    }
    return moves;
}

int Judge::FindLeastScore(Level level, const LevelCharacters& characters) const
{
    // No score reaches this goal, so players go on until moves or targets run out. It is also the
    // result when nobody is stranded, which leaves a caller's minimum as it was.
    level.stars.oneStarScore = std::numeric_limits<int>::max();
    const Outcome outcome = Play(level, characters, MOST_MOVES);
    return outcome.strandedScores.empty() ? level.stars.oneStarScore : outcome.strandedScores.front();
}

}
