/*
 * Turns JSON into C++ values and back, choosing at compile time how a type is handled. Record's
 * functions hand the root value to ReadValue or take it from WriteValue, which test the type
 * against the concepts in detail and call themselves for members, elements and pointees. Described
 * types go through ForEachMember in both directions, so reading and writing use the same keys. A
 * JsonPlace travels down with the reading and grows by a key or an index on the way, which is how
 * an error can name its spot. The order of the branches matters, as a type may satisfy several
 * concepts.
 */
#pragma once
// The code behind Record<T>: for .cpp files only.
//
// A record may contain: bool, numbers, std::string, enumerations, other records, std::optional, std::shared_ptr and std::unique_ptr
// (also to const), std::vector, std::array, sets, and maps with keys of text, number or enumeration. null counts as missing.
// Enumerations are written by name and read by name or number; one with an operator| is a set of flags, "Matched, Damaged". A Vec2 may
// be written as [x, y], a Color as "#ffcc00" or "#ffcc0080". Within templates, a pointer to a record can also name the record's file.
// Points in time and durations are whole numbers in their own unit: std::chrono::sys_seconds counts the seconds since 1970.
//
// A type that wants a form of its own declares beside itself, in its own namespace, either
//     std::string ToText(const T&);           bool FromText(std::string_view, T&);       // false: makes no sense
// or
//     json::value ToJson(const T&);           void FromJson(const json::value&, T&, const JsonPlace&);
#include "engine/core/Enumeration.h"
#include "engine/core/Geometry.h"
#include "engine/core/Log.h"
#include "engine/core/Record.h"
#include <algorithm>
#include <array>
#include <boost/describe/members.hpp>
#include <boost/json.hpp>
#include <chrono>
#include <cmath>
#include <concepts>
#include <functional>
#include <limits>
#include <memory>
#include <optional>
#include <type_traits>

