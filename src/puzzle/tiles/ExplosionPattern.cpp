#include "puzzle/tiles/ExplosionPattern.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Log.h"
#include "puzzle/grid/GridUtils.h"
#include <span>

namespace zarn::ExplosionPattern {

namespace {

// Steps along the first two axes of a hexagon.
using Steps = IntVec2;

// From the outside to the center and its neighbors: every circle is the end of this list.
constexpr Steps CIRCLES[] = {
    {-2, -2}, {2, 2}, {4, -2}, {2, -4}, {-4, 2}, {-2, 4}, // 3.5
    {-2, 3}, {-3, 2}, {2, -3}, {3, -2}, {-1, -2}, {-2, -1}, {1, 2}, {2, 1}, {-1, 3}, {1, -3}, {3, -1}, {-3, 1}, // 3
    {3, 0}, {0, 3}, {-3, 0}, {0, -3}, {-3, 3}, {3, -3}, // 2.5
    {0, 2}, {2, 0}, {0, -2}, {-2, 0}, {-2, 2}, {2, -2}, // 2
    {-1, -1}, {1, 1}, {2, -1}, {1, -2}, {-2, 1}, {-1, 2}, // 1.5
    {0, 0}, {0, 1}, {1, 0}, {0, -1}, {-1, 0}, {-1, 1}, {1, -1}, // 1
};
constexpr std::size_t NEIGHBORS = 6;

constexpr Steps UPWARDS[] = {{0, 0}, {1, 0}, {0, 1}, {1, 1}, {1, 2}, {2, 1}, {2, 2}, {2, 3}, {3, 2}};

void Append(IntVec2 center, std::span<const Steps> pattern, std::vector<IntVec2>& cells)
{
    const IntVec3 cube = GridUtils::OddRToCube(center);
    for (const Steps steps : pattern)
        cells.push_back(GridUtils::CubeToOddr(cube + IntVec3{steps.x, steps.y, -steps.x - steps.y}));
}

// A piece of the row, and the center's neighbors.
void AppendRow(IntVec2 center, int length, std::vector<IntVec2>& cells)
{
    for (int x = -length / 2; x <= length / 2; x++)
        cells.push_back(center + IntVec2{x, 0});
    Append(center, std::span(CIRCLES).last(NEIGHBORS), cells);
}

}

std::vector<IntVec2> GetPattern(IntVec2 center, ExplosionStyle style)
{
    std::vector<IntVec2> cells;
    AppendPattern(center, style, cells);
    return cells;
}

void AppendPattern(IntVec2 center, ExplosionStyle style, std::vector<IntVec2>& cells)
{
    // Else a shot that has met nothing would explode beside the first cell.
    if (center == GridUtils::InvalidPos)
        return;
    const auto appendCircle = [&](std::size_t count) { Append(center, std::span(CIRCLES).last(count), cells); };
    switch (style) {
    case ExplosionStyle::radius_1_0:
        return appendCircle(7);
    case ExplosionStyle::radius_1_5:
        return appendCircle(13);
    case ExplosionStyle::radius_2_0:
        return appendCircle(19);
    case ExplosionStyle::radius_2_5:
        return appendCircle(25);
    case ExplosionStyle::radius_3_0:
        return appendCircle(37);
    case ExplosionStyle::radius_3_5:
        return appendCircle(43);
    case ExplosionStyle::vertical_1:
        return Append(center, UPWARDS, cells);
    case ExplosionStyle::oneTile:
        return cells.push_back(center);
    case ExplosionStyle::none:
        return;
    default:
        // Design data may give a number that means no style.
        if (engine::GetEnumeratorName(style).empty())
            return engine::LogWarning(
                "No ExplosionPatternConfig.ExplosionStyle found or configured! Number: " + std::to_string(static_cast<int>(style)));
        // The values of the horizontal styles count their cells.
        AppendRow(center, static_cast<int>(style) - 100, cells);
    }
}

}
