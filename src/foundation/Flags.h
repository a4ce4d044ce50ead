/*
 * Gives bit operators to enumerations that opt in through IsSetOfFlags; others keep their plain
 * behaviour.
 */
#pragma once
#include <type_traits>

namespace zarn {

// An enumeration whose values combine to sets says so in a line beside it:
//     constexpr bool IsSetOfFlags(CharacterPosition) { return true; }
template <class E>
concept SetOfFlags = std::is_enum_v<E> && requires(E e)
{
    // The call only has to compile; its result is not looked at.
    IsSetOfFlags(e);
};

template <SetOfFlags E> constexpr E operator|(E a, E b)
{
    return static_cast<E>(static_cast<std::underlying_type_t<E>>(a) | static_cast<std::underlying_type_t<E>>(b));
}

template <SetOfFlags E> constexpr E operator&(E a, E b)
{
    return static_cast<E>(static_cast<std::underlying_type_t<E>>(a) & static_cast<std::underlying_type_t<E>>(b));
}

// Also sets bits that no enumerator names, so it suits masking: `set &= ~flag`.
template <SetOfFlags E> constexpr E operator~(E a) { return static_cast<E>(~static_cast<std::underlying_type_t<E>>(a)); }

template <SetOfFlags E> constexpr E& operator|=(E& a, E b) { return a = a | b; }

template <SetOfFlags E> constexpr E& operator&=(E& a, E b) { return a = a & b; }

template <SetOfFlags E> constexpr bool HasAny(E set, E flags) { return (set & flags) != E{}; }

// For 5 and 6 the common bit is 4: HasAny holds, HasAll does not. Empty flags give false there,
// true here.
template <SetOfFlags E> constexpr bool HasAll(E set, E flags) { return (set & flags) == flags; }

}
