#pragma once
#include <vector>

namespace zarn {

class GridView;
class Playfield;
class TileObject;

// Opens and closes the portals of one level. They work only while all of their group can be seen.
class PortalSwitching {
public:
    PortalSwitching(GridView& gridView, Playfield& playfield)
        : m_gridView(gridView)
        , m_playfield(playfield)
    {
    }

    void ActivateOrDeactivateWhereNeeded();
    void Disable();
    // All are open again that can be.
    void Reset();

private:
    std::vector<TileObject*> GetPortals() const;
    // Whether there is something to show.
    bool Switch(TileObject& portal, bool isActive);

    GridView& m_gridView;
    Playfield& m_playfield;
};

}
