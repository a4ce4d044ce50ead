/*
 * Turns a list of rows, each for one tile type or a run of siblings, into the table TILE_TYPES and
 * into the list of type names. The compiler builds the table, so a question to it costs one array
 * access and a misplaced row stops the build. The names come from the same rows on first use,
 * which keeps both in step. Paint colors, wobbling and the members of wildcards come from switches
 * instead, with a default for types that are not listed.
 */
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <deque>
#include <string>

namespace zarn {

namespace {

using enum TileObjectType;
using Class = TileObjectClass;
using Traits = TileTraits;

// TileTypeEncoder::Encode throws for types whose row has this in place of a code.
constexpr int NOT_STORED = TileTypeInfo::NOT_STORED;

// Whether the types of a row match by color: each by its own, or by all.
enum class Colors { None, One, All };

// One row covers count types with consecutive values, starting at first. They share class and
// traits, while name, stored code and single color advance within the run.
struct TileTypeRow {
    TileObjectType first;
    int count;
    // For a run this is the stem that gets a number; for a single type it is the whole name, as
    // with PortalColor1.
    std::string_view name;
    // The number in stored levels.
    int storedCode;
    Class objectClass = Class::None;
    Traits traits = Traits::None;
    Colors colors = Colors::None;
};

// SoapBubble takes only ShootThrough, so shots may settle in its cell although it is no floating
// type.
constexpr Traits AIRY = Traits::Floating | Traits::ShootThrough;

// In the order of their values. Types of the same kind in a row share a line; their names end in 1, 2 and so on.
constexpr TileTypeRow ROWS[] = {
    {Empty, 1, "Empty", 0},
    {BubbleColor1, 6, "BubbleColor", 1, Class::Bubble, Traits::BasicBubble, Colors::One},
    {GroupObject, 1, "GroupObject", 17},
    {Glass, 1, "Glass", 20, Class::Blocker},
    {Glass2x1, 1, "Glass2x1", 21, Class::Blocker, Traits::MultiTile},
    {Wood, 1, "Wood", 22, Class::Blocker},
    {Wood2x1, 1, "Wood2x1", 23, Class::Blocker, Traits::MultiTile},
    {Stone, 1, "Stone", 24, Class::Blocker},
    {Stone2x1, 1, "Stone2x1", 25, Class::Blocker, Traits::MultiTile},
    {Rubber1x1, 1, "Rubber1x1", 26, Class::Blocker, Traits::RubberTile},
    {Rubber2x1, 1, "Rubber2x1", 27, Class::Blocker, Traits::RubberTile | Traits::MultiTile},
    {TNT, 1, "TNT", 28, Class::Explosive, Traits::Explosive},
    {HorizontalBlast, 1, "HorizontalBlast", 29, Class::Explosive, Traits::Explosive},
    {VerticalBlast, 1, "VerticalBlast", 120, Class::Explosive, Traits::Explosive},
    {ColorBomb, 1, "ColorBomb", 158, Class::Explosive, Traits::Explosive},
    {FireworkRocket, 1, "FireworkRocket", 159, Class::Explosive},
    {WoodRubberWire, 1, "WoodRubberWire", 116, Class::Blocker, Traits::RubberWire},
    {GlassRubberWire, 1, "GlassRubberWire", 117, Class::Blocker, Traits::RubberWire},
    {StoneRubberWire, 1, "StoneRubberWire", 115, Class::Blocker, Traits::RubberWire},
    {MovingEnemy, 1, "MovingEnemy", 118, Class::Enemy, Traits::Enemy},
    {ExplodingEnemy, 1, "ExplodingEnemy", 121, Class::Enemy, Traits::Enemy | Traits::Explosive},
    {FlyingEnemy, 1, "FlyingEnemy", 122, Class::Enemy, Traits::Enemy},
    {PortalColor1, 1, "PortalColor1", 30, Class::None, Traits::Portal | AIRY | Traits::LeftBehind},
    {PortalColor2, 1, "PortalColor2", 31, Class::None, Traits::Portal | AIRY | Traits::LeftBehind},
    {PortalColor3, 1, "PortalColor3", 32, Class::None, Traits::Portal | AIRY | Traits::LeftBehind},
    {LaserGateColor1, 1, "LaserGateColor1", 33, Class::Blocker, Traits::LaserGate},
    {LaserGateColor2, 1, "LaserGateColor2", 34, Class::Blocker, Traits::LaserGate},
    {LaserGateColor3, 1, "LaserGateColor3", 35, Class::Blocker, Traits::LaserGate},
    {LaserGateColor4, 1, "LaserGateColor4", 147, Class::Blocker, Traits::LaserGate},
    {LaserGateColor5, 1, "LaserGateColor5", 148, Class::Blocker, Traits::LaserGate},
    {LaserGateColor6, 1, "LaserGateColor6", 149, Class::Blocker, Traits::LaserGate},
    {RubberWire1, 6, "RubberWire", 103, Class::Bubble, Traits::RubberWire, Colors::One},
    {RotatingWheel, 1, "RotatingWheel", 37, Class::Mover},
    {ConveyorPortal, 1, "ConveyorPortal", 157, Class::Mover},
    {TurnBonus, 1, "TurnBonus", 40, Class::BonusBubble},
    {FloatingCollectible, 1, "FloatingCollectible", 41, Class::LevelGoal, AIRY},
    {BonusSpawner, 1, "BonusSpawner", 42},
    {Goal, 1, "Goal", 43, Class::LevelGoal},
    {BoosterChargerA, 1, "BoosterChargerA", 44, Class::BonusBubble},
    {BoosterChargerB, 1, "BoosterChargerB", 45, Class::BonusBubble},
    {RandomBubble1, 6, "RandomBubble", 50, Class::None, Traits::Random},
    {GlueBubble1, 6, "GlueBubble", 56, Class::Glue, Traits::Glue, Colors::One},
    {RandomGlueBubble1, 6, "RandomGlueBubble", 62, Class::None, Traits::Glue | Traits::Random},
    {MatchExplodingBubble1, 6, "MatchExplodingBubble", 123, Class::Explosive, Traits::Explosive, Colors::One},
    {RandomMatchExplodingBubble1, 6, "RandomMatchExplodingBubble", 129, Class::None, Traits::Random},
    {TolkMatchExplodingBubble1, 6, "TolkMatchExplodingBubble", 166, Class::Explosive, Traits::Explosive | Traits::GrobBooster, Colors::One},
    {RandomRubberWire1, 6, "RandomRubberWire", 109, Class::None, Traits::RubberWire | Traits::Random},
    {IceBubble1, 6, "IceBubble", 135, Class::Bubble, Traits::Ice, Colors::One},
    {RandomIceBubble1, 6, "RandomIceBubble", 141, Class::None, Traits::Random},
    {RandomLaserGate1, 6, "RandomLaserGate", 150, Class::None, Traits::LaserGate | Traits::Random},
    {ScrollLock, 1, "ScrollLock", 156, Class::None, Traits::ScrollLock | AIRY | Traits::LeftBehind},
    {AnyBubble, 1, "AnyBubble", 80, Class::None, Traits::Wildcard},
    {AnyBreakable, 1, "AnyBreakable", 81, Class::None, Traits::Wildcard},
    {AnyExplosive, 1, "AnyExplosive", 82, Class::None, Traits::Wildcard},
    {BoosterShot1, 1, "BoosterShot1", 100, Class::None, Traits::TirloBooster},
    {BoosterShot2, 1, "BoosterShot2", 101, Class::None, Traits::TirloBooster | Traits::FlyThrough | Traits::SpecialShotPath},
    {BoosterShot3, 1, "BoosterShot3", 102, Class::None, Traits::TirloBooster | Traits::FlyThrough | Traits::SpecialShotPath},
    {BoosterShot4, 1, "BoosterShot4", 119, Class::None, Traits::TirloBooster},
    {BoosterShot5, 1, "BoosterShot5", NOT_STORED, Class::None, Traits::TirloBooster},
    {BoosterShot5_secondary, 1, "BoosterShot5_secondary", NOT_STORED, Class::None, Traits::TirloBooster},
    {BoosterShot6, 1, "BoosterShot6", NOT_STORED, Class::None, Traits::TirloBooster | Traits::SpecialShotPath},
    {BoosterShot7, 1, "BoosterShot7", NOT_STORED, Class::None, Traits::TirloBooster | Traits::FlyThrough | Traits::SpecialShotPath},
    {TolkGrobTNT, 1, "TolkGrobTNT", 160, Class::None, Traits::GrobBooster | Traits::Explosive},
    {RuvoBooster, 1, "RuvoBooster", 161, Class::BonusBubble, Traits::GrobBooster},
    {HeskMortar, 1, "HeskMortar", 162, Class::Explosive, Traits::GrobBooster | Traits::Explosive},
    {DunmoBooster, 1, "DunmoBooster", 163, Class::None, Traits::GrobBooster | Traits::Explosive | AIRY | Traits::LeftBehind},
    {BrukkBooster, 1, "BrukkBooster", 164, Class::None, Traits::GrobBooster},
    {WistroBooster, 1, "WistroBooster", 165},
    {BoosterHammer, 1, "BoosterHammer", NOT_STORED},
    {RainbowBubble, 1, "RainbowBubble", NOT_STORED, Class::None, Traits::RainbowBubble, Colors::All},
    {SoapBubble, 1, "SoapBubble", 172, Class::None, Traits::ShootThrough},
    {MaxValue, 1, "MaxValue", 173},
};

// Unrolls the rows so that a type's value is its index in the result. Because TILE_TYPES is
// constinit, this runs at compile time, and reaching the throw is a build error, not an exception
// in play.
constexpr std::array<TileTypeInfo, TILE_TYPE_COUNT> MakeTable()
{
    std::array<TileTypeInfo, TILE_TYPE_COUNT> table;
    std::size_t next = 0;
    // The number of slots filled so far must equal the value of the row's first type. After Empty
    // and six bubble colors it is 7, which has to be the value of GroupObject.
    for (const TileTypeRow& row : ROWS) {
        // Names are found by their place, so a type without a row would give its own to the next one.
        if (static_cast<std::size_t>(row.first) != next)
            throw "a type has no row, or stands elsewhere than its value";
        for (int i = 0; i < row.count; i++) {
            TileTypeInfo& info = table[next++];
            info.traits = row.traits;
            // Codes rise along a run: RubberWire1 has 103, so RubberWire3 gets 105. NOT_STORED
            // must stay as it is, since -1 + i would turn into a real code from the second sibling
            // on.
            info.storedCode = static_cast<std::int16_t>(row.storedCode == NOT_STORED ? NOT_STORED : row.storedCode + i);
            info.objectClass = row.objectClass;
            info.indexInRun = static_cast<std::uint8_t>(i);
            // Siblings of the same place share a color across kinds. BubbleColor3 and IceBubble3
            // both get code 3 and mask 4, so ColorEquals finds 4 & 4 and they match.
            if (row.colors == Colors::One) {
                info.colorCode = static_cast<std::uint8_t>(i + 1);
                info.colorMask = static_cast<std::uint8_t>(1 << i);
            }
            // All six bits are set, so the mask meets that of each colored type. The color code
            // stays 0, which means that IsMatchable is false for such a type although ColorEquals
            // can be true.
            if (row.colors == Colors::All)
                info.colorMask = 63;
        }
    }
    return table;
}

}

// Constant initialization lets static initializers in other sources read the table, whatever order
// they run in.
constinit const std::array<TileTypeInfo, TILE_TYPE_COUNT> TILE_TYPES = MakeTable();

// The argument only selects the overload. Both lists are built once and live until the program
// ends, so the returned span stays valid.
std::span<const engine::Enumerator<TileObjectType>> ListEnumerators(TileObjectType)
{
    // A deque, because the names must stay where they are.
    static const std::deque<std::string> NAMES = [] {
        std::deque<std::string> names;
        // Numbers start at 1 here, while indexInRun starts at 0: GlueBubble1 has index 0.
        for (const TileTypeRow& row : ROWS)
            for (int i = 1; i <= row.count; i++)
                names.push_back(std::string(row.name) + (row.count > 1 ? std::to_string(i) : ""));
        return names;
    }();
    static const std::vector<engine::Enumerator<TileObjectType>> ENUMERATORS = [] {
        std::vector<engine::Enumerator<TileObjectType>> enumerators;
        // The size before the insertion is the value of the type. This holds because MakeTable has
        // checked that the rows leave no gap.
        for (const std::string& name : NAMES)
            enumerators.push_back({static_cast<TileObjectType>(enumerators.size()), name});
        return enumerators;
    }();
    return ENUMERATORS;
}

TileObjectType GetFirstColorTypeOfColoredType(TileObjectType t)
{
    // GlueBubble4 has index 3, so three steps back lead to GlueBubble1. Random types also have an
    // index but no color, and the check sends them to Empty.
    return IsMatchable(t) ? static_cast<TileObjectType>(static_cast<int>(t) - GetInfo(t).indexInRun) : Empty;
}

// Only the six basic bubbles have a paint color here; other colored kinds, such as ice or glue,
// get the default color as well.
engine::Color BubbleTypeToColor(TileObjectType t)
{
    switch (t) {
    case BubbleColor1:
        return {1, 0.337F, 0.337F};
    case BubbleColor2:
        return {1, 0.92156863F, 0.015686275F};
    case BubbleColor3:
        return {0.337F, 1, 0.36F};
    case BubbleColor4:
        return {0.367F, 0.525F, 0.961F};
    case BubbleColor5:
        return {0.952F, 0.392F, 1};
    case BubbleColor6:
        return {0.957F, 0.969F, 0.984F};
    default:
        return {};
    }
}

float GetWobblingFactor(TileObjectType t)
{
    // Blocks shake less than bubbles, and those of two cells less than the single one of their
    // material: 0.3 for Wood, 0.2 for Wood2x1.
    switch (t) {
    case Glass:
    case Stone:
        return 0.15F;
    case Glass2x1:
    case Stone2x1:
        return 0.1F;
    case Wood:
        return 0.3F;
    case Wood2x1:
        return 0.2F;
    case Rubber1x1:
        return 0.6F;
    case Rubber2x1:
        return 0.45F;
    default:
        // Wires stand firm even when they are colored: RubberWire1 is of class Bubble, yet its
        // trait makes this 0.
        return SupportsWobbling(t) ? 1.0F : 0.0F;
    }
}

// The lists are written by hand and do not follow the traits or classes, so a new type joins a
// wildcard only when it is added here. SoapBubble, for one, counts as breakable without being of
// class Blocker.
std::vector<TileObjectType> AnyTypeToTypeArray(TileObjectType t)
{
    switch (t) {
    case AnyBubble:
        return {BubbleColor1, BubbleColor2, BubbleColor3, BubbleColor4, BubbleColor5, BubbleColor6};
    case AnyBreakable:
        return {Wood, Wood2x1, Glass, Glass2x1, Stone, Stone2x1, SoapBubble};
    case AnyExplosive:
        return {TNT, TolkGrobTNT, HorizontalBlast, HeskMortar, ColorBomb};
    // A caller gets one element even here, and it is Empty, not the type that was passed in.
    default:
        return {Empty};
    }
}

}
