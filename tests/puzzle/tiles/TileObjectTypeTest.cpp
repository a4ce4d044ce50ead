/*
 * Checks what the game knows about each tile type and how types and whole tiles become numbers in
 * stored levels. The type tests put yes-or-no questions to every enumerator and compare the
 * answers as text. The encoder tests go from type to code and back, hold the codes to a fixed
 * table, and feed in numbers that must be refused. TileDataEncoder packs a type together with
 * direction, modifier and variant, and brings cells of an older layout up to date.
 */
#include "engine/core/Log.h"
#include "puzzle/level/TileDataEncoder.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "puzzle/tiles/TileTypeEncoder.h"
#include <gtest/gtest.h>

namespace zarn {
namespace {

using enum TileObjectType;

TEST(TileObjectType, MatchesByColorAcrossAllKinds)
{
    struct Case {
        TileObjectType a;
        TileObjectType b;
        bool isEqual;
    };
    // Matching goes by color and not by equal types: Empty does not even match itself. A rainbow
    // matches what has a color, but not wood. Laser gates and random bubbles carry a number in
    // their names and still match no bubble of that number.
    const Case CASES[] = {
        {GlueBubble2, BubbleColor2, true},
        {IceBubble6, RubberWire6, true},
        {BubbleColor1, BubbleColor2, false},
        {RainbowBubble, TolkMatchExplodingBubble5, true},
        {RainbowBubble, Wood, false},
        {Empty, Empty, false},
        {LaserGateColor2, BubbleColor2, false},
        {RandomBubble1, BubbleColor1, false},
    };
    for (const Case& c : CASES)
        EXPECT_EQ(ColorEquals(c.a, c.b), c.isEqual) << engine::GetEnumeratorName(c.a) << " and " << engine::GetEnumeratorName(c.b);
    // The answer stays within the kind, so GlueBubble4 leads to GlueBubble1 and not to
    // BubbleColor1. A rainbow belongs to no row of colors and gives Empty.
    EXPECT_EQ(GetFirstColorTypeOfColoredType(GlueBubble4), GlueBubble1);
    EXPECT_EQ(GetFirstColorTypeOfColoredType(RainbowBubble), Empty);
}

// All types for which the answer is yes; of several in a row only the first and the last.
std::string ListTypes(bool (*question)(TileObjectType))
{
    std::string list;
    for (int i = 0; i < TILE_TYPE_COUNT; i++) {
        // The range check comes before the question, so the loop may ask about the neighbors -1
        // and TILE_TYPE_COUNT at both ends.
        const auto isYes = [question](int type) { return type >= 0 && type < TILE_TYPE_COUNT && question(static_cast<TileObjectType>(type)); };
        // Skips types with the answer no, and those inside a run, whose neighbors both say yes.
        if (!isYes(i) || (isYes(i - 1) && isYes(i + 1)))
            continue;
        // A yes just before means that this type closes a run. If types 4, 5, 6 and 9 say yes, the
        // text is the name of 4, two dots, the name of 6, a space and the name of 9.
        const char* separator = isYes(i - 1) ? ".." : " ";
        list += (list.empty() ? "" : separator) + std::string(engine::GetEnumeratorName(static_cast<TileObjectType>(i)));
    }
    return list;
}

// Gives the comparison with a class the plain signature that ListTypes takes, one function for
// each class.
template <TileObjectClass CLASS> bool IsOfClass(TileObjectType t) { return ToClass(t) == CLASS; }

TEST(TileObjectType, KnowsWhatEachTypeIsLike)
{
    struct Case {
        // A function pointer takes ordinary functions, template instances and lambdas, but no
        // lambda that captures something.
        bool (*question)(TileObjectType);
        std::string_view types;
    };
    // The texts follow the order of the enumerators. A new type inside a run changes nothing if
    // its answer is yes, and splits the run if it is no. Negated questions list the exceptions
    // where nearly all types say yes.
    const Case CASES[] = {
        {IsExplosive,
            "TNT..ColorBomb ExplodingEnemy MatchExplodingBubble1..MatchExplodingBubble6 TolkMatchExplodingBubble1..TolkMatchExplodingBubble6 "
            "TolkGrobTNT HeskMortar..DunmoBooster"},
        {IsTirloBooster, "BoosterShot1..BoosterShot7"},
        {IsGrobBooster, "TolkMatchExplodingBubble1..TolkMatchExplodingBubble6 TolkGrobTNT..BrukkBooster"},
        {IsFlyThroughOrJumpOverTirloBooster, "BoosterShot2..BoosterShot3 BoosterShot7"},
        {IsTirloBoosterWithSpecialShotPath, "BoosterShot2..BoosterShot3 BoosterShot6..BoosterShot7"},
        {IsBasicBubbleOrRainbowBubble, "BubbleColor1..BubbleColor6 RainbowBubble"},
        {IsGlueType, "GlueBubble1..RandomGlueBubble6"},
        {IsWireType,
            "WoodRubberWire..StoneRubberWire LaserGateColor1..RubberWire6 RandomRubberWire1..RandomRubberWire6 RandomLaserGate1..RandomLaserGate6"},
        {IsRubberWire, "WoodRubberWire..StoneRubberWire RubberWire1..RubberWire6 RandomRubberWire1..RandomRubberWire6"},
        {IsFloatingType, "PortalColor1..PortalColor3 FloatingCollectible ScrollLock DunmoBooster"},
        {IsShootThroughType, "PortalColor1..PortalColor3 FloatingCollectible ScrollLock DunmoBooster SoapBubble"},
        {[](TileObjectType t) { return !KeepsLevelFromProgressing(t); }, "PortalColor1..PortalColor3 ScrollLock DunmoBooster"},
        {[](TileObjectType t) { return !IsShotTargetType(t); }, "Rubber1x1..Rubber2x1 PortalColor1..PortalColor3 ScrollLock"},
        {[](TileObjectType t) { return !IsSupportingType(t); }, "MovingEnemy..PortalColor3"},
        {IsAnyType, "AnyBubble..AnyExplosive"},

        {IsOfClass<TileObjectClass::Bubble>, "BubbleColor1..BubbleColor6 RubberWire1..RubberWire6 IceBubble1..IceBubble6"},
        {IsOfClass<TileObjectClass::Blocker>, "Glass..Rubber2x1 WoodRubberWire..StoneRubberWire LaserGateColor1..LaserGateColor6"},
        {IsOfClass<TileObjectClass::Explosive>,
            "TNT..FireworkRocket MatchExplodingBubble1..MatchExplodingBubble6 TolkMatchExplodingBubble1..TolkMatchExplodingBubble6 HeskMortar"},
        {IsOfClass<TileObjectClass::BonusBubble>, "TurnBonus BoosterChargerA..BoosterChargerB RuvoBooster"},
        {IsOfClass<TileObjectClass::LevelGoal>, "FloatingCollectible Goal"},
        {IsOfClass<TileObjectClass::Enemy>, "MovingEnemy..FlyingEnemy"},
        {IsOfClass<TileObjectClass::Mover>, "RotatingWheel..ConveyorPortal"},
        {IsOfClass<TileObjectClass::Glue>, "GlueBubble1..GlueBubble6"},
    };
    for (const Case& c : CASES)
        EXPECT_EQ(ListTypes(c.question), c.types);
}

TEST(TileObjectType, HasANameThatLeadsBackToIt)
{
    // Other loops cast each number below TILE_TYPE_COUNT to a type, which needs as many
    // enumerators as the constant says.
    ASSERT_EQ(engine::GetEnumerators<TileObjectType>().size(), static_cast<std::size_t>(TILE_TYPE_COUNT));
    for (const TileObjectType type : {Empty, BubbleColor6, LaserGateColor4, RandomLaserGate6, BoosterShot5_secondary, MaxValue})
        EXPECT_EQ(engine::FindEnumerator<TileObjectType>(engine::GetEnumeratorName(type)), type);
    EXPECT_EQ(engine::GetEnumeratorName(GlueBubble3), "GlueBubble3");
}

TEST(TileTypeEncoder, ReadsBackWhatItStores)
{
    int stored = 0;
    for (int i = 0; i < TILE_TYPE_COUNT; i++) {
        const TileObjectType type = static_cast<TileObjectType>(i);
        // Types without a stored code exist only in play, and Encode throws for them, so they must
        // be left out before the round trip.
        if (GetInfo(type).storedCode == TileTypeInfo::NOT_STORED)
            continue;
        // If two types shared a code, Decode could return only one of them, and the other would
        // fail here.
        EXPECT_EQ(TileTypeEncoder::Decode(TileTypeEncoder::Encode(type)), type) << engine::GetEnumeratorName(type) << " shares its stored code";
        stored++;
    }
    // The count keeps the loop from passing by skipping too much. Whoever adds a type that is not
    // stored has to raise the 6.
    EXPECT_EQ(stored, TILE_TYPE_COUNT - 6);
    EXPECT_THROW(TileTypeEncoder::Encode(RainbowBubble), std::invalid_argument);
}

// Every level that was ever stored is full of these numbers.
TEST(TileTypeEncoder, NeverChangesAStoredCode)
{
    struct Run {
        int code;
        TileObjectType first;
        TileObjectType last;
    };
    // Codes rise by one within a run, but the runs do not follow the enumerators. LaserGateColor3
    // has 35 and LaserGateColor4 has 147, and StoneRubberWire has 115 although it comes after
    // WoodRubberWire with 116. A new type therefore needs an unused code and must not shift the
    // others.
    const Run RUNS[] = {{0, Empty, BubbleColor6}, {17, GroupObject, GroupObject}, {20, Glass, HorizontalBlast}, {30, PortalColor1, LaserGateColor3},
        {37, RotatingWheel, RotatingWheel}, {40, TurnBonus, BoosterChargerB}, {50, RandomBubble1, RandomGlueBubble6}, {80, AnyBubble, AnyExplosive},
        {100, BoosterShot1, BoosterShot3}, {103, RubberWire1, RubberWire6}, {109, RandomRubberWire1, RandomRubberWire6},
        {115, StoneRubberWire, StoneRubberWire}, {116, WoodRubberWire, GlassRubberWire}, {118, MovingEnemy, MovingEnemy},
        {119, BoosterShot4, BoosterShot4}, {120, VerticalBlast, VerticalBlast}, {121, ExplodingEnemy, FlyingEnemy},
        {123, MatchExplodingBubble1, RandomMatchExplodingBubble6}, {135, IceBubble1, RandomIceBubble6}, {147, LaserGateColor4, LaserGateColor6},
        {150, RandomLaserGate1, ScrollLock}, {157, ConveyorPortal, ConveyorPortal}, {158, ColorBomb, FireworkRocket},
        {160, TolkGrobTNT, WistroBooster}, {166, TolkMatchExplodingBubble1, TolkMatchExplodingBubble6}, {172, SoapBubble, MaxValue}};
    // The distance from the first type is added to the code of the run: RubberWire4 is three after
    // RubberWire1, so it is read from 103 + 3 = 106.
    for (const Run& run : RUNS)
        for (int type = static_cast<int>(run.first); type <= static_cast<int>(run.last); type++)
            EXPECT_EQ(TileTypeEncoder::Decode(run.code + type - static_cast<int>(run.first)), static_cast<TileObjectType>(type))
                << engine::GetEnumeratorName(run.first);
}

TEST(TileTypeEncoder, RefusesCodesWithoutAMeaning)
{
    // Never given to a type, so it stands for the value in play.
    EXPECT_EQ(TileTypeEncoder::Decode(7), GroupObject);
    // A tile that the game no longer has, and one that it never had.
    EXPECT_THROW(TileTypeEncoder::Decode(36), std::invalid_argument);
    EXPECT_THROW(TileTypeEncoder::Decode(4000), std::invalid_argument);

    const engine::LogCapture log;
    // A negative code does not throw like an unknown positive one. It is logged and read as an
    // empty cell.
    EXPECT_EQ(TileTypeEncoder::Decode(-5), Empty);
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "-5"));
}

