#pragma once
#include "engine/core/Geometry.h"
#include "puzzle/shot/resolvers/ICollisionContactResolver.h"
#include <vector>

namespace zarn {

class GameCollision;
class GameGrid;
class TileObject;

// Lets the shot fly on from the next portal of the group. Where it enters for the second time, it vanishes, so that it cannot fly in
// circles. A portal above the visible area does nothing.
class PortalResolver : public ICollisionContactResolver {
public:
    // Wide shots come out no nearer to the sides than that.
    PortalResolver(const GameGrid& grid, const GameCollision& gameCollision, float minimumDistanceFromEdges = 0)
        : m_grid(grid)
        , m_gameCollision(gameCollision)
        , m_minimumDistanceFromEdges(minimumDistanceFromEdges)
    {
    }

    void BeginShot() override { m_visitedPortals.clear(); }
    bool ResolveContact(const ShotCollisionContact& contact, ShotLineSegment& lineSegment, ShotPath& path) override;

private:
    void ReportOnce(const TileObject& portal);
    // None for a portal that stands alone.
    TileObject* FindExit(const TileObject& portal) const;
    bool IsVisible(const TileObject& portal) const;
    engine::Vec2 KeepFromEdges(engine::Vec2 position) const;

    const GameGrid& m_grid;
    const GameCollision& m_gameCollision;
    float m_minimumDistanceFromEdges;
    std::vector<const TileObject*> m_visitedPortals;
    // Each is logged once, although every aim tries many paths.
    std::vector<const TileObject*> m_reportedPortals;
};

}
