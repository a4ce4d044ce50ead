#pragma once
#include "puzzle/config/EngineConfig.h"
#include "puzzle/playfield/TileObject.h"

namespace zarn {

// Set off, it flies to something in the lowest rows and explodes there. What it prefers to hit stands in its configuration.
class FireworkRocketTileObject : public TileObject {
public:
    // The configuration has to outlive the rocket.
    FireworkRocketTileObject(Type type, IntVec2 pos, const EngineConfig& config, Modifiers modifier);

    void ApplyDamage(TileObject* source, Playfield& playfield, int damage) override;
    void Dispose(Playfield& playfield, DisposeReasons reason) override;

    // None before it was set off, and when there was nothing to fly to.
    TileObject* GetTargetTileObject() const { return m_targetTileObject; }

private:
    std::vector<TileObject*> FindCandidates(const Playfield& playfield) const;
    TileObject* PickTarget(Playfield& playfield) const;
    void ExplodeAtTarget(Playfield& playfield);

    const FireworkRocketConfig& m_config;
    DisposeReasons m_igniteReasons;
    TileObject* m_targetTileObject = nullptr;
};

}
