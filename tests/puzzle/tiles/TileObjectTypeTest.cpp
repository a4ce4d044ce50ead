#include "engine/core/Log.h"
#include "puzzle/level/TileDataEncoder.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "puzzle/tiles/TileTypeEncoder.h"
#include <gtest/gtest.h>

namespace zarn {
namespace {

using enum TileObjectType;

TEST(TileObjectType, MatchesByColourAcrossAllKinds)
{
    struct Case {
        TileObjectType a;
        TileObjectType b;
        bool isEqual;
    };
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
    EXPECT_EQ(GetFirstColorTypeOfColoredType(GlueBubble4), GlueBubble1);
    EXPECT_EQ(GetFirstColorTypeOfColoredType(RainbowBubble), Empty);
}

TEST(TileObjectType, HasANameThatLeadsBackToIt)
{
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
        if (GetInfo(type).storedCode == TileTypeInfo::NOT_STORED)
            continue;
        EXPECT_EQ(TileTypeEncoder::Decode(TileTypeEncoder::Encode(type)), type);
        stored++;
    }
    EXPECT_EQ(stored, TILE_TYPE_COUNT - 6);
    EXPECT_THROW(TileTypeEncoder::Encode(RainbowBubble), std::invalid_argument);
}

TEST(TileTypeEncoder, RefusesCodesWithoutAMeaning)
{
    // Never given to a type, so it stands for the value in play.
    EXPECT_EQ(TileTypeEncoder::Decode(7), GroupObject);
    // A tile that the game no longer has, and one that it never had.
    EXPECT_THROW(TileTypeEncoder::Decode(36), std::invalid_argument);
    EXPECT_THROW(TileTypeEncoder::Decode(4000), std::invalid_argument);

    const engine::LogCapture log;
    EXPECT_EQ(TileTypeEncoder::Decode(-5), Empty);
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "-5"));
}

TEST(TileDataEncoder, PacksATileIntoOneNumber)
{
    const TileObjectSpec tile{.type = BubbleColor3, .direction = Directions::DownRight, .modifier = Modifiers::Pivot, .variant = 2};
    EXPECT_EQ(TileDataEncoder::Encode(tile), 0x125003);
    for (const int version : {1, 0}) {
        const TileObjectSpec decoded = TileDataEncoder::Decode(0x125003, version);
        EXPECT_EQ(decoded.type, tile.type);
        EXPECT_EQ(decoded.direction, tile.direction);
        EXPECT_EQ(decoded.modifier, tile.modifier);
        EXPECT_EQ(decoded.variant, tile.variant);
    }
    EXPECT_EQ(TileDataEncoder::Encode({.type = BubbleColor3, .variant = 17}), 0x010003);
    EXPECT_EQ(TileDataEncoder::Decode(0).type, Empty);
    EXPECT_THROW(TileDataEncoder::Decode(0x007003), std::invalid_argument);
    EXPECT_THROW(TileDataEncoder::Decode(1, 2), std::invalid_argument);
}

TEST(TileDataEncoder, BringsOldCellsToTheNewestLayout)
{
    // Bit 15 means nothing, and goes when a cell is written anew.
    std::vector cells{0x125003, 0, 0x12D003};
    TileDataEncoder::Convert(cells, 1);
    EXPECT_EQ(cells, (std::vector{0x125003, 0, 0x12D003}));
    TileDataEncoder::Convert(cells, 0);
    EXPECT_EQ(cells, (std::vector{0x125003, 0, 0x125003}));
    EXPECT_THROW(TileDataEncoder::Convert(cells, 2), std::invalid_argument);
}

}
}
