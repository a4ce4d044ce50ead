/*
 * Turns a score into zero to three stars, testing the highest threshold first.
 */
#include "puzzle/level/Stars.h"

namespace zarn {

int Stars::GetStarRating(int score) const
{
    if (threeStarsScore == 0)
        return 0;
    if (score >= threeStarsScore)
        return 3;
    if (score >= twoStarsScore)
        return 2;
    return score >= oneStarScore ? 1 : 0;
}

}
