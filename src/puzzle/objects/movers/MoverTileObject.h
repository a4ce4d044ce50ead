#pragma once
#include "puzzle/playfield/TileObject.h"

namespace zarn {

// Carries other tile objects from cell to cell, one step after each shot.
class MoverTileObject : public TileObject {
public:
    MoverTileObject(Type type, IntVec2 pos, int health, int variant, Modifiers modifier = Modifiers::None);

    // Becomes the host of what lies on its cells. What a wheel carries already stays the wheel's.
    void Setup(Playfield& playfield) override;
    // One step.
    virtual void UpdateMoverTargets(Playfield& playfield) = 0;
    MoverTileObject* AsMover() override { return this; }

    // The cells between which it carries objects, in the order of the movement. They may lie outside of the board.
    virtual std::vector<IntVec2> GetTargetMovingPositions() const = 0;
};

}
