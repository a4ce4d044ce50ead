#pragma once
// For .cpp files only, like engine/core/RecordCode.h.
#include "engine/core/Log.h"
#include "engine/core/Record.h"
#include <boost/json.hpp>
#include <concepts>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <typeinfo>
#include <utility>
#include <vector>

namespace zarn {

// Stores lists whose items are of several classes. In the text, each item carries the name of its class under "__type".
// Only classes that were added here are ever made from a text, and their names stay as they are forever: what players own
// is read back with them.
//
//     PolymorphicCollection<OperationBase> operations;
//     operations.Add<InventoryDepositOperation>("InventoryDeposit").Add<InventoryWithdrawOperation>("InventoryWithdraw");
template <class TBase> class PolymorphicCollection {
public:
    // The class needs its engine::Record.
    template <std::derived_from<TBase> T> PolymorphicCollection& Add(std::string name)
    {
        m_types.push_back({std::move(name), &typeid(T), &WriteAs<T>, &ReadAs<T>});
        return *this;
    }

    // One item without the name of its class, for readers who know it from elsewhere.
    engine::json::value Write(const TBase& item) const { return GetType(item).write(item); }

    // Takes a list of pointers of any kind. Throws for an item whose class was not added.
    std::string Serialize(const auto& items) const { return engine::FormatJson(WriteList(items)); }
    engine::json::value WriteList(const auto& items) const;
    // One item as it stands in such a list.
    engine::json::value WriteListed(const TBase& item) const;

    // Leaves out, with a warning in the log, what is of no known class or cannot be read: it may come from a later version. Throws a JsonError
    // when the text is damaged.
    std::vector<std::unique_ptr<TBase>> Deserialize(std::string_view text, std::string_view source) const
    {
        return ReadList(engine::ParseJson(text, source), engine::JsonPlace(source, engine::UnknownKeys::Ignored));
    }
    std::vector<std::unique_ptr<TBase>> ReadList(const engine::json::value& from, const engine::JsonPlace& place) const;

private:
    struct Type {
        std::string name;
        const std::type_info* info;
        engine::json::value (*write)(const TBase& item);
        std::unique_ptr<TBase> (*read)(const engine::json::value& from, const engine::JsonPlace& place);
    };

    template <class T> static engine::json::value WriteAs(const TBase& item) { return engine::Record<T>::Write(static_cast<const T&>(item)); }
    template <class T> static std::unique_ptr<TBase> ReadAs(const engine::json::value& from, const engine::JsonPlace& place)
    {
        auto item = std::make_unique<T>();
        engine::Record<T>::Read(from, *item, place);
        return item;
    }

    const Type& GetType(const TBase& item) const;
    // None when the value names no class that was added.
    const Type* FindType(const engine::json::value& item) const;

    static constexpr const char* TYPE_HINT = "__type";

    std::vector<Type> m_types;
};

template <class TBase> engine::json::value PolymorphicCollection<TBase>::WriteList(const auto& items) const
{
    engine::json::array array;
    for (const auto& item : items)
        array.push_back(WriteListed(*item));
    return array;
}

template <class TBase> engine::json::value PolymorphicCollection<TBase>::WriteListed(const TBase& item) const
{
    const Type& type = GetType(item);
    engine::json::value object = type.write(item);
    object.as_object()[TYPE_HINT] = type.name;
    return object;
}

template <class TBase>
std::vector<std::unique_ptr<TBase>> PolymorphicCollection<TBase>::ReadList(const engine::json::value& from, const engine::JsonPlace& place) const
{
    if (!from.is_array())
        place.FailExpecting("list", from);

    std::vector<std::unique_ptr<TBase>> items;
    for (std::size_t i = 0; i < from.get_array().size(); i++) {
        const engine::json::value& item = from.get_array()[i];
        const Type* type = FindType(item);
        try {
            if (type)
                items.push_back(type->read(item, place / i));
            else if (!item.is_null())
                engine::LogWarning((place / i).ToText() + ": left out, because it is of no known class");
        } catch (const engine::JsonError& error) {
            engine::LogWarning(std::string("Left out: ") + error.what());
        }
    }
    return items;
}

template <class TBase> auto PolymorphicCollection<TBase>::GetType(const TBase& item) const -> const Type&
{
    for (const Type& type : m_types)
        if (*type.info == typeid(item))
            return type;
    throw std::logic_error(std::string("PolymorphicCollection: nothing was added for the class ") + typeid(item).name());
}

template <class TBase> auto PolymorphicCollection<TBase>::FindType(const engine::json::value& item) const -> const Type*
{
    const engine::json::value* hint = item.is_object() ? item.get_object().if_contains(TYPE_HINT) : nullptr;
    if (!hint || !hint->is_string())
        return nullptr;
    for (const Type& type : m_types)
        if (hint->get_string() == type.name)
            return &type;
    return nullptr;
}

}