namespace engine {

// Declared ahead, because the helpers below call back into them for nested values.
template <class T> void ReadValue(const json::value& from, T& to, const JsonPlace& place);
template <class T> json::value WriteValue(const T& from);

void FromJson(const json::value& from, Vec2& to, const JsonPlace& place);
void FromJson(const json::value& from, Color& to, const JsonPlace& place);

// A member's key in JSON: its name without the prefix of private members.
constexpr std::string_view KeyOf(std::string_view member)
{
    if (member.starts_with("m_"))
        member.remove_prefix(2);
    return member;
}

template <class T>
concept Described = boost::describe::has_describe_members<T>::value;

// Calls visit(key, pointer to member) for every listed member, inherited ones first, private ones too.
template <Described T, class Visit> void ForEachMember(Visit visit)
{
    using namespace boost::describe;
    boost::mp11::mp_for_each<describe_members<T, mod_any_access | mod_inherited>>([&](auto member) { visit(KeyOf(member.name), member.pointer); });
}

namespace detail {

template <class T>
concept ReadsOwnJson = requires(const json::value& from, T& to, const JsonPlace& place)
{
    FromJson(from, to, place);
};
// Asked separately from ReadsOwnJson, so a type may have a form of its own in one direction only.
template <class T>
concept WritesOwnJson = requires(const T& from)
{
    json::value(ToJson(from));
};
template <class T>
concept HasOwnText = requires(std::string_view text, T& to, const T& from)
{
    bool(FromText(text, to)), std::string_view(ToText(from));
};
// An unscoped enumeration without an operator of its own fails here: a | a is then an integer,
// which does not convert back to T.
template <class T>
concept FlagSet = std::is_enum_v<T> && requires(T a, T& to)
{
    to = a | a;
};
// std::optional also has reset and *, but no get, and so stays out.
template <class T>
concept Pointer = requires(T t)
{
    t.reset(), t.get(), *t;
};
template <class T>
concept Map = requires
{
    typename T::mapped_type;
};
// Maps have a key_type too, hence the exclusion.
template <class T>
concept Set = !Map<T> && requires
{
    typename T::key_type;
};
// Tells growing containers by emplace_back, which std::string and std::array lack.
template <class T>
concept List = requires(T t)
{
    t.emplace_back();
};

template <class T> inline constexpr bool IS_OPTIONAL = false;
template <class T> inline constexpr bool IS_OPTIONAL<std::optional<T>> = true;
template <class T> inline constexpr bool IS_ARRAY = false;
template <class T, std::size_t N> inline constexpr bool IS_ARRAY<std::array<T, N>> = true;

template <class T> inline constexpr bool IS_DURATION = false;
template <class Number, class Unit> inline constexpr bool IS_DURATION<std::chrono::duration<Number, Unit>> = true;
template <class T> inline constexpr bool IS_MOMENT = false;
template <class Clock, class Duration> inline constexpr bool IS_MOMENT<std::chrono::time_point<Clock, Duration>> = true;

std::string_view GetText(const json::value& from, const JsonPlace& place);
const json::object& GetObject(const json::value& from, const JsonPlace& place);
const json::array& GetArray(const json::value& from, const JsonPlace& place);
void ReportUnknownKeys(const json::object& from, std::size_t used, const std::function<bool(std::string_view)>& isKnown, const JsonPlace& place);
std::string_view TakeFlag(std::string_view& flags);
// Keeps the few digits that a float was written with; what JSON has no number for becomes null.
json::value WriteNumber(float number);
json::value WriteNumber(double number);

template <class T> void ReadNumber(const json::value& from, T& to, const JsonPlace& place)
{
    boost::system::error_code error;
    if constexpr (std::is_floating_point_v<T>) {
        const double number = from.to_number<double>(error);
        // Checked before the cast: 1e39 is a fine double, but too large for a float.
        if (error || std::abs(number) > std::numeric_limits<T>::max())
            place.FailExpecting("number", from);
        to = static_cast<T>(number);
    } else {
        // Refuses what T cannot hold exactly, such as 3.5 for an int or 300 for a std::uint8_t.
        const T number = from.to_number<T>(error);
        if (error)
            place.FailExpecting(
                "whole number from " + std::to_string(std::numeric_limits<T>::min()) + " to " + std::to_string(std::numeric_limits<T>::max()), from);
        to = number;
    }
}

template <class T> void ReadDuration(const json::value& from, T& to, const JsonPlace& place)
{
    typename T::rep count{};
    ReadNumber(from, count, place);
    // Other units and other times are counted with it, and their sums must not overflow.
    constexpr double MOST_YEARS = 10000;
    // Compared as floating-point years, so that the check itself cannot overflow, however large
    // the count is.
    if (std::abs(std::chrono::duration<double, std::chrono::years::period>(T(count)).count()) > MOST_YEARS)
        place.FailExpecting("time within ten thousand years", from);
    to = T(count);
}

template <class T> bool FindEnumeratorByText(std::string_view text, T& to)
{
    if constexpr (FlagSet<T>) {
        // Collected apart from the target, so that an unknown name halfway through the list leaves
        // the old value as it was.
        T flags{};
        while (!text.empty()) {
            const std::optional<T> flag = FindEnumerator<T>(TakeFlag(text));
            if (!flag)
                return false;
            flags = flags | *flag;
        }
        to = flags;
        return true;
    } else {
        const std::optional<T> found = FindEnumerator<T>(text);
        to = found.value_or(to);
        return found.has_value();
    }
}

// For messages; of many names, only the first ones.
template <class T> std::string ListNames()
{
    constexpr std::size_t MOST = 20;
    const std::span<const Enumerator<T>> all = GetEnumerators<T>();
    std::string names = "one of ";
    // The address tells the first name, which gets no comma before it.
    for (const Enumerator<T>& enumerator : all.first(std::min(all.size(), MOST)))
        names.append(&enumerator == all.data() ? "" : ", ").append(enumerator.name);
    return all.size() > MOST ? names + " ..." : names;
}

template <class T> void ReadEnumeration(const json::value& from, T& to, const JsonPlace& place)
{
    if (from.is_string()) {
        if (!FindEnumeratorByText(std::string_view(from.get_string()), to))
            place.FailExpecting(ListNames<T>(), from);
        return;
    }
    std::underlying_type_t<T> number{};
    ReadNumber(from, number, place);
    // A combination of flags need not have a name, so flag sets take any number that fits the
    // underlying type; other enumerations take only numbers that have one.
    if (!FlagSet<T> && GetEnumeratorName(static_cast<T>(number)).empty())
        place.FailExpecting(ListNames<T>(), from);
    to = static_cast<T>(number);
}

template <class T> json::value WriteEnumeration(T from)
{
    using Number = std::underlying_type_t<T>;
    // Comes first for flag sets as well, so a combination that is an enumerator itself is written
    // by its single name.
    if (const std::string_view name = GetEnumeratorName(from); !name.empty())
        return json::value(name);
    if constexpr (FlagSet<T>) {
        std::string names;
        Number left = static_cast<Number>(from);
        for (const Enumerator<T>& flag : GetEnumerators<T>()) {
            const Number bits = static_cast<Number>(flag.value);
            // A flag of zero would match everything. A flag of several bits counts only when all
            // of them are still left.
            if (bits == 0 || (left & bits) != bits)
                continue;
            // Bits that have been named are taken out, so they are not named twice. With 1 and 2
            // as the only flags, a value of 3 ends with nothing left and becomes two names; 9
            // keeps 8, which no flag explains, and is written below as a number.
            left = static_cast<Number>(left & ~bits);
            names.append(names.empty() ? "" : ", ").append(flag.name);
        }
        if (left == 0)
            return json::value(names);
    }
    return json::value(static_cast<Number>(from));
}

// Keys in JSON are text, so a number in one, such as "12", is parsed as JSON of its own and then
// passes the same range checks as a value.
template <class T> void ReadKey(std::string_view key, T& to, const JsonPlace& place)
{
    if constexpr (std::is_arithmetic_v<T>)
        ReadNumber(ParseJson(key, place.ToText()), to, place);
    else
        ReadValue(json::value(key), to, place);
}

// The reverse of ReadKey: a key that is written as text stays as it is, and a number such as 12
// becomes its JSON digits.
template <class T> std::string WriteKey(const T& from)
{
    const json::value key = WriteValue(from);
    return key.is_string() ? std::string(key.get_string()) : json::serialize(key);
}

// Walks the members of T, not the keys of the object: a member without a key is left alone, and
// the count tells how many keys found a member. ReportUnknownKeys compares it with the object's
// size and needs the slower lookup by name only when they differ.
template <class T> void ReadMembers(const json::object& from, T& to, const JsonPlace& place)
{
    std::size_t used = 0;
    ForEachMember<T>([&](std::string_view key, auto member) {
        const json::value* value = from.if_contains(key);
        if (!value)
            return;
        used++;
        ReadValue(*value, to.*member, place / key);
    });
    ReportUnknownKeys(
        from, used,
        [](std::string_view key) {
            bool known = false;
            ForEachMember<T>([&](std::string_view name, auto) { known = known || name == key; });
            return known;
        },
        place);
}

}

// The first branch that fits decides. A type's own FromJson goes before everything else. Optionals
// and pointers stand above the null check, since null empties them, while for the types below it
// null leaves the value as it was. HasOwnText comes before the plain enumeration, so an
// enumeration with a FromText is read by that. Maps, sets and lists are replaced as a whole, but
// described records are read member by member into what is there.
template <class T> void ReadValue(const json::value& from, T& to, const JsonPlace& place)
{
    using namespace detail;
    if constexpr (ReadsOwnJson<T>) {
        FromJson(from, to, place);
    } else if constexpr (IS_OPTIONAL<T>) {
        // The emplace makes a fresh value, so members missing from the JSON get their defaults,
        // not what the optional held before.
        if (from.is_null())
            to.reset();
        else
            ReadValue(from, to.emplace(), place);
    } else if constexpr (Pointer<T>) {
        using Element = std::remove_const_t<typename T::element_type>;
        // Emptied first, so an error further down leaves null instead of the old object; the new
        // one is handed over only when it has been read completely.
        to.reset();
        if (from.is_null())
            return;
        auto made = std::make_unique<Element>();
        // Text in place of an object names a file, but only when the place has a context that can
        // find it. Without one, the text is read like any other value, which a record without a
        // text form refuses.
        if (Described<Element> && from.is_string() && place.GetContext())
            *made = Record<Element>::ReadFile(place.GetContext()->GetRecordFile(GetText(from, place)));
        else
            ReadValue(from, *made, place);
        to = std::move(made);
    } else if (from.is_null()) {
        return;
    } else if constexpr (std::is_same_v<T, bool>) {
        if (!from.is_bool())
            place.FailExpecting("true or false", from);
        to = from.get_bool();
    } else if constexpr (std::is_arithmetic_v<T>) {
        ReadNumber(from, to, place);
    } else if constexpr (IS_DURATION<T>) {
        ReadDuration(from, to, place);
    } else if constexpr (IS_MOMENT<T>) {
        typename T::duration sinceBeginning{};
        ReadDuration(from, sinceBeginning, place);
        to = T(sinceBeginning);
    } else if constexpr (std::is_same_v<T, std::string>) {
        to = GetText(from, place);
    } else if constexpr (HasOwnText<T>) {
        if (!FromText(GetText(from, place), to))
            place.FailExpecting("a known name", from);
    } else if constexpr (std::is_enum_v<T>) {
        ReadEnumeration(from, to, place);
    } else if constexpr (IS_ARRAY<T>) {
        const json::array& items = GetArray(from, place);
        // The size is fixed, so the count must match exactly; this also makes a Vec2 of three
        // numbers an error.
        if (items.size() != to.size())
            place.Fail(std::to_string(to.size()) + " items expected, found " + std::to_string(items.size()));
        for (std::size_t i = 0; i < to.size(); i++)
            ReadValue(items[i], to[i], place / i);
    } else if constexpr (Map<T>) {
        // Entries from before, such as a member's defaults, are not merged with those of the JSON.
        to.clear();
        for (const auto& [key, value] : GetObject(from, place)) {
            typename T::key_type name{};
            ReadKey(std::string_view(key), name, place / std::string_view(key));
            // Keys that differ as text may be equal as numbers, such as "10" and "1e1"; they share
            // one entry, and the later is read over the earlier.
            ReadValue(value, to[name], place / std::string_view(key));
        }
    } else if constexpr (Set<T>) {
        to.clear();
        for (std::size_t i = 0; const json::value& item : GetArray(from, place)) {
            // Elements cannot be changed once they are in a set, so each is read completely before
            // it goes in.
            typename T::key_type value{};
            ReadValue(item, value, place / i++);
            to.insert(std::move(value));
        }
    } else if constexpr (List<T>) {
        to.clear();
        for (std::size_t i = 0; const json::value& item : GetArray(from, place)) {
            // Read apart and then moved in, because an element of std::vector<bool> cannot be
            // bound to the reference that ReadValue takes.
            typename T::value_type value{};
            ReadValue(item, value, place / i++);
            to.push_back(std::move(value));
        }
    } else if constexpr (Described<T>) {
        ReadMembers(GetObject(from, place), to, place);
    } else {
        // The condition depends on T, so it fails only for a type that reaches this branch, not
        // for the template as such.
        static_assert(!sizeof(T), "this type cannot be read from JSON: describe it, or give it FromText or FromJson");
    }
}

// Chooses by type as ReadValue does, and the order of the branches matters here too: an
// enumeration with a ToText is written by that and not by WriteEnumeration.
template <class T> json::value WriteValue(const T& from)
{
    using namespace detail;
    if constexpr (WritesOwnJson<T>) {
        return ToJson(from);
    } else if constexpr (IS_OPTIONAL<T> || Pointer<T>) {
        // The pointee is written in full, even when it was read from a file of its own.
        return from ? WriteValue(*from) : json::value(nullptr);
    } else if constexpr (std::is_floating_point_v<T>) {
        return WriteNumber(from);
    } else if constexpr (std::is_arithmetic_v<T> || std::is_same_v<T, std::string>) {
        return json::value(from);
    } else if constexpr (IS_DURATION<T>) {
        // The bare count in the type's own unit, the same number that ReadDuration takes.
        return WriteValue(from.count());
    } else if constexpr (IS_MOMENT<T>) {
        return WriteValue(from.time_since_epoch().count());
    } else if constexpr (HasOwnText<T>) {
        return json::value(std::string_view(ToText(from)));
    } else if constexpr (std::is_enum_v<T>) {
        return WriteEnumeration(from);
    } else if constexpr (Map<T>) {
        json::object object;
        for (const auto& [key, value] : from)
            object[WriteKey(key)] = WriteValue(value);
        return object;
    } else if constexpr (IS_ARRAY<T> || Set<T> || List<T>) {
        json::array items;
        // Naming the type turns an element that is only a proxy, as std::vector<bool> may give,
        // into its real value.
        for (const auto& item : from)
            items.push_back(WriteValue<typename T::value_type>(item));
        return items;
    } else if constexpr (Described<T>) {
        json::object object;
        // A member that still has its default is written too, and an empty optional becomes null
        // under its key.
        ForEachMember<T>([&](std::string_view key, auto member) { object[key] = WriteValue(from.*member); });
        return object;
    } else {
        static_assert(!sizeof(T), "this type cannot be written as JSON: describe it, or give it ToText or ToJson");
    }
}

template <class T> void Record<T>::Read(const json::value& from, T& to, const JsonPlace& place) { ReadValue(from, to, place); }

template <class T> T Record<T>::ReadFile(const std::string& file)
{
    // Begins with the record's defaults, which stay for whatever the file leaves out.
    T record{};
    ReadValue(ReadJsonFile(file), record, JsonPlace(file, UnknownKeys::Reported));
    return record;
}

template <class T> T Record<T>::ReadText(std::string_view text, std::string_view source)
{
    T record{};
    // The source goes to both, because wrong syntax is found while parsing and wrong content only
    // while reading the values.
    ReadValue(ParseJson(text, source), record, JsonPlace(source, UnknownKeys::Ignored));
    return record;
}

template <class T> json::value Record<T>::Write(const T& record) { return WriteValue(record); }

template <class T> std::string Record<T>::WriteText(const T& record, JsonLayout layout) { return FormatJson(WriteValue(record), layout); }

}
