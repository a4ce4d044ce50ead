#pragma once
#include "puzzle/boosters/ChargingBoosterBase.h"

namespace zarn {

struct BoosterShotValues;

// The booster of the character on the left. Charged it becomes one of the player's shots.
class ChargingBoosterTirlo final : public ChargingBoosterBase {
public:
    ChargingBoosterTirlo(const ChargingBoosterConfig& config, Playfield& playfield);

    void OnObjectDisposed(TileObject& t) override;

    bool CanShoot(Playfield&) override { return true; }
    // What the shot does where it lands is up to the launched object.
    void Shoot(Playfield& playfield) override;
    bool ShootingCostsATurn() const override { return true; }
    void SetBoosterStatsFromConfig(const ChargingBoosterConfig& config, Playfield& playfield) override;

protected:
    bool ChargesFrom(DisposeReasons reason) const override { return reason == DisposeReasons::Matched; }

private:
    const BoosterShotValues& m_values;
};

}
