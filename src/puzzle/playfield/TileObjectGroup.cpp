/*
 * Lists the members of a group without owning them and gives each one its place in the list as it
 * joins.
 */
#include "puzzle/playfield/TileObjectGroup.h"
#include "puzzle/playfield/TileObject.h"

namespace zarn {

TileObject* TileObjectGroup::GetObject(int index) const
{
    return index >= 0 && index < static_cast<int>(m_objects.size()) ? m_objects[static_cast<std::size_t>(index)] : nullptr;
}

void TileObjectGroup::AddObject(TileObject& t)
{
    // Read before the push, so the first gets 0.
    t.m_indexInGroup = static_cast<int>(m_objects.size());
    m_objects.push_back(&t);
}

void TileObjectGroup::RemoveObject(TileObject& t) { std::erase(m_objects, &t); }

}
