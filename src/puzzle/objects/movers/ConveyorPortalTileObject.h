#pragma once
#include "puzzle/objects/movers/MoverTileObject.h"

namespace zarn {

// A piece of a conveyor. Two end points stand on the grid; between them the belt runs under its cells and carries what lies there one
// cell further. What leaves the belt at its end comes back through the portals at its start. All pieces share a group.
class ConveyorPortalTileObject : public MoverTileObject {
public:
    // Variant 0 is an end point, all others are pieces of the belt.
    ConveyorPortalTileObject(Type type, IntVec2 pos, int health, int variant, int groupId);

    void Setup(Playfield& playfield) override;
    void SetupCollider(const GameGrid& grid) override;
    void UpdateMoverTargets(Playfield& playfield) override;

    // The first end point drives the conveyor.
    bool IsController() const { return !m_endPoints.empty() && m_endPoints.front() == this; }
    // The end points, the controller first; none for a piece of the belt.
    const std::vector<ConveyorPortalTileObject*>& GetEndPoints() const { return m_endPoints; }
    // The other end point, if there is one.
    ConveyorPortalTileObject* GetPortalPair() const;
    // In the order of the movement. Both end points know it.
    const std::vector<IntVec2>& GetBelt() const { return m_belt; }
    std::vector<IntVec2> GetTargetMovingPositions() const override { return m_belt; }
    // The lowest row that belongs to it: its own once the conveyor has stopped.
    int GetLowestBeltPosition() const;

protected:
    // Without both end points a conveyor stops for good.
    void OnDisposed(Playfield& playfield) override;

private:
    std::vector<ConveyorPortalTileObject*> m_endPoints;
    std::vector<IntVec2> m_belt;
};

}
