#pragma once
#include "engine/core/Geometry.h"
#include "puzzle/shot/resolvers/ICollisionContactResolver.h"

namespace zarn {

class GameGrid;

// Whatever is hit stops the shot.
class HitResolver : public ICollisionContactResolver {
public:
    explicit HitResolver(const GameGrid& grid)
        : m_grid(grid)
    {
    }

    bool ResolveContact(const ShotCollisionContact& contact, ShotLineSegment& lineSegment, ShotPath& path) override;

private:
    // A bubble that got stuck at the corner of a block, or on the rim of the board, slips into the free cell beside it.
    engine::Vec2 FindRestingPlace(engine::Vec2 position) const;

    const GameGrid& m_grid;
};

}
