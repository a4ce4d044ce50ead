#pragma once
#include "foundation/IntVec2.h"
#include <vector>

namespace zarn {

class Playfield;

// What explodes when something sets it off. Matching and the shot's preview ask it what would happen.
class IExplodingTileObject {
public:
    virtual ~IExplodingTileObject() = default;

    virtual int GetExplosionDamage() const = 0;
    virtual void SetExplosionDamage(int damage) = 0;
    // Only for what explodes in a circle; others ignore it.
    virtual void SetExplosionRadius(int radius) = 0;
    // All cells but its own, in the order of the damage. They may lie outside of the grid.
    virtual void AppendAffectedTiles(const Playfield& playfield, std::vector<IntVec2>& tiles) const = 0;
    std::vector<IntVec2> GetAffectedTiles(const Playfield& playfield) const;

    // A preview starts, and counts the damage without doing any: PreviewDamage tells whether it would explode by now.
    virtual void BeginPreview() = 0;
    virtual bool PreviewDamage(int damage) = 0;
};

}
