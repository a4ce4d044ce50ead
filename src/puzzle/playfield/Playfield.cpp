/*
 * Holds a level's grid, colliders and listeners together and announces objects created during play
 * once the factory has built them.
 */
#include "puzzle/playfield/Playfield.h"

namespace zarn {

// m_grid is declared before m_collision, so the sizes come from the member and not from the
// moved-from parameter.
Playfield::Playfield(GameGrid grid, std::unique_ptr<ITileObjectFactory> factory, const Surroundings& surroundings)
    : m_grid(std::move(grid))
    , m_collision(m_grid.GetHexColliderSize(), m_grid.GetHexColliderSphereCastSize())
    , m_factory(std::move(factory))
    , m_surroundings(surroundings)
{
}

TileObject& Playfield::CreateTileObjectAt(TileObjectType type, IntVec2 tilePos)
{
    TileObject& t = m_factory->CreateTileObject({.type = type, .pos = tilePos}, m_grid);
    m_events.Created(t);
    return t;
}

int Playfield::GetCurrentScrollLockBorderLineY() const
{
    const TileObject* lock = m_grid.GetBottomMostScrollLock();
    return lock ? lock->GetTileY() + 1 : 0;
}

}
