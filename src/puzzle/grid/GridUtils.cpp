/*
 * Converts between world points, shifted rows and cube coordinates, and answers questions about
 * neighbors, distances, lines and areas. Distances, lines and areas are worked out in cube
 * coordinates, where a step is the same in even and odd rows, and cells go back through
 * CubeToOddr. World points and points on a line both pass through CubeRound to find their cell. No
 * state is kept.
 */
#include "puzzle/grid/GridUtils.h"
#include <algorithm>
#include <cmath>
#include <numbers>

namespace zarn::GridUtils {

namespace {

// In the order of Directions, whose values serve as the index.
constexpr IntVec3 CUBE_DIRECTIONS[6] = {{1, -1, 0}, {1, 0, -1}, {0, 1, -1}, {-1, 1, 0}, {-1, 0, 1}, {0, -1, 1}};

IntVec3 CubeRound(float x, float y, float z)
{
    // Halves go to the even neighbor, so that a point on an edge belongs to the same cell everywhere.
    const float roundX = std::nearbyint(x);
    const float roundY = std::nearbyint(y);
    const float roundZ = std::nearbyint(z);
    const float errorX = std::abs(roundX - x);
    const float errorY = std::abs(roundY - y);
    const float errorZ = std::abs(roundZ - z);
    IntVec3 cube{static_cast<int>(roundX), static_cast<int>(roundY), static_cast<int>(roundZ)};
    // Rounding each axis alone can break the sum of 0, so the axis with the largest error is
    // worked out from the other two. (0.4, 0.3, -0.7) rounds to (0, 0, -1); x was furthest off and
    // becomes 1.
    if (errorX > errorY && errorX > errorZ)
        cube.x = -cube.y - cube.z;
    else if (errorY > errorZ)
        cube.y = -cube.x - cube.z;
    else
        cube.z = -cube.x - cube.y;
    return cube;
}

}

engine::Vec2 HexToCoord(IntVec2 hex)
{
    const float column = static_cast<float>(hex.x) + 0.5F * static_cast<float>(hex.y & 1);
    return {HexSize * SquareRootOfThree * column, HexSize * -1.5F * static_cast<float>(hex.y)};
}

IntVec2 CoordToHex(engine::Vec2 coord)
{
    const float down = -coord.y;
    // Undoes HexToCoord. The center of cell (1, 1) lies at about (1.039, -0.6), so q and r are
    // both 1, and the cube (1, -2, 1) leads back to (1, 1).
    const float q = (coord.x * SquareRootOfThree / 3 - down / 3) / HexSize;
    const float r = down * (2.0F / 3) / HexSize;
    return CubeToOddr(CubeRound(q, -q - r, r));
}

engine::Vec2 HexCorner(engine::Vec2 center, float size, int cornerIndex)
{
    const float angle = static_cast<float>(60 * cornerIndex + 30) * std::numbers::pi_v<float> / 180;
    return center + engine::Vec2{std::cos(angle), std::sin(angle)} * size;
}

float DirToAngle(Directions direction)
{
    constexpr float ANGLES[6] = {0, 60, 120, 180, -120, -60};
    return ANGLES[static_cast<int>(direction)];
}

std::optional<Directions> NeighbourToDirection(IntVec2 start, IntVec2 neighbor)
{
    // The cell itself and cells further away match no direction and give none.
    for (const Directions direction : DIRECTIONS)
        if (HexNeighbor(start, direction) == neighbor)
            return direction;
    return std::nullopt;
}

bool PositionsAreNeighbours(IntVec2 position, IntVec2 otherPosition) { return NeighbourToDirection(position, otherPosition).has_value(); }

int Distance(IntVec2 a, IntVec2 b)
{
    const IntVec3 way = OddRToCube(a) - OddRToCube(b);
    // A step changes two of the three axes by 1, so the sum counts it twice: a way of (2, -3, 1)
    // is 6 / 2 = 3 cells.
    return (std::abs(way.x) + std::abs(way.y) + std::abs(way.z)) / 2;
}

IntVec2 GetHexInLine(IntVec2 start, IntVec2 end, int steps)
{
    // A line that runs exactly along the edges of cells is pushed a little to one side, always the same.
    constexpr float PUSH = 0.00001F;
    const IntVec3 from = OddRToCube(start);
    const IntVec3 to = OddRToCube(end);
    // The 1 avoids a division by zero when both ends are the same cell. More steps than the
    // distance run on past the end.
    const float t = 1 / static_cast<float>(std::max(Distance(start, end), 1)) * static_cast<float>(steps);
    const auto between = [t](int a, int b, float push) { return (static_cast<float>(a) + push) * (1 - t) + (static_cast<float>(b) + push) * t; };
    // The three pushes add up to 0, so the point stays a valid cube coordinate.
    return CubeToOddr(CubeRound(between(from.x, to.x, PUSH), between(from.y, to.y, PUSH), between(from.z, to.z, -2 * PUSH)));
}

std::vector<IntVec2> GetHexesInLine(IntVec2 start, IntVec2 end)
{
    // One more than the distance, since both ends belong to the line.
    std::vector<IntVec2> line(static_cast<std::size_t>(Distance(start, end)) + 1);
    for (int i = 0; IntVec2 & hex : line)
        hex = GetHexInLine(start, end, i++);
    return line;
}

std::vector<IntVec2> GetHexesInRadius(IntVec2 center, int radius)
{
    std::vector<IntVec2> hexes;
    AppendHexesInRadius(center, radius, hexes);
    return hexes;
}

void AppendHexesInRadius(IntVec2 center, int radius, std::vector<IntVec2>& hexes)
{
    const IntVec3 cube = OddRToCube(center);
    // The limits of y also keep z within the radius. For radius 1 the three columns hold 2, 3 and
    // 2 cells, 7 in all. Cells already in the list stay there.
    for (int x = -radius; x <= radius; x++)
        for (int y = std::max(-radius, -x - radius); y <= std::min(radius, -x + radius); y++)
            hexes.push_back(CubeToOddr(cube + IntVec3{x, y, -x - y}));
}

std::vector<IntVec2> GetHexesInRing(IntVec2 center, int radius)
{
    std::vector<IntVec2> hexes;
    // Starts at the lower left corner and walks radius steps in each of the six directions, which
    // closes the ring after 6 * radius cells. Radius 0 gives an empty list, without the center.
    IntVec3 cube = OddRToCube(center) + CUBE_DIRECTIONS[static_cast<int>(Directions::DownLeft)] * radius;
    for (const IntVec3 direction : CUBE_DIRECTIONS)
        for (int i = 0; i < radius; i++) {
            hexes.push_back(CubeToOddr(cube));
            cube = cube + direction;
        }
    return hexes;
}

}