TEST(TileDataEncoder, PacksATileIntoOneNumber)
{
    const TileObjectSpec tile{.type = BubbleColor3, .direction = Directions::DownRight, .modifier = Modifiers::Pivot, .variant = 2};
    // The type fills the lowest digits, here 3, and the variant the fifth digit from the right,
    // here 2. Direction and modifier make up the remaining 0x105000.
    EXPECT_EQ(TileDataEncoder::Encode(tile), 0x125003);
    // Both layouts read this cell alike, as its bit 15 is not set.
    for (const int version : {1, 0}) {
        const TileObjectSpec decoded = TileDataEncoder::Decode(0x125003, version);
        EXPECT_EQ(decoded.type, tile.type);
        EXPECT_EQ(decoded.direction, tile.direction);
        EXPECT_EQ(decoded.modifier, tile.modifier);
        EXPECT_EQ(decoded.variant, tile.variant);
    }
    // The variant has four bits, so 17 keeps only 17 - 16 = 1 and does not spill into the
    // modifier.
    EXPECT_EQ(TileDataEncoder::Encode({.type = BubbleColor3, .variant = 17}), 0x010003);
    EXPECT_EQ(TileDataEncoder::Decode(0).type, Empty);
    // Bits 12 to 14 hold 7 here, which decoding refuses instead of passing on a wrong tile.
    EXPECT_THROW(TileDataEncoder::Decode(0x007003), std::invalid_argument);
    EXPECT_THROW(TileDataEncoder::Decode(1, 2), std::invalid_argument);
}

TEST(TileDataEncoder, BringsOldCellsToTheNewestLayout)
{
    // Bit 15 means nothing, and goes when a cell is written anew.
    std::vector cells{0x125003, 0, 0x12D003};
    // Version 1 is the newest, so the cells stay untouched, even the one with the idle bit.
    TileDataEncoder::Convert(cells, 1);
    EXPECT_EQ(cells, (std::vector{0x125003, 0, 0x12D003}));
    // From version 0 each cell is written anew, and 0x12D003 loses 0x8000 and becomes 0x125003.
    TileDataEncoder::Convert(cells, 0);
    EXPECT_EQ(cells, (std::vector{0x125003, 0, 0x125003}));
    EXPECT_THROW(TileDataEncoder::Convert(cells, 2), std::invalid_argument);
}

}
}
