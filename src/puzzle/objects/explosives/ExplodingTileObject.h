#pragma once
#include "puzzle/objects/blocks/BreakableTileObject.h"
#include "puzzle/objects/explosives/Explosive.h"

namespace zarn {

// TNT and its like: any damage removes it, and it blows up when it goes for the right reason.
class ExplodingTileObject : public BreakableTileObject, public Explosive {
public:
    struct Charge {
        // In cells.
        int radius = 1;
        int damage = 1;
        DisposeReasons igniteReasons = DisposeReasons::None;
    };

    ExplodingTileObject(Type type, IntVec2 pos, const Charge& charge, Modifiers modifier);

    void ApplyDamage(TileObject* source, Playfield& playfield, int damage) override;
    void Dispose(Playfield& playfield, DisposeReasons reason) override;
    IExplodingTileObject* AsExploding() override { return this; }
    void SetExplosionRadius(int radius) override { m_explosionRadius = radius; }

protected:
    void AppendBlast(const Playfield& playfield, std::vector<IntVec2>& tiles) const override;
    // It has left the grid.
    virtual void Explode(Playfield& playfield) { DamageAffectedObjects(playfield); }

private:
    int m_explosionRadius;
    // With what it leaves once it was set off; nothing unless damage did it.
    DisposeReasons m_originalDisposeReason = DisposeReasons::None;
};

}
