#pragma once
#include "engine/core/OrderedMap.h"
#include "foundation/IntVec2.h"
#include "puzzle/grid/GridUtils.h"
#include "puzzle/playfield/TileObject.h"
#include "puzzle/playfield/TileObjectGroup.h"
#include <array>
#include <concepts>
#include <memory>
#include <span>
#include <vector>

namespace zarn {

// The occupants of the cells around a cell, in the order of the directions. Empty cells are left out.
class Neighbours {
public:
    using value_type = TileObject*;
    using const_iterator = TileObject* const*;

    void Add(TileObject& t) { m_objects[m_count++] = &t; }
    const_iterator begin() const { return m_objects.data(); }
    const_iterator end() const { return m_objects.data() + m_count; }
    std::size_t size() const { return m_count; }
    bool empty() const { return m_count == 0; }

private:
    std::array<TileObject*, 6> m_objects{};
    std::size_t m_count = 0;
};

// The board of one level: which tile object stands in which cell, and lists of the special ones. It holds no rules. It owns every
// object that was ever added; disposed ones keep their cells until Cleanup, and their memory until the level ends.
class GameGrid {
public:
    using ColorCounts = std::array<int, TileObject::BubbleColorCount>;

    // Marks what becomes a goal or a collectible when the level begins.
    static constexpr int GoalSpawnerGroup = 560;

    // The factors make tiles and flying bubbles larger or smaller than the cells.
    GameGrid(int width, int height, float hexColliderSizeMultiplier = 1, float sphereCastWidthMultiplier = 0.5F);

    int GetWidth() const { return m_width; }
    int GetHeight() const { return m_height; }
    // The radius of a tile as shots meet it, and of a flying bubble.
    float GetHexColliderSize() const { return m_hexColliderSize; }
    float GetHexColliderSphereCastSize() const { return m_sphereCastSize; }

    // Odd rows are one cell shorter.
    int GetRowWidth(int y) const { return GetRowWidth(y, m_width); }
    static int GetRowWidth(int y, int gridWidth) { return gridWidth - (y & 1); }
    bool IsValidLocation(IntVec2 pos) const { return pos.y >= 0 && pos.y < m_height && pos.x >= 0 && pos.x < GetRowWidth(pos.y); }

    // The occupant, disposed or not; none for an empty cell and outside of the board.
    TileObject* GetTileObjectAtPosition(IntVec2 pos) const { return IsValidLocation(pos) ? m_tileMap[GetCellIndex(pos)] : nullptr; }
    // For an empty cell: what the last cleanup removed from it.
    TileObject* GetStillExistingOrPreviouslyRemovedTileObjectAtPosition(IntVec2 pos) const;
    // Each object once, also when it fills two of the cells.
    std::vector<TileObject*> GetTileObjectsAtPositions(std::span<const IntVec2> positions) const;
    // Where a shot at that cell could settle: there, or next to it.
    std::vector<IntVec2> GetClosestTilePositionsUnoccupiedByBlockingTiles(IntVec2 pos) const;

    Neighbours GetAllNeighbours(IntVec2 pos) const;
    Neighbours GetUndisposedNeighbours(IntVec2 pos) const;
    bool HasNeighbours(IntVec2 pos) const { return !GetUndisposedNeighbours(pos).empty(); }
    // Whether a wire runs through the cell, from post to post.
    bool IsOccludedByLine(IntVec2 pos) const;
    // From the top to the lowest object.
    int GetOccupiedRows() const;

    TileObject& AddTileObject(std::unique_ptr<TileObject> t);
    template <std::derived_from<TileObject> T> T& Add(std::unique_ptr<T> t)
    {
        T& added = *t;
        AddTileObject(std::move(t));
        return added;
    }
    // Takes the object off the board at once. A cell that was given to another object since then keeps it.
    void RemoveTileObject(TileObject& t);
    // Removes all disposed objects.
    void Cleanup();

    // Only into a cell that is empty or holds something disposed.
    void MoveTileObject(TileObject& t, IntVec2 newPosition);
    // Either may be empty. Outside of the board nothing happens.
    void SwapTileObjects(IntVec2 left, IntVec2 right);
    // For an object that already knows its new cell.
    void ApplyPositionChange(TileObject& t, IntVec2 oldPos);

    // In the order in which they were added.
    const std::vector<TileObject*>& GetTileObjects() const { return m_tileObjects; }
    std::vector<TileObject*> GetPivotObjects() const;
    const std::vector<IExplodingTileObject*>& GetExplodingObjects() const { return m_explodingTileObjects; }
    const std::vector<MoverTileObject*>& GetMoverObjects() const { return m_moverObjects; }
    // Those that are gone stay in the list.
    const std::vector<MovingEnemyTileObject*>& GetMovingBlockers() const { return m_movingBlockers; }
    // From the top; a lock's id is its place here.
    const std::vector<TileObject*>& GetScrollLocks() const { return m_scrollLocks; }
    // None when no lock has that id.
    TileObject* FindScrollLock(int lockId) const;
    // The lowest one still in play, or none.
    TileObject* GetBottomMostScrollLock() const;

    // None when there is no such group.
    TileObjectGroup* FindTileObjectGroup(int groupId);
    const TileObjectGroup* FindTileObjectGroup(int groupId) const { return const_cast<GameGrid*>(this)->FindTileObjectGroup(groupId); }
    // Its objects keep their id.
    void RemoveTileObjectGroup(int groupId) { m_tileObjectGroups.erase(groupId); }

    // Counts what can be matched, by color.
    void UpdateColorCount(int firstRowBelowScrollLock);
    const ColorCounts& GetCountsOfColoredBubbles() const { return m_countsOfColoredBubbles; }
    const ColorCounts& GetCountsOfColoredBubblesBelowScrollLock() const { return m_countsBelowLock; }
    // What a plain bubble finds to match.
    int GetCountForBubbleType(TileObjectType bubble) const;
    int GetCountForBubbleTypeBelowScrollLock(TileObjectType bubble) const;

private:
    std::size_t GetCellIndex(IntVec2 pos) const { return static_cast<std::size_t>(pos.y * m_width + pos.x); }
    void PutIntoCell(TileObject* t, IntVec2 pos);
    template <class Accept> Neighbours GetNeighbours(IntVec2 pos, Accept accept) const;
    // From everything but the list of all objects.
    void Unregister(TileObject& t);

    int m_width;
    int m_height;
    float m_hexColliderSize;
    float m_sphereCastSize;
    std::vector<std::unique_ptr<TileObject>> m_everAdded;
    std::vector<TileObject*> m_tileMap;
    std::vector<TileObject*> m_tileObjects;
    std::vector<TileObject*> m_lastCleanedTileObjects;
    std::vector<IExplodingTileObject*> m_explodingTileObjects;
    std::vector<MoverTileObject*> m_moverObjects;
    std::vector<MovingEnemyTileObject*> m_movingBlockers;
    std::vector<TileObject*> m_scrollLocks;
    engine::OrderedMap<int, TileObjectGroup> m_tileObjectGroups;
    ColorCounts m_countsOfColoredBubbles{};
    ColorCounts m_countsBelowLock{};
};

}
