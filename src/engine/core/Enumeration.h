#pragma once
#include <array>
#include <boost/describe/enumerators.hpp>
#include <boost/mp11/algorithm.hpp>
#include <optional>
#include <span>
#include <string_view>

namespace engine {

// One value of an enumeration with its name.
template <class E> struct Enumerator {
    E value;
    std::string_view name;
};

// All values in the order in which they were listed with BOOST_DESCRIBE_ENUM. An enumeration too large for that keeps a table
// and declares beside itself: std::span<const engine::Enumerator<TileType>> ListEnumerators(TileType);
template <class E> std::span<const Enumerator<E>> GetEnumerators()
{
    if constexpr (requires { ListEnumerators(E()); }) {
        return ListEnumerators(E());
    } else {
        static const auto TABLE = []<template <class...> class List, class... D>(List<D...>) {
            return std::array<Enumerator<E>, sizeof...(D)>{Enumerator<E>{D::value, D::name}...};
        }(boost::describe::describe_enumerators<E>());
        return TABLE;
    }
}

// Empty for a value without a name.
template <class E> std::string_view GetEnumeratorName(E value)
{
    for (const Enumerator<E>& enumerator : GetEnumerators<E>())
        if (enumerator.value == value)
            return enumerator.name;
    return {};
}

template <class E> std::optional<E> FindEnumerator(std::string_view name)
{
    for (const Enumerator<E>& enumerator : GetEnumerators<E>())
        if (enumerator.name == name)
            return enumerator.value;
    return std::nullopt;
}

}
