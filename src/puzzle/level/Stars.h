#pragma once
#include "engine/core/Describe.h"

namespace zarn {

// The scores that earn a level's stars.
struct Stars {
    int oneStarScore = 0;
    int twoStarsScore = 0;
    int threeStarsScore = 0;

    // 0 to 3; a level without thresholds gives none.
    int GetStarRating(int score) const;
    bool IsValid() const { return oneStarScore < twoStarsScore && twoStarsScore < threeStarsScore; }
};
BOOST_DESCRIBE_STRUCT(Stars, (), (oneStarScore, twoStarsScore, threeStarsScore))

}
