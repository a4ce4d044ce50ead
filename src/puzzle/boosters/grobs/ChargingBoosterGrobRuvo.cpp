/*
 * Puts the effect percentage into the shared shot values, where ChargingBoosterTirlo reads it
 * whenever a Ruvo bubble charges it.
 */
#include "puzzle/boosters/grobs/ChargingBoosterGrobRuvo.h"
#include "puzzle/playfield/Playfield.h"

namespace zarn {

void ChargingBoosterGrobRuvo::SetBoosterStatsFromConfig(const ChargingBoosterConfig& config, Playfield& playfield)
{
    ChargingBoosterThrowingGrob::SetBoosterStatsFromConfig(config, playfield);
    playfield.GetBoosterShotValues().rightCharEffectPercent = config.EffectPercent;
}

}
