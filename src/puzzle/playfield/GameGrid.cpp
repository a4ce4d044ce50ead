/*
 * Keeps the cell map, the list of objects on the board and the lists of special objects in step
 * with each other. AddTileObject enters an object everywhere it belongs, and Unregister takes it
 * out again for both RemoveTileObject and Cleanup. Moves go through PutIntoCell, which guards the
 * map, and end with the object's ApplyMove. Disposing alone changes nothing here, so queries that
 * care about it ask the object itself. Color counts are a snapshot that UpdateColorCount has to
 * renew.
 */
#include "puzzle/playfield/GameGrid.h"
#include "puzzle/playfield/GameCollider.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <algorithm>
#include <stdexcept>

namespace zarn {

namespace {

// From the center of a cell to the middle of an edge, in sizes of the cell.
constexpr float INNER_RADIUS = 0.8660254F;

// Both cells of a large blocker count as one.
bool IsSameTile(const TileObject& a, const TileObject& b)
{
    // A shared group id alone is not enough, because wire posts are grouped too.
    return &a == &b || (IsMultiTileType(a.GetTileObjectType()) && IsMultiTileType(b.GetTileObjectType()) && a.GetGroupId() == b.GetGroupId());
}

bool IsStandingWire(const TileObject& t) { return t.IsAlive() && IsWireType(t.GetTileObjectType()); }

bool IsInLine(IntVec2 pos, IntVec2 start, IntVec2 end)
{
    // A cell 2 steps from the start is on the line only if it is the very cell that the line
    // reaches after 2 steps. The length check keeps out cells beyond the end.
    const int steps = GridUtils::Distance(start, pos);
    return steps <= GridUtils::Distance(start, end) && GridUtils::GetHexInLine(start, end, steps) == pos;
}

}

// With the default factors a tile's radius is about 0.866 of the cell size and a bubble's 0.433.
// Each row gets the full width in the map, so at width 10 the cell (3, 2) has index 23, and the
// last slot of an odd row stays empty.
GameGrid::GameGrid(int width, int height, float hexColliderSizeMultiplier, float sphereCastWidthMultiplier)
    : m_width(width)
    , m_height(height)
    , m_hexColliderSize(GridUtils::HexSize * INNER_RADIUS * hexColliderSizeMultiplier)
    , m_sphereCastSize(GridUtils::HexSize * INNER_RADIUS * sphereCastWidthMultiplier)
    , m_tileMap(static_cast<std::size_t>(width) * static_cast<std::size_t>(height))
{
}

TileObject* GameGrid::GetStillExistingOrPreviouslyRemovedTileObjectAtPosition(IntVec2 pos) const
{
    if (TileObject* occupant = GetTileObjectAtPosition(pos))
        return occupant;
    // The list also holds what RemoveTileObject took away since the last Cleanup. Its pointers
    // stay valid because m_everAdded keeps the objects.
    const auto removed = std::ranges::find(m_lastCleanedTileObjects, pos, &TileObject::GetTilePos);
    return IsValidLocation(pos) && removed != m_lastCleanedTileObjects.end() ? *removed : nullptr;
}

std::vector<TileObject*> GameGrid::GetTileObjectsAtPositions(std::span<const IntVec2> positions) const
{
    std::vector<TileObject*> found;
    for (const IntVec2 pos : positions) {
        TileObject* t = GetTileObjectAtPosition(pos);
        // The object found first stands for both halves of a large blocker, so the order of the
        // positions decides which half is returned.
        if (t && std::ranges::none_of(found, [t](const TileObject* other) { return IsSameTile(*t, *other); }))
            found.push_back(t);
    }
    return found;
}

std::vector<IntVec2> GameGrid::GetClosestTilePositionsUnoccupiedByBlockingTiles(IntVec2 pos) const
{
    if (!GetTileObjectAtPosition(pos))
        return {pos};
    std::vector<IntVec2> positions;
    for (const Directions direction : DIRECTIONS) {
        const IntVec2 neighbor = GridUtils::HexNeighbor(pos, direction);
        const TileObject* occupant = GetTileObjectAtPosition(neighbor);
        // A disposed occupant still blocks here unless its type lets shots through.
        if (!occupant || IsShootThroughType(occupant->GetTileObjectType()))
            positions.push_back(neighbor);
    }
    return positions;
}

// The result has room for six and Add does not check, so there may be at most one entry per
// direction. Both halves of a large blocker are listed if both touch the cell.
template <class Accept> Neighbours GameGrid::GetNeighbours(IntVec2 pos, Accept accept) const
{
    Neighbours neighbors;
    for (const Directions direction : DIRECTIONS)
        if (TileObject* t = GetTileObjectAtPosition(GridUtils::HexNeighbor(pos, direction)); t && accept(*t))
            neighbors.Add(*t);
    return neighbors;
}

Neighbours GameGrid::GetAllNeighbours(IntVec2 pos) const
{
    return GetNeighbours(pos, [](const TileObject&) { return true; });
}

Neighbours GameGrid::GetUndisposedNeighbours(IntVec2 pos) const
{
    return GetNeighbours(pos, [](const TileObject& t) { return t.IsAlive(); });
}

bool GameGrid::IsOccludedByLine(IntVec2 pos) const
{
    for (const auto& [id, group] : m_tileObjectGroups) {
        const std::vector<TileObject*>& posts = group.GetObjects();
        if (std::ranges::none_of(posts, [](const TileObject* t) { return IsStandingWire(*t); }))
            continue;
        // Only posts that follow each other in the group are joined. If B of A, B, C is disposed
        // but still listed, neither A to B nor B to C counts, and A is not joined to C.
        for (std::size_t i = 1; i < posts.size(); i++)
            if (posts[i - 1]->IsAlive() && posts[i]->IsAlive() && IsInLine(pos, posts[i - 1]->GetTilePos(), posts[i]->GetTilePos()))
                return true;
    }
    return false;
}

int GameGrid::GetOccupiedRows() const
{
    // Rows count from 0 at the top, so a lowest object in row 7 gives 8. A board without objects
    // gives 1.
    int lowest = 0;
    for (const TileObject* t : m_tileObjects)
        lowest = std::max(lowest, t->GetTileY());
    return lowest + 1;
}

void GameGrid::PutIntoCell(TileObject* t, IntVec2 pos)
{
    // The index alone would not reveal a bad position: at width 4, (3, 1) gives 7, which lies in
    // the map, though row 1 has only 3 cells.
    if (!IsValidLocation(pos))
        throw std::out_of_range("no cell " + pos.ToString() + " on a grid of " + IntVec2{m_width, m_height}.ToString());
    m_tileMap[GetCellIndex(pos)] = t;
}

TileObject& GameGrid::AddTileObject(std::unique_ptr<TileObject> added)
{
    TileObject& t = *added;
    // This comes first because it may throw, and then no list knows the object yet. An earlier
    // occupant loses the cell but stays in the lists.
    if (!t.IsFloatingOverGrid())
        PutIntoCell(&t, t.GetTilePos());
    // The id is the index in m_everAdded, which never shrinks, so no id is given twice on this
    // grid.
    t.m_id = static_cast<int>(m_everAdded.size());
    m_everAdded.push_back(std::move(added));
    m_tileObjects.push_back(&t);

    if (IExplodingTileObject* exploding = t.AsExploding())
        m_explodingTileObjects.push_back(exploding);
    if (MoverTileObject* mover = t.AsMover())
        m_moverObjects.push_back(mover);
    if (MovingEnemyTileObject* enemy = t.AsMovingEnemy())
        m_movingBlockers.push_back(enemy);
    if (t.GetTileObjectType() == TileObjectType::ScrollLock)
        m_scrollLocks.push_back(&t);
    // The first member creates the group; for later ones try_emplace returns the existing group.
    if (t.IsGrouped())
        m_tileObjectGroups.try_emplace(t.GetGroupId(), t.GetGroupId()).first->second.AddObject(t);
    return t;
}

void GameGrid::RemoveTileObject(TileObject& t)
{
    std::erase(m_tileObjects, &t);
    Unregister(t);
}

void GameGrid::Cleanup()
{
    m_lastCleanedTileObjects.clear();
    // Unregister leaves m_tileObjects alone, which allows calling it inside this loop; the list
    // itself is thinned out afterwards.
    for (TileObject* t : m_tileObjects)
        if (t->IsDisposed())
            Unregister(*t);
    std::erase_if(m_tileObjects, [](const TileObject* t) { return t->IsDisposed(); });
}

void GameGrid::Unregister(TileObject& t)
{
    m_lastCleanedTileObjects.push_back(&t);
    if (GetTileObjectAtPosition(t.GetTilePos()) == &t)
        PutIntoCell(nullptr, t.GetTilePos());
    if (const IExplodingTileObject* exploding = t.AsExploding())
        std::erase(m_explodingTileObjects, exploding);
    if (const MoverTileObject* mover = t.AsMover())
        std::erase(m_moverObjects, mover);
    // Later locks move up one place, and with it changes the id by which FindScrollLock finds
    // them.
    if (t.GetTileObjectType() == TileObjectType::ScrollLock)
        std::erase(m_scrollLocks, &t);
    // The group may be gone already through RemoveTileObjectGroup.
    if (TileObjectGroup* group = FindTileObjectGroup(t.GetGroupId()))
        group->RemoveObject(t);
}

void GameGrid::MoveTileObject(TileObject& t, IntVec2 newPosition)
{
    const TileObject* occupant = GetTileObjectAtPosition(newPosition);
    if (!IsValidLocation(newPosition) || (occupant && occupant->IsAlive()))
        return;
    // Has to be read before SetTilePos, as ApplyPositionChange needs it to empty the old cell.
    const IntVec2 oldPosition = t.GetTilePos();
    t.SetTilePos(newPosition);
    ApplyPositionChange(t, oldPosition);
}

void GameGrid::SwapTileObjects(IntVec2 left, IntVec2 right)
{
    if (!IsValidLocation(left) || !IsValidLocation(right))
        return;
    TileObject* fromLeft = GetTileObjectAtPosition(left);
    TileObject* fromRight = GetTileObjectAtPosition(right);
    // Both cells are filled before the first ApplyMove, so the map is already final when an object
    // reacts.
    PutIntoCell(fromRight, left);
    PutIntoCell(fromLeft, right);
    if (fromRight) {
        fromRight->SetTilePos(left);
        fromRight->ApplyMove(*this);
    }
    // When left and right are the same cell, its object is moved only once.
    if (fromLeft && fromLeft != fromRight) {
        fromLeft->SetTilePos(right);
        fromLeft->ApplyMove(*this);
    }
}

void GameGrid::ApplyPositionChange(TileObject& t, IntVec2 oldPos)
{
    // Another object may have moved in already. If A goes from cell 1 to 2 and B from 2 to 3, and
    // A is applied first, B finds A in cell 2 and leaves it there.
    if (GetTileObjectAtPosition(oldPos) == &t)
        PutIntoCell(nullptr, oldPos);
    PutIntoCell(&t, t.GetTilePos());
    t.ApplyMove(*this);
}

std::vector<TileObject*> GameGrid::GetPivotObjects() const
{
    std::vector<TileObject*> pivots;
    std::ranges::copy_if(m_tileObjects, std::back_inserter(pivots),
        [](const TileObject* t) { return t->GetModifier() == Modifiers::Pivot || IsPivotType(t->GetTileObjectType()); });
    return pivots;
}

TileObject* GameGrid::FindScrollLock(int lockId) const
{
    return lockId >= 0 && lockId < static_cast<int>(m_scrollLocks.size()) ? m_scrollLocks[static_cast<std::size_t>(lockId)] : nullptr;
}

TileObject* GameGrid::GetBottomMostScrollLock() const
{
    // Searches from the back, where the lowest locks are, and skips disposed ones that Cleanup has
    // not removed yet.
    const auto lock = std::find_if(m_scrollLocks.rbegin(), m_scrollLocks.rend(), [](const TileObject* t) { return t->IsAlive(); });
    return lock == m_scrollLocks.rend() ? nullptr : *lock;
}

TileObjectGroup* GameGrid::FindTileObjectGroup(int groupId)
{
    // Must not create a missing group, since the const overload calls this too.
    const auto found = m_tileObjectGroups.find(groupId);
    return found == m_tileObjectGroups.end() ? nullptr : &found->second;
}

void GameGrid::UpdateColorCount(int firstRowBelowScrollLock)
{
    m_countsOfColoredBubbles.fill(0);
    m_countsBelowLock.fill(0);
    // Goes through the cells and not the object list, so objects floating over the grid are not
    // counted. With a first row of 5, bubbles of one color in rows 3, 5 and 6 count as 3 in all
    // and 2 below the lock.
    for (const TileObject* t : m_tileMap) {
        if (!t || t->IsDisposed() || !IsMatchable(t->GetTileObjectType()))
            continue;
        const std::size_t color = GetColorIndex(t->GetTileObjectType());
        m_countsOfColoredBubbles[color]++;
        if (t->GetTileY() >= firstRowBelowScrollLock)
            m_countsBelowLock[color]++;
    }
}

int GameGrid::GetCountForBubbleType(TileObjectType bubble) const { return m_countsOfColoredBubbles.at(GetColorIndex(bubble)); }

int GameGrid::GetCountForBubbleTypeBelowScrollLock(TileObjectType bubble) const { return m_countsBelowLock.at(GetColorIndex(bubble)); }

}
