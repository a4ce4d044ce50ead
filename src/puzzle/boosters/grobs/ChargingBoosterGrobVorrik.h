#pragma once
#include "puzzle/boosters/grobs/ChargingBoosterGrob.h"

namespace zarn {

// Vorrik lends the player the booster of another Grob for one shot. It takes his place, and he begins anew afterwards.
class ChargingBoosterGrobVorrik : public ChargingBoosterGrob {
public:
    // In seconds. A lent throw starts then, whether or not Vorrik's animation has come to it.
    static constexpr float VORRIK_TILE_THROW_ANIMATION_DELAY = 0.5F;

    using ChargingBoosterGrob::ChargingBoosterGrob;

    bool CanShoot(Playfield& playfield) override;
    bool ShootingStartsATurn() const override { return false; }
    // Costs no charge: the player may decide against all of them.
    void Shoot(Playfield& playfield) override { ExecuteShot(playfield); }
    // He has no strength of his own. What he lent keeps its own until the end of the turn.
    void SetBoosterStatsFromConfig(const ChargingBoosterConfig&, Playfield&) override { }

protected:
    void ExecuteShot(Playfield& playfield) override;
};

}
