/*
 * Sends Kaldo's shot to the bubble carousel instead of the grid.
 */
#include "puzzle/boosters/grobs/ChargingBoosterGrobKaldo.h"
#include "engine/core/SignalHub.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/playfield/Playfield.h"

namespace zarn {

void ChargingBoosterGrobKaldo::SetBoosterStatsFromConfig(const ChargingBoosterConfig& config, Playfield& playfield)
{
    ChargingBoosterGrob::SetBoosterStatsFromConfig(config, playfield);
    // Kept in a value of its own besides booster2ExplosionStyle, which the base class has just
    // set.
    playfield.GetBoosterShotValues().booster2KaldoGrobExplosionStyle = config.ExplosionStyle;
}

void ChargingBoosterGrobKaldo::ExecuteShot(Playfield& playfield)
{
    // The configured shot count is the number of bubbles to boost here, and no tiles go with the
    // launch.
    playfield.GetSignals().Get<GameSignals::BoostBubblesInCarousel>().Dispatch(GetNumShotsToFire());
    playfield.GetEvents().BoosterLaunched({}, ShotLaunchReason::GrobShotKaldo);
}

}
