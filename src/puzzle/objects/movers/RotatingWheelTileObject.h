#pragma once
#include "puzzle/objects/movers/MoverTileObject.h"

namespace zarn {

// Turns the ring of six cells around it by one cell. On a running conveyor it turns while it is carried along.
class RotatingWheelTileObject : public MoverTileObject {
public:
    // Variant 0 turns clockwise, all others the other way.
    using MoverTileObject::MoverTileObject;

    void UpdateMoverTargets(Playfield& playfield) override;
    std::vector<IntVec2> GetTargetMovingPositions() const override { return FindRing(GetTilePos()); }
    // The same if it stood in that cell.
    std::vector<IntVec2> FindRing(IntVec2 center) const;

    // Tells that the ring has turned by a cell, which a conveyor also does to it.
    void TellTurn(Playfield& playfield);

protected:
    // Breaks what is around it.
    void OnDisposed(Playfield& playfield) override;

private:
    bool IsClockwise() const { return GetVariant() == 0; }
    bool IsOnActiveConveyor() const;
};

}
