#pragma once
#include "engine/core/Geometry.h"
#include "foundation/Flags.h"
#include "puzzle/tiles/TileObjectType.h"
#include <array>
#include <cstdint>
#include <vector>

namespace zarn {

// What the rules ask about a type. Most questions below are one look into the table TILE_TYPES.
enum class TileTraits : std::uint32_t {
    None = 0,
    BasicBubble = 1 << 0,
    RainbowBubble = 1 << 1,
    Ice = 1 << 2,
    Glue = 1 << 3,
    Explosive = 1 << 4,
    Enemy = 1 << 5,
    Portal = 1 << 6,
    LaserGate = 1 << 7,
    RubberWire = 1 << 8,
    RubberTile = 1 << 9,
    MultiTile = 1 << 10,
    ScrollLock = 1 << 11,
    // Hangs in the air: nothing holds it, and it holds nothing.
    Floating = 1 << 12,
    // Shots aimed at its cell may settle there.
    ShootThrough = 1 << 13,
    // The level scrolls on although it is there.
    LeftBehind = 1 << 14,
    TirloBooster = 1 << 15,
    GrobBooster = 1 << 16,
    // Passes through or over what it meets.
    FlyThrough = 1 << 17,
    SpecialShotPath = 1 << 18,
    // Becomes a concrete color when the level is set up.
    Random = 1 << 19,
    Wildcard = 1 << 20,
};
constexpr bool IsSetOfFlags(TileTraits) { return true; }

struct TileTypeInfo {
    static constexpr int NOT_STORED = -1;

