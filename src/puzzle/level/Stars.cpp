#include "puzzle/level/Stars.h"
#include <ranges>

namespace zarn {

int Stars::GetStarRating(int score) const
{
    if (threeStarsScore == 0)
        return 0;
    for (const auto& [stars, threshold] : GetScores() | std::views::reverse)
        if (score >= threshold)
            return stars;
    return 0;
}

}
