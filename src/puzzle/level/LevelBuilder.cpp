/*
 * Turns stored level data into a Level, or into nothing with a line in the log. Require throws at
 * the first broken rule, and TryToBuild catches that for both ways of building. AddPieces stacks
 * the pieces, then sends single cells and afterwards groups through one Board, which checks their
 * places and fills the tile list. SetupGrid later creates the objects from that list in the same
 * order.
 */
#include "puzzle/level/LevelBuilder.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Record.h"
#include "puzzle/level/LevelData.h"
#include "puzzle/level/TileDataEncoder.h"
#include "puzzle/playfield/GameGrid.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "puzzle/tiles/TileTypeEncoder.h"
#include <algorithm>
#include <stdexcept>

namespace zarn::LevelBuilder {

namespace {

constexpr int MAX_MOVES = 999;
constexpr int MAX_RANDOM_GROUPS = TileObject::BubbleColorCount;

// Throws the one kind of exception that TryToBuild catches, so it belongs only in code that runs
// inside a build.
void Require(bool condition, const std::string& otherwise)
{
    if (!condition)
        throw std::invalid_argument(otherwise);
}

// Groups made while a level is built are numbered apart from those that the tiles make themselves.
int GetGroupId(std::size_t index)
{
    // The number sits above the lower 16 bits: index 0 gives 65556. The last index allowed, 32766,
    // still fits into an int; one more would overflow the shift.
    constexpr std::size_t MAX_GROUPS = 32767;
    Require(index < MAX_GROUPS, "more than " + std::to_string(MAX_GROUPS) + " groups");
    return (static_cast<int>(index + 1) << 16) + 20;
}

std::string Describe(const TileObjectSpec& tile) { return std::string(engine::GetEnumeratorName(tile.type)) + " at " + tile.pos.ToString(); }

void RequireOnBoard(bool isOnBoard, const TileObjectSpec& tile) { Require(isOnBoard, Describe(tile) + " lies outside of the board"); }

// Puts the tiles of a level into their cells, one by one, and refuses those that have none.
class Board {
public:
    // The cells are counted here, so the level must already have its full height.
    explicit Board(Level& level)
        : m_level(level)
        , m_isOccupied(static_cast<std::size_t>(level.width * level.height))
    {
    }

    void Add(const TileObjectSpec& tile)
    {
        const bool canStand
            = tile.type != TileObjectType::Empty && tile.type != TileObjectType::MaxValue && !IsAnyType(tile.type) && !IsTirloBooster(tile.type);
        Require(canStand, Describe(tile) + " is nothing that stands on a board");
        const bool isBelt = tile.type == TileObjectType::ConveyorPortal && tile.variant > 0;
        // Belts skip Occupy, so their cell is checked here. The ends of a conveyor do take up
        // their cell.
        CheckCell(tile, tile.pos);
        // Belts run below the tiles that they carry.
        if (!isBelt)
            Occupy(tile, tile.pos);
        // A large tile also needs the neighbor in its direction, on the board and free. It is
        // still listed once, with its first cell.
        if (IsMultiTileType(tile.type))
            Occupy(tile, GridUtils::HexNeighbor(tile.pos, tile.direction));
        m_level.tiles.push_back(tile);
    }

private:
    void CheckCell(const TileObjectSpec& tile, IntVec2 pos) const
    {
        // The width depends on the row, so a tile in the unused last cell of a shorter row is
        // refused.
        RequireOnBoard(pos.y >= 0 && pos.y < m_level.height && pos.x >= 0 && pos.x < GameGrid::GetRowWidth(pos.y, m_level.width), tile);
    }

    void Occupy(const TileObjectSpec& tile, IntVec2 pos)
    {
        // Must come first, since the index below is only valid for a cell on the board. At width
        // 11, column 3 of row 2 is index 25.
        CheckCell(tile, pos);
        const auto cell = m_isOccupied.begin() + pos.y * m_level.width + pos.x;
        Require(!*cell, Describe(tile) + " lies on another tile");
        *cell = true;
    }

