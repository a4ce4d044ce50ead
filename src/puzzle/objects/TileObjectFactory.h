#pragma once
#include "foundation/definitions/CharacterLevel.h"
#include "puzzle/tiles/ITileObjectFactory.h"
#include <vector>

namespace zarn {

class IGameRandom;
struct EngineConfig;

// Makes the right kind of object for every type, as tough and as strong as the design data says. One factory serves one level: it has
// drawn which colors the level's random tiles get, the same for bubbles, ice, gates and all others.
class TileObjectFactory : public ITileObjectFactory {
public:
    // Keeps the configuration. Tolk's bubbles explode as his level tells; without him on the team there are none.
    TileObjectFactory(const EngineConfig& config, int numRandomGroupsUsed, IGameRandom& random, const CharacterLevel& tolk = {});

    TileObject& CreateTileObject(const TileObjectSpec& spec, GameGrid& grid) override;

private:
    TileObjectType ResolveRandomType(TileObjectType type) const;
    TileObject& CreatePair(const TileObjectSpec& spec, GameGrid& grid) const;

    const EngineConfig& m_config;
    CharacterLevel m_tolk;
    // By the number of a random tile: how many colors after the first its color comes.
    std::vector<int> m_randomOffsetTable;
};

}
