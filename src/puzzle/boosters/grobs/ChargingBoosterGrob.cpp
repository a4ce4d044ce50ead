/*
 * Holds what the Grobs' boosters share: how they charge, the steps around a shot and the rows it
 * can reach. Shoot spends the charge and then leaves the effect to ExecuteShot of the derived
 * class.
 */
#include "puzzle/boosters/grobs/ChargingBoosterGrob.h"
#include "engine/core/SignalHub.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/playfield/Playfield.h"
#include <algorithm>

namespace zarn {

namespace {

constexpr int ROWS_IN_REACH = 11;
// Three special bubbles fill the booster whose style is to charge from them.
constexpr int SPECIAL_BUBBLES_TO_FILL = 3;
// With ammunition the booster is ready from the beginning, and only so often.
constexpr int AMMUNITION = 3;

}

ChargingBoosterGrob::ChargingBoosterGrob(const ChargingBoosterConfig& config)
    : ChargingBoosterBase(config,
        {.bubble = TileObjectType::BubbleColor3,
            .iceBubble = TileObjectType::IceBubble3,
            .charger = TileObjectType::BoosterChargerB,
            .mark = &TileObject::AddGrobBoosterIncrease})
{
    // Ammunition ignores the configured initial charge and starts full.
    if (!HasAmmunition())
        return;
    SetUsesRemaining(AMMUNITION);
    Fill();
}

void ChargingBoosterGrob::OnObjectDisposed(TileObject& t)
{
    const bool isSpecial = t.GetTileObjectType() == TileObjectType::BoosterChargerB;
    if (!isSpecial || IsReady() || GetConfig().chargingStyle != ChargingStyle::ChargingLogicSpecialBubbles)
        return ChargingBoosterBase::OnObjectDisposed(t);
    // Rounded up, or three bubbles would not be enough: a threshold of 25 gives 9 each, 27 in all,
    // where 8 each would stop at 24. The end of the turn cuts the excess.
    AddCharge((GetChargeRequired() + SPECIAL_BUBBLES_TO_FILL - 1) / SPECIAL_BUBBLES_TO_FILL);
    t.AddGrobBoosterIncrease();
}

void ChargingBoosterGrob::OnTurnEnded()
{
    m_isFiring = false;
    ChargingBoosterBase::OnTurnEnded();
}

void ChargingBoosterGrob::Shoot(Playfield& playfield)
{
    // Raised before ExecuteShot, so that tiles destroyed during the shot already find it set.
    m_isFiring = true;
    playfield.GetSignals().Get<GameSignals::GrobChargeSurplus>().Dispatch(SpendCharge());
    ExecuteShot(playfield);
    if (!HasAmmunition())
        return;
    SetUsesRemaining(UsesRemaining() - 1);
    // Stays at 0 after the last shot; before that, Fill sets it back to 100.
    SetChargePercentage(0);
    if (UsesRemaining() > 0)
        Fill();
}

void ChargingBoosterGrob::SetBoosterStatsFromConfig(const ChargingBoosterConfig& config, Playfield& playfield)
{
    m_numShotsToFire = config.ShotCount;
    BoosterShotValues& values = playfield.GetBoosterShotValues();
    values.booster2ExplosionRadius = config.BlastRadius;
    values.booster2ExplosionDamage = config.DamagePerShot;
    values.booster2ExplosionStyle = config.ExplosionStyle;
}

RowRange ChargingBoosterGrob::FindRowsInReach(const Playfield& playfield)
{
    const int end = playfield.GetGrid().GetHeight() - playfield.GetLinesCleared();
    // With a height of 30 and 5 lines cleared, rows 14 to 24 are in reach, both included. A lock
    // border at 18 leaves 18 to 24, and one beyond the end leaves an empty range.
    return {std::max({end - ROWS_IN_REACH, 0, playfield.GetCurrentScrollLockBorderLineY()}), end - 1};
}

}
