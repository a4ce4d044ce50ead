#pragma once
#include "puzzle/playfield/TileObject.h"
#include <cstdint>

namespace zarn {

// Tile objects of one grid, each once, in the order in which they were added. Used again and again it allocates nothing.
class TileObjectSet {
public:
    using value_type = TileObject*;
    using const_iterator = std::vector<TileObject*>::const_iterator;

    // False when it was there already.
    bool Add(TileObject& t)
    {
        const std::size_t id = static_cast<std::size_t>(t.m_id);
        if (id >= m_marks.size())
            m_marks.resize(id + 1, 0);
        if (m_marks[id] == m_round)
            return false;
        m_marks[id] = m_round;
        m_objects.push_back(&t);
        return true;
    }
    bool Contains(const TileObject& t) const
    {
        const std::size_t id = static_cast<std::size_t>(t.m_id);
        return id < m_marks.size() && m_marks[id] == m_round;
    }
    void Clear()
    {
        m_objects.clear();
        m_round++;
    }

    std::size_t size() const { return m_objects.size(); }
    bool empty() const { return m_objects.empty(); }
    TileObject* operator[](std::size_t index) const { return m_objects[index]; }
    const_iterator begin() const { return m_objects.begin(); }
    const_iterator end() const { return m_objects.end(); }

private:
    std::vector<TileObject*> m_objects;
    // By the object's number on its grid: in which round it was added last.
    std::vector<std::uint32_t> m_marks;
    std::uint32_t m_round = 1;
};

}