    TileTraits traits = TileTraits::None;
    TileObjectClass objectClass = TileObjectClass::None;
    // 1 to 6 for what matches by color, else 0.
    std::uint8_t colorCode = 0;
    // The bits of all colors that it matches.
    std::uint8_t colorMask = 0;
    // The place among its six siblings, from 0.
    std::uint8_t indexInRun = 0;
    // The number in stored levels, which is not the value in play.
    std::int16_t storedCode = NOT_STORED;
};

inline constexpr int TILE_TYPE_COUNT = static_cast<int>(TileObjectType::MaxValue) + 1;
extern const std::array<TileTypeInfo, TILE_TYPE_COUNT> TILE_TYPES;

inline const TileTypeInfo& GetInfo(TileObjectType t) { return TILE_TYPES[static_cast<std::size_t>(t)]; }
inline bool HasTrait(TileObjectType t, TileTraits any) { return HasAny(GetInfo(t).traits, any); }

// Colors. A rainbow bubble matches every colored type; types without color match nothing, not even each other.
inline int GetColorCode(TileObjectType t) { return GetInfo(t).colorCode; }
// The place of a colored type in lists of all six.
inline std::size_t GetColorIndex(TileObjectType t) { return static_cast<std::size_t>(GetColorCode(t) - 1); }
inline int GetColorMask(TileObjectType t) { return GetInfo(t).colorMask; }
inline bool ColorEquals(TileObjectType type, TileObjectType other) { return (GetInfo(type).colorMask & GetInfo(other).colorMask) != 0; }
inline bool IsMatchable(TileObjectType t) { return GetInfo(t).colorCode != 0; }
// The first color of the same kind, Empty for a type without color.
TileObjectType GetFirstColorTypeOfColoredType(TileObjectType t);
// How the shot queue paints a bubble.
engine::Color BubbleTypeToColor(TileObjectType t);

inline bool IsBasicBubble(TileObjectType t) { return HasTrait(t, TileTraits::BasicBubble); }
inline bool IsBasicBubbleOrRainbowBubble(TileObjectType t) { return HasTrait(t, TileTraits::BasicBubble | TileTraits::RainbowBubble); }
inline bool IsGlueType(TileObjectType t) { return HasTrait(t, TileTraits::Glue); }
inline bool IsMatchableIce(TileObjectType t) { return HasTrait(t, TileTraits::Ice); }
// The firework rocket is none.
inline bool IsExplosive(TileObjectType t) { return HasTrait(t, TileTraits::Explosive); }
inline bool IsEnemyType(TileObjectType t) { return HasTrait(t, TileTraits::Enemy); }
inline bool IsPortalType(TileObjectType t) { return HasTrait(t, TileTraits::Portal); }
inline bool IsLaserGate(TileObjectType t) { return HasTrait(t, TileTraits::LaserGate); }
inline bool IsRubberWire(TileObjectType t) { return HasTrait(t, TileTraits::RubberWire); }
inline bool IsMatchableRubberWireBubble(TileObjectType t) { return IsRubberWire(t) && IsMatchable(t); }
inline bool IsWireType(TileObjectType t) { return HasTrait(t, TileTraits::LaserGate | TileTraits::RubberWire); }
inline bool IsRubberTile(TileObjectType t) { return HasTrait(t, TileTraits::RubberTile); }
inline bool IsLockType(TileObjectType t) { return HasTrait(t, TileTraits::ScrollLock); }
// Fills two cells.
inline bool IsMultiTileType(TileObjectType t) { return HasTrait(t, TileTraits::MultiTile); }

// Boosters: the shots of the Tirlos and what the Grobs place.
inline bool IsTirloBooster(TileObjectType t) { return HasTrait(t, TileTraits::TirloBooster); }
inline bool IsGrobBooster(TileObjectType t) { return HasTrait(t, TileTraits::GrobBooster); }
inline bool IsBooster(TileObjectType t) { return HasTrait(t, TileTraits::TirloBooster | TileTraits::GrobBooster); }
inline bool IsFlyThroughOrJumpOverTirloBooster(TileObjectType t) { return HasTrait(t, TileTraits::FlyThrough); }
inline bool IsTirloBoosterWithSpecialShotPath(TileObjectType t) { return HasTrait(t, TileTraits::SpecialShotPath); }
inline bool IsTripleShot(TileObjectType t) { return t == TileObjectType::BoosterShot5; }
// What flies on both sides of a triple shot.
inline bool IsSecondaryType(TileObjectType t) { return t == TileObjectType::BoosterShot5_secondary; }
inline TileObjectType GetSecondaryType(TileObjectType t) { return IsTripleShot(t) ? TileObjectType::BoosterShot5_secondary : t; }
// For a shot that bounces off what it hits: how many things it hits until one stops it. 0 for all others.
constexpr int GetExtraBounceCount(TileObjectType t) { return t == TileObjectType::BoosterShot6 ? 2 : 0; }

// What a type does to the grid around it.
inline bool IsShotTargetType(TileObjectType t) { return !HasTrait(t, TileTraits::RubberTile | TileTraits::Portal | TileTraits::ScrollLock); }
inline bool IsValidDirectManipulationTarget(TileObjectType t) { return !HasTrait(t, TileTraits::Portal | TileTraits::ScrollLock); }
inline bool IsSupportingType(TileObjectType t) { return !HasTrait(t, TileTraits::Enemy | TileTraits::Portal); }
inline bool IsFloatingType(TileObjectType t) { return HasTrait(t, TileTraits::Floating); }
inline bool IsShootThroughType(TileObjectType t) { return HasTrait(t, TileTraits::ShootThrough); }
inline bool KeepsLevelFromProgressing(TileObjectType t) { return !HasTrait(t, TileTraits::LeftBehind); }
inline TileObjectClass ToClass(TileObjectType t) { return GetInfo(t).objectClass; }
inline bool IsMoverType(TileObjectType t) { return ToClass(t) == TileObjectClass::Mover; }
// Only single objects are pivots, by their modifier.
inline bool IsPivotType(TileObjectType) { return false; }
// Whether it can carry a modifier.
inline bool IsModifiableType(TileObjectType t) { return !IsRubberTile(t) && !IsPortalType(t) && !IsWireType(t); }
// How much it shakes when something hits its neighborhood, compared with a bubble; 0 for what stands firm.
float GetWobblingFactor(TileObjectType t);
inline bool SupportsWobbling(TileObjectType t) { return !IsWireType(t) && !IsEnemyType(t) && !IsMoverType(t); }

inline bool IsRandomType(TileObjectType t) { return HasTrait(t, TileTraits::Random); }
inline bool IsRandomBasicBubble(TileObjectType t) { return t >= TileObjectType::RandomBubble1 && t <= TileObjectType::RandomBubble6; }
inline bool IsRandomLaserGate(TileObjectType t) { return IsRandomType(t) && IsLaserGate(t); }
// Becomes something that matches by color.
inline bool IsRandomTypeMatchable(TileObjectType t) { return IsRandomType(t) && !IsLaserGate(t); }
// 0 to 5, or -1 for a type that is not random.
inline int GetIndexWithinRandomizationGroup(TileObjectType t) { return IsRandomType(t) ? GetInfo(t).indexInRun : -1; }

// Wildcards stand in the design data for several types at once.
inline bool IsAnyType(TileObjectType t) { return HasTrait(t, TileTraits::Wildcard); }
// Only Empty for a type that is no wildcard.
std::vector<TileObjectType> AnyTypeToTypeArray(TileObjectType t);

}
