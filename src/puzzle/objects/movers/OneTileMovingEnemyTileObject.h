#pragma once
#include "puzzle/objects/movers/MovingEnemyTileObject.h"

namespace zarn {

// Walks to a free cell beside it after each shot. When there is none it stays if something holds it, and falls otherwise.
class OneTileMovingEnemyTileObject : public MovingEnemyTileObject {
public:
    OneTileMovingEnemyTileObject(Type type, IntVec2 pos, int health);

    void UpdatePostMovingEnemy(Playfield& playfield) override;

    // Of its last step.
    Directions GetMoveDirection() const { return m_moveDirection; }
    // The view has shown it going through the portals of a conveyor, so its next step does not begin where it last stood by itself.
    void MarkJustTeleported() { m_justTeleported = true; }

private:
    bool IsHeld(const GameGrid& grid) const;

    // Where its own last step has led.
    IntVec2 m_lastPosition;
    Directions m_moveDirection = Directions::Right;
    bool m_justTeleported = false;
};

}
