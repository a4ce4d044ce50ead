#pragma once
#include "puzzle/boosters/ChargingBoosterConfig.h"
#include "puzzle/boosters/IChargingBooster.h"
#include "puzzle/tiles/DisposeReasons.h"

namespace zarn {

// How boosters on both sides of the grid charge. What leaves the grid during a turn is counted, and becomes charge when the turn ends.
class ChargingBoosterBase : public IChargingBooster {
public:
    void OnTurnStarted() override { m_matchesThisTurn = 0; }
    void OnObjectDisposed(TileObject& t) override;
    void OnTurnEnded() override;

    bool IsReady() const override { return m_chargeCollected >= m_chargeRequired; }
    // It charges again and again, unless its style limits that.
    int UsesRemaining() const override { return m_usesRemaining; }
    bool IsLoaded() const override { return m_isLoaded; }
    void Load() override { m_isLoaded = true; }

    int GetChargePercentage() const override { return m_chargePercentage; }
    void SetChargePercentage(int percentage) override { m_chargePercentage = percentage; }
    void SetChargeFull() override;
    int GetPenetrationDistance() const override { return m_penetrationDistance; }
    void SetPenetrationDistance(int distance) override { m_penetrationDistance = distance; }

protected:
    // What charges the booster of one side, when its style is to charge from certain tiles.
    struct Side {
        TileObjectType bubble;
        TileObjectType iceBubble;
        // Fills it at once.
        TileObjectType charger;
        // Tells the view from where charge flies to the character.
        void (TileObject::*mark)();
    };

    ChargingBoosterBase(const ChargingBoosterConfig& config, const Side& side);

    const ChargingBoosterConfig& GetConfig() const { return m_config; }
    int GetChargeRequired() const { return m_chargeRequired; }
    void SetUsesRemaining(int uses) { m_usesRemaining = uses; }
    // For the original style: what charges the booster is how tiles leave, not which.
    virtual bool ChargesFrom(DisposeReasons reason) const = 0;
    // Does not wait for the end of the turn.
    void AddCharge(int charge) { m_chargeCollected += charge; }
    void Fill();
    // The shot takes the charge, except for what had been collected when the booster was filled at once. That is given back in percent.
    int SpendCharge();

private:
    int ToPercent(int charge) const;

    ChargingBoosterConfig m_config;
    Side m_side;
    int m_chargeRequired;
    int m_chargeCollected;
    int m_chargeReserve = 0;
    int m_matchesThisTurn = 0;
    int m_chargePercentage;
    int m_penetrationDistance = 0;
    int m_usesRemaining = 1;
    bool m_isLoaded = false;
};

}
