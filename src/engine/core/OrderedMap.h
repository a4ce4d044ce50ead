/*
 * A list holds the entries in their order of arrival, and a hash map leads from a key to its list
 * iterator, so that finding and erasing need no walk. Both must change together, or a stored
 * iterator would point to an entry that is gone. List iterators survive insertions and the erasing
 * of other entries, which keeps the stored ones good.
 */
#pragma once
#include <cstddef>
#include <list>
#include <stdexcept>
#include <unordered_map>
#include <utility>

namespace engine {

// A map that is walked in the order in which its keys came in. It is used like the standard ones; what is in it keeps its place in
// memory until it is erased.
template <class Key, class Value> class OrderedMap {
public:
    using key_type = Key;
    using mapped_type = Value;
    using value_type = std::pair<const Key, Value>;
    using iterator = typename std::list<value_type>::iterator;
    using const_iterator = typename std::list<value_type>::const_iterator;

    OrderedMap() = default;
    // Of entries with the same key the first wins: {a, 1}, {a, 2} keeps 1.
    OrderedMap(std::initializer_list<value_type> entries)
    {
        for (const value_type& entry : entries)
            try_emplace(entry.first, entry.second);
    }
    // Copies entry by entry, since copied iterators would still point into the other list.
    OrderedMap(const OrderedMap& other) { *this = other; }
    OrderedMap(OrderedMap&& other) noexcept { swap(other); }
    OrderedMap& operator=(const OrderedMap& other)
    {
        // Without this, clear would empty the source as well.
        if (this == &other)
            return *this;
        clear();
        for (const value_type& entry : other)
            try_emplace(entry.first, entry.second);
        return *this;
    }
    OrderedMap& operator=(OrderedMap&& other) noexcept
    {
        // The other map is left with what this one held before.
        swap(other);
        return *this;
    }
    void swap(OrderedMap& other) noexcept
    {
        // Iterators follow their entries when lists are swapped, so m_places needs no rebuilding.
        m_entries.swap(other.m_entries);
        m_places.swap(other.m_places);
    }

    iterator begin() { return m_entries.begin(); }
    iterator end() { return m_entries.end(); }
    const_iterator begin() const { return m_entries.begin(); }
    const_iterator end() const { return m_entries.end(); }
    std::size_t size() const { return m_entries.size(); }
    bool empty() const { return m_entries.empty(); }

    bool contains(const Key& key) const { return m_places.contains(key); }
    iterator find(const Key& key)
    {
        const auto place = m_places.find(key);
        return place == m_places.end() ? end() : place->second;
    }
    const_iterator find(const Key& key) const
    {
        const auto place = m_places.find(key);
        return place == m_places.end() ? end() : const_iterator(place->second);
    }
    Value& at(const Key& key) { return const_cast<Value&>(std::as_const(*this).at(key)); }
    const Value& at(const Key& key) const
    {
        const const_iterator found = find(key);
        if (found == end())
            throw std::out_of_range("OrderedMap::at");
        return found->second;
    }

    // A missing key gets an entry with a value-initialized Value, such as 0 for an int.
    Value& operator[](const Key& key) { return try_emplace(key).first->second; }
    // Leaves an entry that is there already as it is.
    template <class... Arguments> std::pair<iterator, bool> try_emplace(const Key& key, Arguments&&... arguments)
    {
        if (const iterator found = find(key); found != end())
            return {found, false};
        // Builds key and value right inside the list node, so Value need not be movable.
        m_entries.emplace_back(std::piecewise_construct, std::forward_as_tuple(key), std::forward_as_tuple(std::forward<Arguments>(arguments)...));
        m_places.emplace(key, std::prev(end()));
        return {std::prev(end()), true};
    }

    iterator erase(const_iterator entry)
    {
        // The key is read from the list node, so this has to come before that node goes.
        m_places.erase(entry->first);
        return m_entries.erase(entry);
    }
    std::size_t erase(const Key& key)
    {
        const iterator found = find(key);
        if (found == end())
            return 0;
        erase(found);
        return 1;
    }
    void clear()
    {
        m_places.clear();
        m_entries.clear();
    }

    // Order counts: the same entries added in another order are unequal.
    bool operator==(const OrderedMap& other) const { return m_entries == other.m_entries; }

private:
    std::list<value_type> m_entries;
    std::unordered_map<Key, iterator> m_places;
};

}
