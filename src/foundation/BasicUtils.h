/*
 * Searches a braced list for a value; the value alone decides the type, and the list's elements
 * convert to it.
 */
#pragma once
#include <algorithm>
#include <initializer_list>
#include <type_traits>

namespace zarn::BasicUtils {

// `EqualsAny(state, {State::Idle, State::Paused})`
template <class T> constexpr bool EqualsAny(const T& value, std::initializer_list<std::type_identity_t<T>> others)
{
    return std::ranges::find(others, value) != others.end();
}

}
