#pragma once
#include "engine/core/Random.h"
#include "puzzle/playfield/TileObject.h"
#include <array>
#include <deque>

namespace zarn {

class IGameRandom;

// Chooses the bubbles that the catapult gets: first those that the level lists, then colors that can still be matched.
class CatapultFeeder {
public:
    using ColorCounts = std::array<int, TileObject::BubbleColorCount>;

    explicit CatapultFeeder(IGameRandom& random)
        : m_random(random)
    {
        m_isEnabled.fill(true);
    }

    void EnqueueBubbles(const std::vector<TileObjectType>& bubbles);
    // What the level still has to say about the next bubbles.
    const std::deque<TileObjectType>& GetPreDefinedSequence() const { return m_predefinedSequence; }
    // Only these colors are worth having.
    void SetMatchableColors(const ColorCounts& colors);

    // Avoids two colors that the player has already, if there is a choice; Empty and rainbow bubbles ask for nothing.
    TileObjectType GetNextBubble(const ColorCounts& colorsInWholeGrid, TileObjectType typeToIgnore, TileObjectType typeToIgnore2);

private:
    using EnabledColors = std::array<bool, TileObject::BubbleColorCount>;

    TileObjectType PickFromWholeGrid(const ColorCounts& colorsInWholeGrid);

    IGameRandom& m_random;
    // For the pick that must not advance the level's own chance.
    engine::Random m_sideRandom;
    std::deque<TileObjectType> m_predefinedSequence;
    EnabledColors m_isEnabled;
};

}
