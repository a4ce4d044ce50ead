/*
 * Answers questions about a power-up's identifier, time of use and unlocking from one table.
 * FindRow serves the look-ups by power-up, while those by identifier or feature walk through the
 * rows themselves. A missing row raises an exception where an identifier or a type is asked for,
 * but gives a neutral value where features are concerned. The helpers built on GetId and
 * GetPowerUpType pass their exceptions on.
 */
#include "foundation/definitions/PowerUp.h"
#include <stdexcept>

namespace zarn::PowerUpMethods {

namespace {

struct Row {
    PowerUp powerUp;
    const char* id;
    PowerUpType type;
    UnlockableFeature feature;
};

// None has a row of its own, so asking for its identifier or type doesn't throw. SuperSwap carries
// both type flags, 1 | 2 = 3, and can therefore be spent before a level and within it.
constexpr Row ROWS[] = {
    {PowerUp::None, PowerUpIds::None, PowerUpType::None, UnlockableFeature::Undefined},
    {PowerUp::Hammer, PowerUpIds::Hammer, PowerUpType::InLevel, UnlockableFeature::Powerup_Hammer},
    {PowerUp::Rainbow, PowerUpIds::Rainbow, PowerUpType::InLevel, UnlockableFeature::Powerup_Rainbowbubble},
    {PowerUp::SuperSwap, PowerUpIds::SuperSwap, PowerUpType::InLevel | PowerUpType::PreLevel, UnlockableFeature::Powerup_Superswap},
    {PowerUp::ExtraMoves, PowerUpIds::ExtraMoves, PowerUpType::PreLevel, UnlockableFeature::Powerup_ExtraMoves},
    {PowerUp::SuperCharge, PowerUpIds::SuperCharge, PowerUpType::PreLevel, UnlockableFeature::Powerup_SuperCharge},
};

// The null result leaves it to the caller whether a missing row is an error or has a default.
const Row* FindRow(PowerUp powerUp)
{
    for (const Row& row : ROWS)
        if (row.powerUp == powerUp)
            return &row;
    return nullptr;
}

}

std::string GetId(PowerUp powerUp)
{
    if (const Row* row = FindRow(powerUp))
        return row->id;
    throw std::invalid_argument("Id for Powerup " + std::to_string(static_cast<int>(powerUp)) + " couldn't be found.");
}

PowerUp GetPowerUp(std::string_view id)
{
    // The comparison is by content and exact, so "Hammer" doesn't find "hammer" and throws.
    for (const Row& row : ROWS)
        if (row.id == id)
            return row.powerUp;
    throw std::invalid_argument("Power-up id " + std::string(id) + " doesn't have a corresponding power-up defined.");
}

PowerUpType GetPowerUpType(PowerUp powerUp)
{
    if (const Row* row = FindRow(powerUp))
        return row->type;
    throw std::out_of_range("powerup: there is no power-up " + std::to_string(static_cast<int>(powerUp)));
}

bool CanBeUsedAsInlevelBooster(PowerUp powerUp) { return HasAny(GetPowerUpType(powerUp), PowerUpType::InLevel); }

bool CanBeUsedAsPrelevelBooster(PowerUp powerUp) { return HasAny(GetPowerUpType(powerUp), PowerUpType::PreLevel); }

// SuperSwap, which fits both times, is reported as "pre_boost", because only the PreLevel flag is
// tested.
std::string GetAnalyticsActionSub1(PowerUp powerUp) { return CanBeUsedAsPrelevelBooster(powerUp) ? "pre_boost" : "powerup"; }

// For Hammer this gives "powerup.hammer.unlocks_after_level", so changing an identifier changes
// the text key too.
std::string GetUnlockTextKey(PowerUp powerUp) { return "powerup." + GetId(powerUp) + ".unlocks_after_level"; }

UnlockableFeature GetEquivalentUnlockableFeature(PowerUp powerUp)
{
    const Row* row = FindRow(powerUp);
    return row ? row->feature : UnlockableFeature::Undefined;
}

PowerUp GetEquivalentPowerup(UnlockableFeature feature)
{
    // Undefined matches the row of None, and a feature without a row falls through to None as
    // well. IsPowerUp relies on both giving the same answer.
    for (const Row& row : ROWS)
        if (row.feature == feature)
            return row.powerUp;
    return PowerUp::None;
}

bool IsPowerUp(UnlockableFeature feature) { return GetEquivalentPowerup(feature) != PowerUp::None; }

}
