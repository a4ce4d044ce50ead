/*
 * Joins the stepwise walk of its first base with the charge and blast of its second. The charge is
 * handed over once at construction, but the radius is kept here, so it can still be changed until
 * the blast reads it.
 */
#pragma once
#include "puzzle/objects/explosives/Explosive.h"
#include "puzzle/objects/movers/OneTileMovingEnemyTileObject.h"

namespace zarn {

// A walking enemy that blows up when it is defeated.
class ExplodingEnemyTileObject : public OneTileMovingEnemyTileObject, public Explosive {
public:
    struct Charge {
        // In cells.
        int radius = 1;
        int damage = 1;
        DisposeReasons igniteReasons = DisposeReasons::None;
    };

    ExplodingEnemyTileObject(Type type, IntVec2 pos, int health, const Charge& charge);

    void Dispose(Playfield& playfield, DisposeReasons reason) override;
    IExplodingTileObject* AsExploding() override { return this; }
    void SetExplosionRadius(int radius) override { m_explosionRadius = radius; }

protected:
    void AppendBlast(const Playfield& playfield, std::vector<IntVec2>& tiles) const override;

private:
    int m_explosionRadius;
};

}
