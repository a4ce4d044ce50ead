#pragma once
#include "puzzle/objects/blocks/BreakableTileObject.h"
#include "puzzle/playfield/GameCollider.h"

namespace zarn {

// A block with flat sides from which shots bounce off.
class RubberTileObject : public BreakableTileObject {
public:
    RubberTileObject(Type type, IntVec2 pos, Directions direction)
        : BreakableTileObject(type, pos, direction, 0)
    {
    }

    void SetupCollider(const GameGrid& grid) override;
    std::vector<GameCollider*> GetColliders() const override;
    void ApplyMove(const GameGrid& grid) override;

protected:
    void OnDisposed(Playfield& playfield) override;

private:
    void PlaceSides();

    // Around both halves; the second half has none.
    std::unique_ptr<SegmentCollider> m_sides;
};

}
