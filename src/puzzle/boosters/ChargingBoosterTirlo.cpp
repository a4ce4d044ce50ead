/*
 * Charges the left character's booster and announces its shot by signals. Its strength goes into
 * the shot values shared through the playfield, which also hold the percentage that Ruvo's booster
 * writes and this one reads. The booster keeps a reference to these values, so they have to
 * outlive it.
 */
#include "puzzle/boosters/ChargingBoosterTirlo.h"
#include "engine/core/SignalHub.h"
#include "foundation/signals/CharacterViewEvent.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/playfield/Playfield.h"
#include <cmath>

namespace zarn {

namespace {

constexpr int LEFT_CHARACTER = 0;

}

ChargingBoosterTirlo::ChargingBoosterTirlo(const ChargingBoosterConfig& config, Playfield& playfield)
    : ChargingBoosterBase(config,
        {.bubble = TileObjectType::BubbleColor1,
            .iceBubble = TileObjectType::IceBubble1,
            .charger = TileObjectType::BoosterChargerA,
            .mark = &TileObject::AddTirloBoosterIncrease})
    , m_values(playfield.GetBoosterShotValues())
{
    SetBoosterStatsFromConfig(config, playfield);
}

void ChargingBoosterTirlo::OnObjectDisposed(TileObject& t)
{
    const bool isFromRuvo = t.GetTileObjectType() == TileObjectType::RuvoBooster;
    // Ruvo's bubbles count only in the colored style and while charge is lacking. The base class
    // handles the rest.
    if (!isFromRuvo || IsReady() || GetConfig().chargingStyle != ChargingStyle::ChargingLogicColored)
        return ChargingBoosterBase::OnObjectDisposed(t);
    const float share = static_cast<float>(m_values.rightCharEffectPercent) / 100;
    // Rounded up: 15 percent of a threshold of 25 is 3.75 and adds 4. It counts at once, so the
    // booster can become ready in the middle of a turn.
    AddCharge(static_cast<int>(std::ceil(share * static_cast<float>(GetChargeRequired()))));
    t.AddTirloBoosterIncrease();
}

void ChargingBoosterTirlo::Shoot(Playfield& playfield)
{
    // Spent before the signals go out, so listeners find the new charge. If 10 of 25 had been
    // collected when the booster was filled at once, the surplus is 40.
    const int surplus = SpendCharge();
    engine::SignalHub& signals = playfield.GetSignals();
    signals.Get<GameSignals::TargetedCharacterAction>().Dispatch(CharacterViewEvent::BoosterFiring, LEFT_CHARACTER);
    signals.Get<GameSignals::BoosterChargeSpent>().Dispatch();
    signals.Get<GameSignals::TirloChargeSurplus>().Dispatch(surplus);
}

void ChargingBoosterTirlo::SetBoosterStatsFromConfig(const ChargingBoosterConfig& config, Playfield& playfield)
{
    // Writes only the booster1 values; the booster2 ones belong to the Grobs.
    BoosterShotValues& values = playfield.GetBoosterShotValues();
    values.booster1ExplosionRadius = config.BlastRadius;
    values.booster1ExplosionDamage = config.DamagePerShot;
    values.booster1ExplosionStyle = config.ExplosionStyle;
    values.booster1ExplosionStyleSecondary = config.ExplosionStyleSecondary;
    values.booster1PenetrationDistance = config.PenetrationDistance;
}

}
