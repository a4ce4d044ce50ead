#pragma once
#include "engine/core/Geometry.h"
#include "foundation/IntVec2.h"
#include "foundation/IntVec3.h"
#include "puzzle/grid/Directions.h"
#include <optional>
#include <vector>

// The geometry of the hexagonal board. Row 0 is at the top, rows grow downwards, and every odd row is shifted half a cell to the
// right. In the world y grows upwards, so the cells lie at y = 0 and below. Nothing here knows how large the board is: the cells
// given back may lie outside of it.
namespace zarn::GridUtils {

// From the center of a cell to its corner.
inline constexpr float HexSize = 0.4F;
inline constexpr float SquareRootOfThree = 1.7320508F;
// No cell.
inline constexpr IntVec2 InvalidPos{-1, -1};

engine::Vec2 HexToCoord(IntVec2 hex);
IntVec2 CoordToHex(engine::Vec2 coord);
// Corner 0 is the upper right one; the others follow counter-clockwise.
engine::Vec2 HexCorner(engine::Vec2 center, float size, int cornerIndex);
// In degrees, counter-clockwise from the right.
float DirToAngle(Directions direction);

// How to get from a cell of an even row, or of an odd one, to its neighbors.
inline constexpr IntVec2 NEIGHBOR_OFFSETS[2][6] = {
    {{1, 0}, {0, -1}, {-1, -1}, {-1, 0}, {-1, 1}, {0, 1}},
    {{1, 0}, {1, -1}, {0, -1}, {-1, 0}, {0, 1}, {1, 1}},
};
inline IntVec2 HexNeighbor(IntVec2 hex, Directions direction) { return hex + NEIGHBOR_OFFSETS[hex.y & 1][static_cast<int>(direction)]; }
std::optional<Directions> NeighbourToDirection(IntVec2 start, IntVec2 neighbor);
bool PositionsAreNeighbours(IntVec2 position, IntVec2 otherPosition);

// Cube coordinates count the steps along the three axes of a hexagon; they add up to 0.
inline IntVec3 OddRToCube(IntVec2 hex)
{
    const int x = hex.x - (hex.y >> 1);
    return {x, -x - hex.y, hex.y};
}
inline IntVec2 CubeToOddr(IntVec3 cube) { return {cube.x + (cube.z >> 1), cube.z}; }

// In cells.
int Distance(IntVec2 a, IntVec2 b);
// The cell that many steps away from the start of a straight line.
IntVec2 GetHexInLine(IntVec2 start, IntVec2 end, int steps);
std::vector<IntVec2> GetHexesInLine(IntVec2 start, IntVec2 end);
// Every cell up to that distance, the center too.
std::vector<IntVec2> GetHexesInRadius(IntVec2 center, int radius);
// For those who look around many cells in a row.
void AppendHexesInRadius(IntVec2 center, int radius, std::vector<IntVec2>& hexes);
// The cells at exactly that distance, from the lower left corner to the right and around.
std::vector<IntVec2> GetHexesInRing(IntVec2 center, int radius);

}
