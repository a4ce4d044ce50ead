#pragma once
#include "engine/core/Geometry.h"
#include "puzzle/shot/resolvers/ICollisionContactResolver.h"
#include <vector>

namespace zarn {

class GameCollision;
class GameGrid;
class TileObject;

// Lets the shot fly on from the next portal of the group. Where it enters for the second time, it vanishes, so that it cannot fly in
// circles. A portal above the visible area does nothing, and closed ones are never met.
class PortalResolver : public ICollisionContactResolver {
public:
    using Portals = std::vector<const TileObject*>;

    // Portals that lead nowhere are logged and put into a list that the resolvers of all shots share. Wide shots come out no nearer to the
    // sides than that.
    PortalResolver(const GameGrid& grid, const GameCollision& gameCollision, Portals& reportedPortals, float minimumDistanceFromEdges = 0)
        : m_grid(grid)
        , m_gameCollision(gameCollision)
        , m_reportedPortals(reportedPortals)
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
    // Each is logged once, although every aim tries many paths.
    Portals& m_reportedPortals;
    float m_minimumDistanceFromEdges;
    Portals m_visitedPortals;
};

}
