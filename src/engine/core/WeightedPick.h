#pragma once
#include <functional>
#include <iterator>

namespace engine {

// Picks from a list by weight: what weighs twice as much comes twice as often. An empty list gives its end.
//
//     const auto gift = PickByWeight(random, gifts, &Gift::weight);
//
// The source of chance is any that has Range(min, max). The last item owns the lowest numbers: levels that are played again depend on it.
template <class Source, class List, class Weigh> auto PickByWeight(Source& random, List& list, Weigh weigh)
{
    int left = 0;
    for (const auto& item : list)
        left += std::invoke(weigh, item);
    const int drawn = random.Range(0, left);
    auto picked = std::begin(list);
    for (; picked != std::end(list); picked++) {
        left -= std::invoke(weigh, *picked);
        if (drawn >= left)
            break;
    }
    return picked;
}

}
