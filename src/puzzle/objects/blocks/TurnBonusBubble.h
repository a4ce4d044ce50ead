#pragma once
#include "puzzle/objects/blocks/BreakableTileObject.h"

namespace zarn {

// Grants turns when it leaves in the right way.
class TurnBonusBubble : public BreakableTileObject {
public:
    TurnBonusBubble(Type type, IntVec2 pos, int turnsToAdd, Modifiers modifier)
        : BreakableTileObject(type, pos, Directions::Right, 1, modifier)
        , m_turnsToAdd(turnsToAdd)
    {
    }

    int GetTurnsToAdd() const { return m_turnsToAdd; }

private:
    int m_turnsToAdd;
};

}
