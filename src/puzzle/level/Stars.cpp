#include "puzzle/level/Stars.h"

namespace zarn {

int Stars::GetStarRating(int score) const
{
    if (threeStarsScore == 0)
        return 0;
    return (score >= oneStarScore ? 1 : 0) + (score >= twoStarsScore ? 1 : 0) + (score >= threeStarsScore ? 1 : 0);
}

}
