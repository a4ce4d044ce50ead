#include "puzzle/level/LevelBuilder.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Files.h"
#include "engine/core/Log.h"
#include "engine/core/Record.h"
#include "puzzle/grid/GameGrid.h"
#include "puzzle/level/LevelData.h"
#include "puzzle/level/TileDataEncoder.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "puzzle/tiles/TileTypeEncoder.h"
#include <algorithm>
#include <stdexcept>

namespace zarn::LevelBuilder {

namespace {

constexpr int MAX_MOVES = 999;
constexpr int MAX_RANDOM_GROUPS = TileObject::BubbleColorCount;

// Groups made while a level is built are numbered apart from those that the tiles make themselves.
int GetGroupId(std::size_t index) { return ((static_cast<int>(index) + 1) << 16) + 20; }

void Require(bool condition, const std::string& otherwise)
{
    if (!condition)
        throw std::invalid_argument(otherwise);
}

// Puts the tiles of a level into their cells, one by one, and refuses those that have none.
class Board {
public:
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
        CheckCell(tile, tile.pos);
        // Belts run below the tiles that they carry.
        if (!isBelt)
            Occupy(tile, tile.pos);
        if (IsMultiTileType(tile.type))
            Occupy(tile, GridUtils::HexNeighbor(tile.pos, tile.direction));
        m_level.tiles.push_back(tile);
    }

private:
    void CheckCell(const TileObjectSpec& tile, IntVec2 pos) const
    {
        const bool isOnBoard = pos.y >= 0 && pos.y < m_level.height && pos.x >= 0 && pos.x < GameGrid::GetRowWidth(pos.y, m_level.width);
        Require(isOnBoard, Describe(tile) + " lies outside of the board");
    }

    void Occupy(const TileObjectSpec& tile, IntVec2 pos)
    {
        CheckCell(tile, pos);
        const auto cell = m_isOccupied.begin() + pos.y * m_level.width + pos.x;
        Require(!*cell, Describe(tile) + " lies on another tile");
        *cell = true;
    }

    static std::string Describe(const TileObjectSpec& tile)
    {
        return std::string(engine::GetEnumeratorName(tile.type)) + " at " + tile.pos.ToString();
    }

    Level& m_level;
    std::vector<bool> m_isOccupied;
};

void AddCells(const LevelSegmentData& segment, const std::vector<LockObjectiveType>& scrollLocks, Board& board)
{
    std::size_t lockCount = 0;
    for (std::size_t i = 0; i < segment.tileData.size(); i++) {
        TileObjectSpec tile = TileDataEncoder::Decode(segment.tileData[i], segment.version);
        if (tile.type == TileObjectType::Empty)
            continue;
        Require(tile.type != TileObjectType::ConveyorPortal, "a conveyor has no group");
        tile.pos = {static_cast<int>(i) % Level::WIDTH, static_cast<int>(i) / Level::WIDTH};
        if (tile.type == TileObjectType::ScrollLock && lockCount < scrollLocks.size())
            tile.variant = static_cast<int>(scrollLocks[lockCount++]);
        board.Add(tile);
    }
}

TileObjectSpec DecodeGroupTile(const StoredTile& stored, int groupId)
{
    Require(stored.direction >= 0 && stored.direction < static_cast<int>(DIRECTIONS.size()), "a grouped tile has no direction");
    return {.type = TileTypeEncoder::Decode(stored.tileObjectType),
        .pos = {stored.x, stored.y},
        .direction = static_cast<Directions>(stored.direction),
        .modifier = static_cast<Modifiers>(stored.modifier),
        .variant = stored.variant,
        .groupId = groupId};
}

void CheckConveyor(const std::vector<TileObjectSpec>& pieces)
{
    if (std::ranges::find(pieces, TileObjectType::ConveyorPortal, &TileObjectSpec::type) == pieces.end())
        return;
    const auto isPiece
        = [](const TileObjectSpec& tile) { return tile.type == TileObjectType::ConveyorPortal && (tile.variant == 0 || tile.variant == 1); };
    Require(std::ranges::all_of(pieces, isPiece), "a conveyor is grouped with something else");
    Require(std::ranges::count(pieces, 0, &TileObjectSpec::variant) == 2, "a conveyor needs two ends");
    Require(pieces.size() > 2, "a conveyor has no belt");
}

void AddGroups(const LevelSegmentData& segment, Board& board)
{
    for (std::size_t i = 0; i < segment.groupData.size(); i++) {
        std::vector<TileObjectSpec> tiles;
        for (const StoredTile& stored : segment.groupData[i].tiles)
            tiles.push_back(DecodeGroupTile(stored, GetGroupId(i)));
        CheckConveyor(tiles);
        for (const TileObjectSpec& tile : tiles)
            board.Add(tile);
    }
}

Level Build(const LevelData& data)
{
    const LevelSegmentData& segment = data.segmentData;
    Require(segment.height > 0 && segment.height <= MAX_HEIGHT, "a height of " + std::to_string(segment.height));
    Require(segment.tileData.size() == static_cast<std::size_t>(segment.height * Level::WIDTH),
        std::to_string(segment.tileData.size()) + " cells for a height of " + std::to_string(segment.height));
    Require(segment.numRandomGroupsUsed <= MAX_RANDOM_GROUPS, std::to_string(segment.numRandomGroupsUsed) + " random colours");

    Require(segment.groupData.size() <= segment.tileData.size(), std::to_string(segment.groupData.size()) + " groups");
    Require(data.moveLimit > 0 && data.moveLimit <= MAX_MOVES, std::to_string(data.moveLimit) + " moves");

    Level level;
    level.turns = data.moveLimit;
    level.height = segment.height;
    level.numRandomGroupsUsed = segment.numRandomGroupsUsed > 0 ? segment.numRandomGroupsUsed : MAX_RANDOM_GROUPS;
    level.levelObjectiveType = data.levelObjectiveType;
    level.scrollLocks = data.scrollLocks;
    level.stars = data.stars;
    level.bubbleFeederSequence = TileTypeEncoder::Decode(data.bubbleFeederSequence);
    for (const TileObjectType bubble : level.bubbleFeederSequence)
        Require(IsBasicBubbleOrRainbowBubble(bubble), std::string(engine::GetEnumeratorName(bubble)) + " cannot be shot");
    level.segments = {{.startRow = 0, .name = segment.name}};
    level.tags = data.tags;

    Board board(level);
    AddCells(segment, data.scrollLocks, board);
    AddGroups(segment, board);
    return level;
}

}

std::optional<Level> LoadLevel(const LevelData& data, std::string_view name)
{
    try {
        return Build(data);
    } catch (const std::invalid_argument& error) {
        engine::LogError("Level " + std::string(name) + " cannot be played: " + error.what());
        return std::nullopt;
    }
}

std::optional<Level> LoadLevelFromFile(const std::string& path)
{
    const std::optional<std::string> text = engine::ReadFile(path);
    if (!text) {
        engine::LogError("Can't load segment " + path);
        return std::nullopt;
    }
    return LoadLevel(engine::Record<LevelData>::ReadText(*text, path), path);
}

void SetupGrid(GameGrid& grid, const Level& level, ITileObjectFactory& factory)
{
    for (const TileObjectSpec& tile : level.tiles)
        factory.CreateTileObject(tile, grid);
}

}
