#include "puzzle/turn/CatapultFeeder.h"
#include "foundation/IGameRandom.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <algorithm>

namespace zarn {

namespace {

std::size_t GetColourIndex(TileObjectType t) { return static_cast<std::size_t>(GetColorCode(t) - 1); }

TileObjectType GetBubble(std::size_t colourIndex)
{
    return static_cast<TileObjectType>(static_cast<int>(TileObjectType::BubbleColor1) + static_cast<int>(colourIndex));
}

}

void CatapultFeeder::EnqueueBubbles(const std::vector<TileObjectType>& bubbles)
{
    m_predefinedSequence.insert(m_predefinedSequence.end(), bubbles.begin(), bubbles.end());
}

void CatapultFeeder::SetMatchableColours(const ColourCounts& colours)
{
    std::ranges::transform(colours, m_isEnabled.begin(), [](int count) { return count > 0; });
}

TileObjectType CatapultFeeder::GetNextBubble(const ColourCounts& coloursInWholeGrid, TileObjectType typeToIgnore, TileObjectType typeToIgnore2)
{
    if (!m_predefinedSequence.empty()) {
        const TileObjectType next = m_predefinedSequence.front();
        m_predefinedSequence.pop_front();
        return next;
    }

    EnabledColours candidates = m_isEnabled;
    if (std::ranges::count(m_isEnabled, true) > 1)
        for (const TileObjectType ignored : {typeToIgnore, typeToIgnore2})
            if (IsBasicBubble(ignored))
                candidates[GetColourIndex(ignored)] = false;

    int steps = m_random.Range(0, static_cast<int>(std::ranges::count(candidates, true)));
    for (std::size_t colour = 0; colour < candidates.size(); colour++)
        if (candidates[colour] && steps-- == 0)
            return GetBubble(colour);
    return PickFromWholeGrid(coloursInWholeGrid);
}

TileObjectType CatapultFeeder::PickFromWholeGrid(const ColourCounts& coloursInWholeGrid)
{
    std::vector<TileObjectType> present;
    for (std::size_t colour = 0; colour < coloursInWholeGrid.size(); colour++)
        if (coloursInWholeGrid[colour] > 0)
            present.push_back(GetBubble(colour));
    return present.empty() ? TileObjectType::BubbleColor1 : m_sideRandom.Pick(present);
}

}
