#pragma once
#include "puzzle/playfield/TileObject.h"

namespace zarn {

// What has to be hit several times. A blocker of two cells is two of these: they leave together, and the first speaks for both.
class BreakableTileObject : public TileObject {
public:
    using TileObject::TileObject;

    // Makes this the second half of a blocker.
    void JoinTo(BreakableTileObject& firstHalf);

    void ApplyDamage(TileObject* source, Playfield& playfield, int damage) override;
    void Dispose(Playfield& playfield, DisposeReasons reason) override;

protected:
    // None for the half that asks, and for what fills only one cell.
    BreakableTileObject* GetFirstHalf() const { return m_firstHalf; }
    BreakableTileObject* GetSecondHalf() const { return m_secondHalf; }

private:
    BreakableTileObject* m_firstHalf = nullptr;
    BreakableTileObject* m_secondHalf = nullptr;
};

}
