#pragma once
#include "engine/core/Describe.h"
#include "foundation/Flags.h"
#include "foundation/definitions/UnlockableFeature.h"
#include <string>
#include <string_view>

namespace zarn {

// What the player owns by the piece and spends to get through a level.
enum class PowerUp {
    None = 0,
    Hammer = 101,
    Rainbow = 102,
    SuperSwap = 201,
    ExtraMoves = 202,
    SuperCharge = 203,
};
BOOST_DESCRIBE_ENUM(PowerUp, None, Hammer, Rainbow, SuperSwap, ExtraMoves, SuperCharge)

// When a power-up can be spent.
enum class PowerUpType {
    None = 0,
    InLevel = 1,
    PreLevel = 2,
};
BOOST_DESCRIBE_ENUM(PowerUpType, None, InLevel, PreLevel)
constexpr bool IsSetOfFlags(PowerUpType) { return true; }

// What names a power-up in the inventory, in statistics and in texts.
namespace PowerUpIds {

inline constexpr const char* None = "none";
inline constexpr const char* Hammer = "hammer";
inline constexpr const char* Rainbow = "rainbow";
inline constexpr const char* SuperSwap = "super_swap";
inline constexpr const char* ExtraMoves = "extra_moves";
inline constexpr const char* SuperCharge = "super_charge";

}

// Everything but the look-ups by feature throws for values and identifiers that are no power-up.
namespace PowerUpMethods {

std::string GetId(PowerUp powerUp);
PowerUp GetPowerUp(std::string_view id);
PowerUpType GetPowerUpType(PowerUp powerUp);
bool CanBeUsedAsInlevelBooster(PowerUp powerUp);
bool CanBeUsedAsPrelevelBooster(PowerUp powerUp);
std::string GetAnalyticsActionSub1(PowerUp powerUp);
// The text behind the key has a place for the level that opens the power-up.
std::string GetUnlockTextKey(PowerUp powerUp);

// Undefined for None, which needs no unlocking.
UnlockableFeature GetEquivalentUnlockableFeature(PowerUp powerUp);
// None for a feature that is no power-up.
PowerUp GetEquivalentPowerup(UnlockableFeature feature);
bool IsPowerUp(UnlockableFeature feature);

}

}
