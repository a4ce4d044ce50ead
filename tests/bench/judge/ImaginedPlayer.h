#pragma once
#include "engine/core/Random.h"
#include "foundation/IntVec2.h"
#include "puzzle/tiles/TileObjectType.h"
#include <optional>
#include <vector>

namespace zarn {

class HeadlessLevel;
class ShotPath;
class TileObject;

// Plays a level as most people do: sees some of the good shots, takes the one that seems best, and aims a little off. Friends help as soon
// as they can.
class ImaginedPlayer {
public:
    // Two players with different seeds notice different things.
    ImaginedPlayer(HeadlessLevel& level, int seed);

    // Until the level is won, or the moves are over. False when there was nothing left to shoot at.
    bool Play();

private:
    struct Idea {
        TileObjectType shot = TileObjectType::Empty;
        float angle = 0;
        float worth = 0;
    };

    bool Shoot();
    std::optional<Idea> FindBestShot();
    // None for a shot that leads nowhere, or that the player does not notice.
    std::optional<Idea> LookAt(TileObjectType shot, float angle);
    bool Notices(const ShotPath& path);
    float GetWorth(TileObjectType shot, const ShotPath& path) const;
    float GetWorth(const TileObject& t) const;

    HeadlessLevel& m_level;
    engine::Random m_random;
    // Where the present bubble could land, as far as the player has looked.
    std::vector<IntVec2> m_cells;
};

}
