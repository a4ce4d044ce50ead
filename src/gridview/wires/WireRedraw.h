#pragma once
#include <set>

namespace zarn {

class GameGrid;
class TileObjectGroup;

// Draws the beams and bands of a group anew when one of its posts has come, moved or gone: at most once a frame.
class WireRedraw {
public:
    void OnGroupModified(int groupId) { m_dirtyGroups.insert(groupId); }
    void Update(const GameGrid& grid);

private:
    static void UpdateLaserRendering(const TileObjectGroup& group);
    static void UpdateRubberWireRendering(const TileObjectGroup& group);

    std::set<int> m_dirtyGroups;
};

}
