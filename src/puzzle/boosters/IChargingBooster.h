#pragma once

namespace zarn {

class Playfield;
class TileObject;
struct ChargingBoosterConfig;

// What a character beside the grid can do now and then. It charges while the player shoots: the Tirlo's booster then becomes the
// next shot, the Grob's acts on the grid when the player taps it.
class IChargingBooster {
public:
    virtual ~IChargingBooster() = default;

    virtual void OnTurnStarted() = 0;
    virtual void OnObjectDisposed(TileObject& t) = 0;
    // What the turn brought becomes charge.
    virtual void OnTurnEnded() = 0;

    // Fully charged.
    virtual bool IsReady() const = 0;
    virtual int UsesRemaining() const = 0;
    // Charged and on the catapult, or filled at once by the player.
    virtual bool IsLoaded() const = 0;
    virtual void Load() = 0;
    // Whether the grid offers a target. Looking for one may draw random numbers.
    virtual bool CanShoot(Playfield& playfield) = 0;
    virtual void Shoot(Playfield& playfield) = 0;
    virtual bool ShootingCostsATurn() const = 0;
    // A Grob that only lends the player another Grob's booster needs no turn for that.
    virtual bool ShootingStartsATurn() const { return true; }

    // As the charge bar shows it, 0 to 100.
    virtual int GetChargePercentage() const = 0;
    virtual void SetChargePercentage(int percentage) = 0;
    // Fills it; what was collected so far stays for the next charge.
    virtual void SetChargeFull() = 0;
    // For whoever shows it. How far the shot goes stands in the BoosterShotValues.
    virtual int GetPenetrationDistance() const = 0;
    virtual void SetPenetrationDistance(int distance) = 0;
    // Changes the strength of the shot, never the charge.
    virtual void SetBoosterStatsFromConfig(const ChargingBoosterConfig& config, Playfield& playfield) = 0;
};

}
