#pragma once
#include "foundation/IGameRandom.h"
#include <cstddef>
#include <utility>

namespace zarn {

// All of these need at least one element and throw otherwise. A pick takes exactly one number from the random source,
// even when there is nothing to choose.
template <class List> auto& PickRandom(List& list, IGameRandom& random)
{
    return list.at(static_cast<std::size_t>(random.Range(0, static_cast<int>(list.size()))));
}

template <class List> typename List::value_type TakeElementAt(List& list, int index)
{
    auto taken = std::move(list.at(static_cast<std::size_t>(index)));
    list.erase(list.begin() + index);
    return taken;
}

template <class List> typename List::value_type TakeRandomElement(List& list, IGameRandom& random)
{
    return TakeElementAt(list, random.Range(0, static_cast<int>(list.size())));
}

}
