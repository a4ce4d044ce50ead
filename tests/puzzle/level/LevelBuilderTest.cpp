/*
 * Tests how stored level data becomes a playable Level, or is refused with a logged reason. A
 * stored segment has a flat array of encoded cells, 11 per row, and a list of groups whose tiles
 * carry their own positions. The builder checks both, places the cells before the groups, and
 * gives tiles of a group a common id. Levels come from one LevelData, from several segments
 * stacked downwards, or from a JSON file, and the tests compare the resulting tile list as text so
 * that order counts too.
 */
#include "puzzle/level/LevelBuilder.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/TemporaryFolder.h"
#include "puzzle/level/LevelData.h"
#include "puzzle/level/TileDataEncoder.h"
#include "puzzle/tiles/TileTypeEncoder.h"
#include <filesystem>
#include <fstream>
#include <functional>
#include <gmock/gmock.h>
#include <limits>

namespace zarn {
namespace {

using enum TileObjectType;

// Packs a tile into the single number that a cell holds. The overload below makes the unpacked
// form used in groups, with its own position.
int Store(TileObjectType type, int variant = 0) { return TileDataEncoder::Encode({.type = type, .variant = variant}); }

StoredTile Store(TileObjectType type, int x, int y, int variant)
{
    return {.x = x, .y = y, .variant = variant, .tileObjectType = TileTypeEncoder::Encode(type)};
}

// Three rows with a bubble in the upper left corner.
LevelData MakeLevelData()
{
    LevelData data;
    data.moveLimit = 12;
    data.segmentData.height = 3;
    // Three rows of 11 cells. The cell at x, y has the index y * 11 + x, and cells left at 0 are
    // empty.
    data.segmentData.tileData.resize(33);
    data.segmentData.tileData[0] = Store(BubbleColor1);
    return data;
}

TEST(LevelBuilder, PlacesCellsAndGroups)
{
    LevelData data = MakeLevelData();
    data.bubbleFeederSequence = {TileTypeEncoder::Encode(BubbleColor4)};
    data.scrollLocks = {LockObjectiveType::CollectKeys, LockObjectiveType::CollectCollectibles};
    // Both locks are stored with variant 0. The builder numbers them 1 and 2 in reading order,
    // which ties them to the entries of scrollLocks.
    data.segmentData.tileData[11 + 9] = Store(ScrollLock);
    data.segmentData.tileData[22 + 10] = Store(ScrollLock);
    // Belts run below other tiles.
    StoredTile end = Store(ConveyorPortal, 2, 0, 0);
    end.direction = static_cast<int>(Directions::Left);
    // The two groups deliberately share the stored id 3. Their tiles still have to end up with
    // different group ids, which come from the position in the list: 1 * 65536 + 20 = 65556 and 2
    // * 65536 + 20 = 131092.
    data.segmentData.groupData = {{.id = 3, .tiles = {Store(PortalColor1, 4, 1, 0)}},
        {.id = 3, .tiles = {Store(ConveyorPortal, 0, 1, 0), Store(ConveyorPortal, 0, 0, 1), end}}};
    data.segmentData.numRandomGroupsUsed = 3;
    data.stars.threeStarsScore = 900;

    const std::optional<Level> level = LevelBuilder::LoadLevel(data, "test");
    ASSERT_TRUE(level);
    EXPECT_EQ(level->turns, 12);
    EXPECT_EQ(level->numRandomGroupsUsed, 3);
    EXPECT_EQ(level->scrollLocks, data.scrollLocks);
    EXPECT_EQ(level->stars.threeStarsScore, 900);
    EXPECT_EQ(level->bubbleFeederSequence, std::vector{BubbleColor4});
    std::string tiles;
    for (const TileObjectSpec& t : level->tiles)
        tiles += std::string(engine::GetEnumeratorName(t.type)) + ' ' + t.pos.ToString() + " variant " + std::to_string(t.variant) + " group "
            + std::to_string(t.groupId) + '\n';
    // The belt piece at 0,0 shares its cell with the bubble there, and both are kept.
    EXPECT_EQ(tiles,
        "BubbleColor1 0,0 variant 0 group 0\n"
        "ScrollLock 9,1 variant 1 group 0\n"
        "ScrollLock 10,2 variant 2 group 0\n"
        "PortalColor1 4,1 variant 0 group 65556\n"
        "ConveyorPortal 0,1 variant 0 group 131092\n"
        "ConveyorPortal 0,0 variant 1 group 131092\n"
        "ConveyorPortal 2,0 variant 0 group 131092\n");
    // The last tile is the conveyor end built by hand above, so this checks that a group tile
    // keeps its direction.
    EXPECT_EQ(level->tiles.back().direction, Directions::Left);
}

TEST(LevelBuilder, RefusesBadLevelsByName)
{
    struct Case {
        const char* error;
        std::function<void(LevelSegmentData&)> spoil;
        // The default does nothing, so that most cases need to spoil just the segment.
        std::function<void(LevelData&)> spoilRules = [](LevelData&) {};
    };
    const auto nothing = [](LevelSegmentData&) {};
    const auto group = [](std::vector<StoredTile> tiles) {
        return [tiles = std::move(tiles)](LevelSegmentData& s) { s.groupData = {{.id = 1, .tiles = tiles}}; };
    };
    // Each case breaks one rule of an otherwise valid level. Odd rows are one cell shorter, so
    // 10,1 (index 11 + 10 = 21) is outside while 10,2 is a proper cell. Wood2x1 covers a second
    // cell to its right: from 10,2 it would reach column 11, and from 3,0 it takes 4,0. The bubble
    // at 0,0 from MakeLevelData is what the portal collides with. For conveyors, variant 0 is an
    // end and variant 1 a belt piece.
    const Case cases[] = {
        {"a height of 0", [](LevelSegmentData& s) { s.height = 0; }},
        {"a height of 2000000000", [](LevelSegmentData& s) { s.height = 2000000000; }},
        {"0 moves", nothing, [](LevelData& d) { d.moveLimit = 0; }},
        {"1000 moves", nothing, [](LevelData& d) { d.moveLimit = 1000; }},
        {"-1 points for star 2", nothing, [](LevelData& d) { d.stars.twoStarsScore = -1; }},
        {"Wood2x1 cannot be shot", nothing, [](LevelData& d) { d.bubbleFeederSequence = {TileTypeEncoder::Encode(Wood2x1)}; }},
        {"32 cells for a height of 3", [](LevelSegmentData& s) { s.tileData.pop_back(); }},
        {"7 random colors", [](LevelSegmentData& s) { s.numRandomGroupsUsed = 7; }},
        {"Unsupported tile data version", [](LevelSegmentData& s) { s.version = 2; }},
        {"no tile type has the stored code 4000", [](LevelSegmentData& s) { s.tileData[5] = 4000; }},
        {"AnyBubble at 5,0 is nothing that stands on a board", [](LevelSegmentData& s) { s.tileData[5] = Store(AnyBubble); }},
        {"has no direction", [](LevelSegmentData& s) { s.tileData[5] = Store(BubbleColor1) | 7 << 12; }},
        {"BubbleColor1 at 10,1 lies outside", [](LevelSegmentData& s) { s.tileData[21] = Store(BubbleColor1); }},
        {"Wood2x1 at 10,2 lies outside", [](LevelSegmentData& s) { s.tileData[32] = Store(Wood2x1); }},
        {"BubbleColor1 at 4,0 lies on another tile",
            [](LevelSegmentData& s) { s.tileData[4] = Store(BubbleColor1), s.tileData[3] = Store(Wood2x1); }},
        {"Empty at 4,0 is nothing that stands on a board", group({{.x = 4}})},
        {"PortalColor1 at 4,-1 lies outside", group({Store(PortalColor1, 4, -1, 0)})},
        {"PortalColor1 at 0,0 lies on another tile", group({Store(PortalColor1, 0, 0, 0)})},
        {"no direction", group({{.x = 1, .direction = 6, .tileObjectType = 1}})},
        {"a conveyor has no group", [](LevelSegmentData& s) { s.tileData[5] = Store(ConveyorPortal); }},
        {"a conveyor needs two ends", group({Store(ConveyorPortal, 1, 1, 0), Store(ConveyorPortal, 2, 1, 1), Store(ConveyorPortal, 3, 1, 1)})},
        {"a conveyor has no belt", group({Store(ConveyorPortal, 1, 1, 0), Store(ConveyorPortal, 2, 1, 0)})},
        {"a conveyor is grouped with something else", group({Store(ConveyorPortal, 1, 1, 0), Store(BubbleColor1, 2, 1, 0)})},
    };
    for (const Case& c : cases) {
        // Data and log are made anew for each case, so neither damage nor a message from one case
        // can satisfy the next.
        LevelData data = MakeLevelData();
        c.spoil(data.segmentData);
        c.spoilRules(data);
        const engine::LogCapture log;
        EXPECT_FALSE(LevelBuilder::LoadLevel(data, "meadow_7")) << c.error;
        EXPECT_TRUE(log.Has(engine::LogLevel::Error, "Level meadow_7 cannot be played")) << c.error;
        EXPECT_TRUE(log.Has(engine::LogLevel::Error, c.error)) << c.error;
    }
}

TEST(LevelBuilder, PutsPiecesUnderEachOther)
{
    LevelSegmentData top = MakeLevelData().segmentData;
    top.height = 12;
    top.tileData.resize(12 * 11);
    top.groupData = {{.tiles = {Store(PortalColor1, 4, 1, 0)}}};
    top.name = "top";
    LevelSegmentData bottom = top;
    bottom.height = 10;
    // The copy had 12 rows. The cell array has to shrink with the height, since a mismatch between
    // them is refused.
    bottom.tileData.resize(10 * 11);
    bottom.name = "bottom";

    const std::optional<Level> level = LevelBuilder::LoadLevelFromSegments(std::array{top, bottom}, 25, "test");
    ASSERT_TRUE(level);
    EXPECT_EQ(level->height, 22);
    EXPECT_EQ(level->segments.at(1).name + std::to_string(level->segments[1].startRow), "bottom12");
    std::string tiles;
    for (const TileObjectSpec& t : level->tiles)
        tiles += t.pos.ToString() + " of " + std::to_string(t.groupId) + "; ";
    // Rows of the second piece are moved down by the 12 rows of the first, so 4,1 becomes 4,13.
    // Group numbering runs on across pieces, which keeps the two portals apart. The cells of both
    // pieces come before the groups.
    EXPECT_EQ(tiles, "0,0 of 0; 0,12 of 0; 4,1 of 65556; 4,13 of 131092; ");
}

TEST(LevelBuilder, RefusesNumbersThatNoSumCouldHold)
{
    LevelSegmentData piece = MakeLevelData().segmentData;
    // The piece comes second, below three rows, so adding its start row to this y would overflow
    // an int. The message shows the y as stored, which means that it is checked before it is
    // moved.
    piece.groupData = {{.tiles = {Store(PortalColor1, 4, std::numeric_limits<int>::max(), 0)}}};
    const engine::LogCapture log;
    EXPECT_FALSE(LevelBuilder::LoadLevelFromSegments(std::array{MakeLevelData().segmentData, piece}, 25, "test"));
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "PortalColor1 at 4,2147483647 lies outside of the board"));

