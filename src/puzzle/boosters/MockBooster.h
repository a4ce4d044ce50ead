/*
 * Implements the booster interface with fixed answers and empty methods, so that callers can go
 * through it without testing whether a character is there.
 */
#pragma once
#include "puzzle/boosters/IChargingBooster.h"

namespace zarn {

// Stands where no character does: it never charges and never acts.
class MockBooster : public IChargingBooster {
public:
    void OnTurnStarted() override { }
    void OnObjectDisposed(TileObject&) override { }
    void OnTurnEnded() override { }

    // Stays false even after Load or SetChargeFull, as there is no state they could change.
    bool IsReady() const override { return false; }
    int UsesRemaining() const override { return 0; }
    bool IsLoaded() const override { return false; }
    void Load() override { }
    // The one method that does more than answer: it logs a warning.
    bool CanShoot(Playfield& playfield) override;
    void Shoot(Playfield&) override { }
    bool ShootingCostsATurn() const override { return false; }

    int GetChargePercentage() const override { return 0; }
    void SetChargePercentage(int) override { }
    void SetChargeFull() override { }
    int GetPenetrationDistance() const override { return 0; }
    void SetPenetrationDistance(int) override { }
    void SetBoosterStatsFromConfig(const ChargingBoosterConfig&, Playfield&) override { }
};

}
