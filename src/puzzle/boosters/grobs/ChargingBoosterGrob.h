#pragma once
#include "puzzle/boosters/ChargingBoosterBase.h"
#include "puzzle/playfield/IGridView.h"

namespace zarn {

// The booster of the character on the right. Charged it acts on the grid when the player taps it, in a turn of its own.
class ChargingBoosterGrob : public ChargingBoosterBase {
public:
    explicit ChargingBoosterGrob(const ChargingBoosterConfig& config);

    void OnObjectDisposed(TileObject& t) override;
    void OnTurnEnded() override;

    void Shoot(Playfield& playfield) override;
    bool ShootingCostsATurn() const override { return false; }
    // Also has to be called once for a new booster.
    void SetBoosterStatsFromConfig(const ChargingBoosterConfig& config, Playfield& playfield) override;

protected:
    bool ChargesFrom(DisposeReasons reason) const override { return reason != DisposeReasons::Matched && !m_isFiring; }
    virtual void ExecuteShot(Playfield& playfield) = 0;
    int GetNumShotsToFire() const { return m_numShotsToFire; }
    // The lowest rows of the level, as far up as its locks are open.
    static RowRange FindRowsInReach(const Playfield& playfield);

private:
    bool HasAmmunition() const { return GetConfig().chargingStyle == ChargingStyle::ChargingLogicAmmunition; }

    int m_numShotsToFire = 0;
    // Until the turn ends: what the booster itself destroys does not charge it.
    bool m_isFiring = false;
};

}
