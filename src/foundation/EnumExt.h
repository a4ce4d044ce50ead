#pragma once
#include "foundation/IGameRandom.h"
#include <algorithm>
#include <iterator>
#include <ranges>
#include <utility>
#include <vector>

// Questions to any sequence: lists, sets, maps. The answers are lists of their own.
namespace zarn::EnumExt {

template <class Sequence> using Element = std::ranges::range_value_t<Sequence>;
template <class Sequence> using Elements = std::vector<Element<Sequence>>;

// -1 when there is no such element.
template <class Sequence, class Predicate> int FindIndex(const Sequence& sequence, Predicate predicate)
{
    const auto found = std::ranges::find_if(sequence, predicate);
    return found == std::ranges::end(sequence) ? -1 : static_cast<int>(std::ranges::distance(std::ranges::begin(sequence), found));
}

// Takes exactly one number from the random source. Throws when there is nothing to pick.
template <class Sequence> Element<Sequence> PickRandom(const Sequence& sequence, IGameRandom& random)
{
    const Elements<Sequence> elements(std::ranges::begin(sequence), std::ranges::end(sequence));
    return elements.at(static_cast<std::size_t>(random.Range(0, static_cast<int>(elements.size()))));
}

// Pairs two sequences. The shorter one goes on with empty values.
template <std::ranges::range First, std::ranges::range Second> auto Zip(const First& first, const Second& second)
{
    std::vector<std::pair<Element<First>, Element<Second>>> pairs;
    for (const auto& element : first)
        pairs.emplace_back(element, Element<Second>());
    for (std::size_t i = 0; const auto& element : second) {
        if (i == pairs.size())
            pairs.emplace_back();
        pairs[i++].second = element;
    }
    return pairs;
}

// Pairs each element with what the collector makes of it.
template <std::ranges::range Sequence, std::invocable<Element<Sequence>> Collector> auto Zip(const Sequence& source, Collector collector)
{
    std::vector<std::pair<Element<Sequence>, std::invoke_result_t<Collector, Element<Sequence>>>> pairs;
    for (const auto& element : source)
        pairs.emplace_back(element, collector(element));
    return pairs;
}

// One element, or none.
template <class Sequence> Elements<Sequence> FirstOrNothing(const Sequence& source)
{
    const auto begin = std::ranges::begin(source);
    return Elements<Sequence>(begin, std::ranges::next(begin, 1, std::ranges::end(source)));
}

template <class Sequence> Elements<Sequence> DefaultIfEmpty(const Sequence& source, const Elements<Sequence>& alternative)
{
    return std::ranges::empty(source) ? alternative : Elements<Sequence>(std::ranges::begin(source), std::ranges::end(source));
}

// Of a sequence of pointers.
template <class Sequence> Elements<Sequence> Except(const Sequence& source, const Element<Sequence>& except)
{
    Elements<Sequence> left;
    std::ranges::copy_if(source, std::back_inserter(left), [&](const auto& element) { return element != except; });
    return left;
}

template <class Sequence> Elements<Sequence> SkipNull(const Sequence& source) { return Except(source, nullptr); }

}
