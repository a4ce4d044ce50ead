#pragma once
#include "puzzle/playfield/TileObject.h"

namespace zarn {

// Charges a booster, if it leaves in the right way.
class BonusTileObject : public TileObject {
public:
    BonusTileObject(Type type, IntVec2 pos, DisposeReasons bonusCondition)
        : TileObject(type, pos)
        , m_bonusCondition(bonusCondition)
    {
    }

    bool GivesBonus(DisposeReasons disposeReason) const { return HasAny(m_bonusCondition, disposeReason); }

private:
    DisposeReasons m_bonusCondition;
};

}
