/*
 * Hands out bubbles from the level's own sequence until it is empty, then draws among the
 * matchable colors, and as a last resort among the colors in the whole grid.
 */
#include "puzzle/turn/CatapultFeeder.h"
#include "foundation/IGameRandom.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <algorithm>

namespace zarn {

namespace {

TileObjectType GetBubble(std::size_t colorIndex)
{
    return static_cast<TileObjectType>(static_cast<int>(TileObjectType::BubbleColor1) + static_cast<int>(colorIndex));
}

}

void CatapultFeeder::EnqueueBubbles(const std::vector<TileObjectType>& bubbles)
{
    m_predefinedSequence.insert(m_predefinedSequence.end(), bubbles.begin(), bubbles.end());
}

void CatapultFeeder::SetMatchableColors(const ColorCounts& colors)
{
    std::ranges::transform(colors, m_isEnabled.begin(), [](int count) { return count > 0; });
}

TileObjectType CatapultFeeder::GetNextBubble(const ColorCounts& colorsInWholeGrid, TileObjectType typeToIgnore, TileObjectType typeToIgnore2)
{
    if (!m_predefinedSequence.empty()) {
        // The level's own bubbles are given out even if their color is to be ignored or cannot be
        // matched.
        const TileObjectType next = m_predefinedSequence.front();
        m_predefinedSequence.pop_front();
        return next;
    }

    EnabledColors candidates = m_isEnabled;
    // A single matchable color is never excluded. If there are two and both are ignored, no
    // candidate is left and the whole grid decides.
    if (std::ranges::count(m_isEnabled, true) > 1)
        for (const TileObjectType ignored : {typeToIgnore, typeToIgnore2})
            if (IsBasicBubble(ignored))
                candidates[GetColorIndex(ignored)] = false;

    int steps = m_random.Range(0, static_cast<int>(std::ranges::count(candidates, true)));
    // Only candidates use up steps: with indices 0, 2 and 3 enabled and steps at 1, index 2 wins,
    // which is BubbleColor3.
    for (std::size_t color = 0; color < candidates.size(); color++)
        if (candidates[color] && steps-- == 0)
            return GetBubble(color);
    return PickFromWholeGrid(colorsInWholeGrid);
}

TileObjectType CatapultFeeder::PickFromWholeGrid(const ColorCounts& colorsInWholeGrid)
{
    std::vector<TileObjectType> present;
    for (std::size_t color = 0; color < colorsInWholeGrid.size(); color++)
        if (colorsInWholeGrid[color] > 0)
            present.push_back(GetBubble(color));
    return present.empty() ? TileObjectType::BubbleColor1 : m_sideRandom.Pick(present);
}

}
