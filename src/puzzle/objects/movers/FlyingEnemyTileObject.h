#pragma once
#include "puzzle/objects/movers/MovingEnemyTileObject.h"

namespace zarn {

// Stays where it is until nothing holds it any more. Then it does not fall but flies to a free cell further up.
class FlyingEnemyTileObject : public MovingEnemyTileObject {
public:
    using MovingEnemyTileObject::MovingEnemyTileObject;

    void UpdatePostMovingEnemy(Playfield&) override { }
    void Dispose(Playfield& playfield, DisposeReasons reason) override;

private:
    bool FlyToNewLocation(Playfield& playfield);
    IntVec2 PickCell(Playfield& playfield) const;
    void AppendValidCellsOfRow(int row, const Playfield& playfield, std::vector<IntVec2>& cells) const;
};

}
