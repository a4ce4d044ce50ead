#pragma once
#include "engine/core/Describe.h"
#include <array>
#include <utility>

namespace zarn {

// The scores that earn a level's stars.
struct Stars {
    int oneStarScore = 0;
    int twoStarsScore = 0;
    int threeStarsScore = 0;

    // Each number of stars with its score.
    std::array<std::pair<int, int>, 3> GetScores() const { return {{{1, oneStarScore}, {2, twoStarsScore}, {3, threeStarsScore}}}; }
    // 0 to 3; a level without thresholds gives none.
    int GetStarRating(int score) const;
    bool IsValid() const { return oneStarScore < twoStarsScore && twoStarsScore < threeStarsScore; }
};
BOOST_DESCRIBE_STRUCT(Stars, (), (oneStarScore, twoStarsScore, threeStarsScore))

}