    Level& m_level;
    std::vector<bool> m_isOccupied;
};

// Where a stored piece of a level begins.
struct Piece {
    // Only refers to the stored data, which must outlive the piece.
    const LevelSegmentData& data;
    int startRow = 0;
};

// The caller's lock count runs on through all pieces, so goals are handed out from the top of the
// whole level and do not start again with each piece.
void AddCells(const Piece& piece, const std::vector<LockObjectiveType>& scrollLocks, std::size_t& lockCount, Board& board)
{
    for (std::size_t i = 0; i < piece.data.tileData.size(); i++) {
        TileObjectSpec tile = TileDataEncoder::Decode(piece.data.tileData[i], piece.data.version);
        if (tile.type == TileObjectType::Empty)
            continue;
        // The two ends and the belt can only be checked together, so conveyors are accepted from
        // groups alone.
        Require(tile.type != TileObjectType::ConveyorPortal, "a conveyor has no group");
        // Index 25 in a piece that starts at row 10 is column 3, row 12.
        tile.pos = {static_cast<int>(i) % Level::WIDTH, static_cast<int>(i) / Level::WIDTH + piece.startRow};
        // Locks beyond the end of the list keep the variant from their own cell.
        if (tile.type == TileObjectType::ScrollLock && lockCount < scrollLocks.size())
            tile.variant = static_cast<int>(scrollLocks[lockCount++]);
        board.Add(tile);
    }
}

TileObjectSpec DecodeGroupTile(const StoredTile& stored, int groupId)
{
    // Checked before the cast because the direction later serves as an index into the neighbor
    // tables.
    Require(stored.direction >= 0 && stored.direction < static_cast<int>(DIRECTIONS.size()), "a grouped tile has no direction");
    return {.type = TileTypeEncoder::Decode(stored.tileObjectType),
        .pos = {stored.x, stored.y},
        .direction = static_cast<Directions>(stored.direction),
        .modifier = static_cast<Modifiers>(stored.modifier),
        .variant = stored.variant,
        .groupId = groupId};
}

// Variant 0 is an end and 1 a belt. Groups without any conveyor tile pass unchecked.
void CheckConveyor(const std::vector<TileObjectSpec>& pieces)
{
    if (std::ranges::find(pieces, TileObjectType::ConveyorPortal, &TileObjectSpec::type) == pieces.end())
        return;
    const auto isPiece
        = [](const TileObjectSpec& tile) { return tile.type == TileObjectType::ConveyorPortal && (tile.variant == 0 || tile.variant == 1); };
    Require(std::ranges::all_of(pieces, isPiece), "a conveyor is grouped with something else");
    Require(std::ranges::count(pieces, 0, &TileObjectSpec::variant) == 2, "a conveyor needs two ends");
    // Exactly two tiles are ends by now, so a third one must be a belt.
    Require(pieces.size() > 2, "a conveyor has no belt");
}

void AddGroups(const Piece& piece, std::size_t& groupCount, Board& board)
{
    for (const StoredGroup& group : piece.data.groupData) {
        std::vector<TileObjectSpec> tiles;
        for (const StoredTile& stored : group.tiles) {
            // All tiles of a group share one number, made from the running count; the stored id is
            // not used.
            TileObjectSpec& tile = tiles.emplace_back(DecodeGroupTile(stored, GetGroupId(groupCount)));
            // No row of a piece lies in another one, however large its number is.
            RequireOnBoard(tile.pos.y >= 0 && tile.pos.y < piece.data.height, tile);
            tile.pos.y += piece.startRow;
        }
        // Needs the whole group, so its tiles are gathered before the first one goes on the board.
        CheckConveyor(tiles);
        for (const TileObjectSpec& tile : tiles)
            board.Add(tile);
        // Counts on through all pieces, so that groups of different pieces never share a number.
        groupCount++;
    }
}

void CheckSize(const LevelSegmentData& segment)
{
    // The height comes first: the product below relies on it being positive and small enough not
    // to overflow. At the limit of 200 there are 2200 cells.
    Require(segment.height > 0 && segment.height <= MAX_HEIGHT, "a height of " + std::to_string(segment.height));
    Require(segment.tileData.size() == static_cast<std::size_t>(segment.height * Level::WIDTH),
        std::to_string(segment.tileData.size()) + " cells for a height of " + std::to_string(segment.height));
    Require(segment.groupData.size() <= segment.tileData.size(), std::to_string(segment.groupData.size()) + " groups");
}

// Puts the pieces under each other, the first one at the top.
void AddPieces(std::span<const LevelSegmentData> segments, const std::vector<LockObjectiveType>& scrollLocks, Level& level)
{
    std::vector<Piece> pieces;
    for (const LevelSegmentData& segment : segments) {
        CheckSize(segment);
        // The height so far is the start of this piece: with heights 8 and 12 the pieces start at
        // rows 0 and 8, and the level ends up 20 high.
        pieces.push_back({.data = segment, .startRow = level.height});
        level.segments.push_back({.startRow = level.height, .name = segment.name});
        level.height += segment.height;
    }
    // One board serves all pieces, so overlaps are also found between single cells and groups.
    Board board(level);
    std::size_t lockCount = 0;
    for (const Piece& piece : pieces)
        AddCells(piece, scrollLocks, lockCount, board);
    std::size_t groupCount = 0;
    for (const Piece& piece : pieces)
        AddGroups(piece, groupCount, board);
}

Level Build(const LevelData& data)
{
    const int randomGroups = data.segmentData.numRandomGroupsUsed;
    // Only the upper end is refused. Zero or less is allowed and stands for all colors further
    // down.
    Require(randomGroups <= MAX_RANDOM_GROUPS, std::to_string(randomGroups) + " random colors");
    Require(data.moveLimit > 0 && data.moveLimit <= MAX_MOVES, std::to_string(data.moveLimit) + " moves");
    for (const auto& [stars, score] : data.stars.GetScores())
        Require(score >= 0, std::to_string(score) + " points for star " + std::to_string(stars));

    Level level;
    level.turns = data.moveLimit;
    level.numRandomGroupsUsed = randomGroups > 0 ? randomGroups : MAX_RANDOM_GROUPS;
    level.levelObjectiveType = data.levelObjectiveType;
    level.scrollLocks = data.scrollLocks;
    level.stars = data.stars;
    level.bubbleFeederSequence = TileTypeEncoder::Decode(data.bubbleFeederSequence);
    // A sequence may be empty, but one type that is neither a basic nor a rainbow bubble refuses
    // the whole level.
    for (const TileObjectType bubble : level.bubbleFeederSequence)
        Require(IsBasicBubbleOrRainbowBubble(bubble), std::string(engine::GetEnumeratorName(bubble)) + " cannot be shot");
    level.tags = data.tags;
    // A whole level is a stack of one piece, so it goes through the same checks as several.
    AddPieces({&data.segmentData, 1}, data.scrollLocks, level);
    return level;
}

// None when something in it cannot be.
template <class Make> std::optional<Level> TryToBuild(std::string_view name, Make make)
{
    // A half-built level is dropped with the exception, so callers get a complete one or none.
    // Other exceptions pass through.
    try {
        return make();
    } catch (const std::invalid_argument& error) {
        engine::LogError("Level " + std::string(name) + " cannot be played: " + error.what());
        return std::nullopt;
    }
}

}

std::optional<Level> LoadLevel(const LevelData& data, std::string_view name)
{
    return TryToBuild(name, [&] { return Build(data); });
}

std::optional<Level> LoadLevelFromSegments(std::span<const LevelSegmentData> segments, int turns, std::string_view name)
{
    return TryToBuild(name, [&] {
        Require(!segments.empty(), "there are no segments");
        // Apart from turns, tiles, height and segments, everything keeps its default, such as 6
        // random colors and no objective. The pieces' own tags and color counts are not taken
        // over.
        Level level;
        level.turns = turns;
        // With no goals given, each scroll lock keeps the variant decoded from its cell.
        AddPieces(segments, {}, level);
        return level;
    });
}

std::optional<Level> LoadLevelFromFile(const std::string& path)
{
    const std::optional<std::string> text = engine::ReadFile(path);
    if (!text) {
        engine::LogError("Can't load segment " + path);
        return std::nullopt;
    }
    // The text is read before LoadLevel is entered, outside its try block, so an error from
    // reading reaches the caller.
    return LoadLevel(engine::Record<LevelData>::ReadText(*text, path), path);
}

void SetupGrid(GameGrid& grid, const Level& level, ITileObjectFactory& factory)
{
    // Keeps the order of the list, so single tiles are created before the groups.
    for (const TileObjectSpec& tile : level.tiles)
        factory.CreateTileObject(tile, grid);
}

}
