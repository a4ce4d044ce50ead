#pragma once
#include "engine/core/Describe.h"
#include "foundation/Flags.h"

namespace zarn {

// What the characters beside the grid react to. Their design data decides how.
enum class CharacterViewEvent {
    None = 0,
    GameWon = 1,
    GameLost = 2,
    BoosterFiring = 4,
    PlayerIdling = 8,
    GoodCombo = 16,
    GreatCombo = 32,
    BoosterCharged = 64,
    TileExplosion = 128,
    FailedShot = 256,
    GameStarted = 512,
    RestartedWithMoreTurns = 1024,
    StressThreshold = 2048,
    SkeletonEvent = 4096,
    HammerTime = 8192,
    BoosterFiringContinued = 16384,
    BoosterFiringEnded = 32768,
    SuperChargeActivated = 65536,
    // The player begins to aim, and lets go without a shot.
    AimStarted = 131072,
    AimEnded = 262144,
    BubbleShot = 524288,
};
BOOST_DESCRIBE_ENUM(CharacterViewEvent, None, GameWon, GameLost, BoosterFiring, PlayerIdling, GoodCombo, GreatCombo, BoosterCharged, TileExplosion,
    FailedShot, GameStarted, RestartedWithMoreTurns, StressThreshold, SkeletonEvent, HammerTime, BoosterFiringContinued, BoosterFiringEnded,
    SuperChargeActivated, AimStarted, AimEnded, BubbleShot)
constexpr bool IsSetOfFlags(CharacterViewEvent) { return true; }

}
