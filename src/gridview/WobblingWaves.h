#pragma once
#include "foundation/IntVec2.h"
#include "gridview/WobblingConfig.h"

namespace zarn {

class GameGrid;
class TileObject;

// Lets the tiles around a place swing outwards, the near ones first.
class WobblingWaves {
public:
    struct Push {
        const WobblingWaveConfig& wave;
        // Seconds until it begins.
        float delay = 0;
        // Of the character whose shot it is, from 0 to 1.
        float extraPower = 0;
    };

    WobblingWaves(const WobblingConfig& config, const GameGrid& grid)
        : m_config(config)
        , m_grid(grid)
    {
    }

    // Reaches everything around.
    void GoThroughAir(IntVec2 from, const Push& push) const;
    // Goes from bubble to bubble, and ends where there is a gap.
    void GoThroughContacts(IntVec2 from, const Push& push) const;

private:
    void WobbleTile(const TileObject* t, IntVec2 from, int distance, const Push& push) const;

    const WobblingConfig& m_config;
    const GameGrid& m_grid;
};

}
