#pragma once
#include "puzzle/shot/finders/IShotCollisionFinder.h"
#include <functional>

namespace zarn {

class GameGrid;

// Looks at the cells of the grid instead of asking colliders: every object in a range of rows that the stretch passes closely, from the
// top left to the bottom right. Nothing throws the shot back.
class ShotTargetFinder : public IShotCollisionFinder {
public:
    using Filter = std::function<bool(const TileObject&)>;

    explicit ShotTargetFinder(const GameGrid& grid)
        : m_grid(grid)
    {
    }

    // The last row is not looked at any more, so at first there is nothing to find. Throws std::out_of_range for rows that the grid
    // does not have, or in the wrong order.
    void SetGridSegmentRange(int firstRow, int lastRow);
    // Only objects that it accepts are found.
    void SetFilter(Filter filter) { m_filter = std::move(filter); }

    void CalculateShotAlongSegment(
        TileObjectType bubbleType, const ShotLineSegment& lineSegment, std::vector<ShotCollisionContact>& contacts) override;

private:
    const GameGrid& m_grid;
    int m_firstRow = 0;
    int m_lastRow = 0;
    Filter m_filter;
};

}
