#pragma once
#include <vector>

namespace zarn {

class TileObject;

// Tile objects that belong together, in the order in which they were added.
class TileObjectGroup {
public:
    explicit TileObjectGroup(int groupId)
        : m_groupId(groupId)
    {
    }

    int GetGroupId() const { return m_groupId; }
    const std::vector<TileObject*>& GetObjects() const { return m_objects; }
    // None outside of the group.
    TileObject* GetObject(int index) const;

    void AddObject(TileObject& t);
    // The others keep their numbers.
    void RemoveObject(TileObject& t);

private:
    int m_groupId;
    std::vector<TileObject*> m_objects;
};

}
