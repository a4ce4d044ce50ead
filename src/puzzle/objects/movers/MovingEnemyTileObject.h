#pragma once
#include "puzzle/playfield/TileObject.h"

namespace zarn {

// An enemy that does not stay where it is. Tough ones stop for good when they are down to their last health.
class MovingEnemyTileObject : public TileObject {
public:
    MovingEnemyTileObject(Type type, IntVec2 pos, int health);

    MovingEnemyTileObject* AsMovingEnemy() override { return this; }
    // Its move after each shot, while it is able to.
    virtual void UpdatePostMovingEnemy(Playfield& playfield) = 0;

    bool IsAbleToMove() const { return IsAlive() && !ShouldBecomeStunned(); }
    bool ShouldBecomeStunned() const { return GetHealth() == 1 && GetMaxHealth() > 1; }

protected:
    // Only free cells next to something it can hold on to.
    bool IsValidPositionToMove(IntVec2 pos, const Playfield& playfield) const;
    static bool HasSupport(IntVec2 pos, const GameGrid& grid);
};

}