    piece.height = LevelBuilder::MAX_HEIGHT;
    piece.tileData.resize(static_cast<std::size_t>(piece.height * Level::WIDTH));
    // Empty groups use up numbers as well. One piece has as many groups as cells, and 15 pieces
    // together pass the limit, though just 15 groups hold a tile. With ids in steps of 65536,
    // group 32767 still fits an int, while 32768 * 65536 = 2147483648 does not.
    piece.groupData.assign(piece.tileData.size(), {.tiles = {}});
    piece.groupData.back().tiles = {Store(PortalColor1, 4, 1, 0)};
    EXPECT_FALSE(LevelBuilder::LoadLevelFromSegments(std::vector(15, piece), 25, "test"));
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "more than 32767 groups"));
}

TEST(LevelBuilder, ReadsFiles)
{
    const engine::TemporaryFolder folder;
    const std::string file = folder.GetPath() + "/drawn.level";
    // The stream is a temporary that closes at the end of the statement, so the text is on disk
    // before the level is loaded.
    std::ofstream(file) << R"({"moveLimit": 9, "levelObjectiveType": 13, "segmentData": {"height": 1, "tileData": [0,0,0,0,0,0,0,0,0,0,0]}})";
    const std::optional<Level> level = LevelBuilder::LoadLevelFromFile(file);
    ASSERT_TRUE(level);
    EXPECT_EQ(level->turns, 9);
    // The file names no number of random groups, and 6 is what such a level gets.
    EXPECT_EQ(level->numRandomGroupsUsed, 6);
    EXPECT_EQ(level->levelObjectiveType, LevelObjectiveType::CollectAllCollectibles);

    std::ofstream(file) << "[]";
    // Valid JSON of the wrong shape throws, whereas a missing file, tested below, gives an empty
    // result and an error that names the path.
    EXPECT_THROW(LevelBuilder::LoadLevelFromFile(file), engine::JsonError);
    std::filesystem::remove(file);

    const engine::LogCapture log;
    EXPECT_FALSE(LevelBuilder::LoadLevelFromFile(file));
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, file));
}

}
}
