/*
 * Turns what leaves the grid into charge. While the booster is not full, OnObjectDisposed sorts
 * objects by the charging style and counts those that charge it. OnTurnEnded adds the count, which
 * OnTurnStarted has to reset, or the next turn would add it again.
 */
#include "puzzle/boosters/ChargingBoosterBase.h"
#include "puzzle/objects/blocks/BonusTileObject.h"
#include <algorithm>
#include <cmath>
#include <utility>

namespace zarn {

// Half of a threshold of 25 starts as a charge of 12, since the division drops the rest, while the
// percentage says 50.
ChargingBoosterBase::ChargingBoosterBase(const ChargingBoosterConfig& config, const Side& side)
    : m_config(config)
    , m_side(side)
    , m_chargeRequired(config.ChargeThreshold)
    , m_chargeCollected(config.InitialCharge * config.ChargeThreshold / 100)
    , m_chargePercentage(config.InitialCharge)
{
}

void ChargingBoosterBase::OnObjectDisposed(TileObject& t)
{
    if (IsReady())
        return;
    const TileObjectType type = t.GetTileObjectType();
    switch (m_config.chargingStyle) {
    // The first one still counts towards the charge; only the mark waits for the second.
    case ChargingStyle::ChargingLogicOriginal:
        // Nothing flies from the first one of a turn.
        if (ChargesFrom(t.GetDisposeReason()) && ++m_matchesThisTurn > 1)
            (t.*m_side.mark)();
        return;
    case ChargingStyle::ChargingLogicColored:
        if (type == m_side.bubble || type == m_side.iceBubble) {
            m_matchesThisTurn++;
            (t.*m_side.mark)();
        } else if (const auto* charger = dynamic_cast<const BonusTileObject*>(&t);
                   charger && type == m_side.charger && charger->GivesBonus(t.GetDisposeReason())) {
            (t.*m_side.mark)();
            Fill();
        }
        return;
    default:
        return;
    }
}

void ChargingBoosterBase::OnTurnEnded()
{
    // AddCharge may have overshot, so 27 of 25 also comes down to 25 here.
    m_chargeCollected = std::min(m_chargeCollected + m_matchesThisTurn, m_chargeRequired);
    m_chargePercentage = ToPercent(m_chargeCollected);
}

void ChargingBoosterBase::SetChargeFull()
{
    // Has to be saved before Fill overwrites it.
    m_chargeReserve = m_chargeCollected;
    Fill();
}

void ChargingBoosterBase::Fill()
{
    m_chargeCollected = m_chargeRequired;
    m_chargePercentage = 100;
}

int ChargingBoosterBase::SpendCharge()
{
    m_isLoaded = false;
    m_chargeCollected = std::exchange(m_chargeReserve, 0);
    return ToPercent(m_chargeCollected);
}

int ChargingBoosterBase::ToPercent(int charge) const
{
    // A booster that needs no charge is always full.
    if (m_chargeRequired <= 0)
        return 100;
    // Rounded up, so that 1 of 30 shows as 4 percent.
    return static_cast<int>(std::ceil(static_cast<float>(charge * 100) / static_cast<float>(m_chargeRequired)));
}

}
