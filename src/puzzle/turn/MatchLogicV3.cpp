/*
 * Searches the hex grid for color groups, for what a shot would affect and for objects that have
 * lost their hold. The searches share one byte of marks per cell, so none may start while another
 * still needs its marks. A preview gathers the objects hit directly, then follows the explosives
 * among them from one to the next. The falling search notes what each cell can hold, spreads from
 * the top row, glue and conveyors, and reports what was not reached.
 */
#include "puzzle/turn/MatchLogicV3.h"
#include "puzzle/playfield/GameGrid.h"
#include "puzzle/playfield/Playfield.h"
#include "puzzle/tiles/ExplosionPattern.h"
#include "puzzle/tiles/IExplodingTileObject.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <algorithm>

namespace zarn {

namespace {

// Everything else that is shot looks for its own color.
bool ActsOnCells(TileObjectType shot) { return shot == TileObjectType::BoosterHammer || IsBooster(shot); }

}

MatchLogicV3::MatchLogicV3(const Playfield& playfield)
    : m_playfield(playfield)
    , m_grid(playfield.GetGrid())
    , m_cells(static_cast<std::size_t>(m_grid.GetWidth()) * static_cast<std::size_t>(m_grid.GetHeight()))
{
}

// Cells are stored row by row: on a grid 11 wide, x 3 and y 2 give index 25. The position must lie
// on the board.
std::uint8_t& MatchLogicV3::GetCell(IntVec2 pos) { return m_cells[static_cast<std::size_t>(pos.y * m_grid.GetWidth() + pos.x)]; }

bool MatchLogicV3::Visit(IntVec2 pos)
{
    std::uint8_t& cell = GetCell(pos);
    if (cell & VisitedBit)
        return false;
    cell |= VisitedBit;
    return true;
}

void MatchLogicV3::ClearCells() { std::ranges::fill(m_cells, std::uint8_t{0}); }

void MatchLogicV3::FindMatchingBubbles(IntVec2 position, TileObjectType type, TileObjectSet& connectedTiles)
{
    ClearCells();
    Visit(position);
    FindMatches(position, type, connectedTiles);
}

void MatchLogicV3::FindMatches(IntVec2 position, TileObjectType typeToMatch, TileObjectSet& found)
{
    for (const Directions direction : DIRECTIONS) {
        const IntVec2 neighbor = GridUtils::HexNeighbor(position, direction);
        TileObject* t = m_grid.GetTileObjectAtPosition(neighbor);
        // Color is tested before Visit, so a bubble of the wrong color stays unmarked and a
        // rainbow bubble's group can still claim it later.
        if (!t || !ColorEquals(t->GetTileObjectType(), typeToMatch) || !Visit(neighbor))
            continue;
        found.Add(*t);
        // A rainbow bubble joins groups of several colors, so each goes on with its own.
        FindMatches(neighbor, t->GetTileObjectType(), found);
    }
}

void MatchLogicV3::CheckTileObjectDamageToNeighbours(const TileObject& shot, std::vector<DamageEvent>& damageEvents)
{
    for (TileObject* t : m_grid.GetAllNeighbours(shot.GetTilePos()))
        if (IsShotTargetType(t->GetTileObjectType()))
            damageEvents.push_back({.target = t, .remainingHealth = t->GetHealth() - 1});
}

const TileObjectSet& MatchLogicV3::PreviewObjectsToRemove(IntVec2 placedPos, TileObjectType placedObjectType, int damage)
{
    m_affectedTiles.clear();
    if (ActsOnCells(placedObjectType))
        ExplosionPattern::AppendPattern(placedPos, m_playfield.GetBoosterShotValues().GetExplosionStyle(placedObjectType), m_affectedTiles);
    // The span passed on looks into m_affectedTiles itself. That works because PreviewCells has
    // read it before PreviewExplosions clears the vector for its own use.
    return PreviewObjectsToRemove(placedPos, placedObjectType, damage, m_affectedTiles);
}

const TileObjectSet& MatchLogicV3::PreviewObjectsToRemove(
    IntVec2 placedPos, TileObjectType placedObjectType, int damage, std::span<const IntVec2> presetAffected)
{
    BeginPreview();
    if (placedPos == GridUtils::InvalidPos)
        return m_previewObjects;
    if (ActsOnCells(placedObjectType))
        PreviewCells(presetAffected);
    else
        PreviewBubble(placedPos, placedObjectType);
    PreviewExplosions(damage);
    return m_previewObjects;
}

void MatchLogicV3::BeginPreview()
{
    m_previewObjects.Clear();
    for (IExplodingTileObject* explosive : m_grid.GetExplodingObjects())
        explosive->BeginPreview();
}

void MatchLogicV3::PreviewBubble(IntVec2 placedPos, TileObjectType placedObjectType)
{
    // What hangs in the last row can be met from below. A bubble that ends there pops alone.
    if (m_grid.IsValidLocation(placedPos))
        PreviewMatch(placedPos, placedObjectType);

    const BoosterShotValues& values = m_playfield.GetBoosterShotValues();
    if (values.activeModifier != Modifiers::KaldoBooster)
        return;
    m_affectedTiles.clear();
    ExplosionPattern::AppendPattern(placedPos, values.booster2KaldoGrobExplosionStyle, m_affectedTiles);
    PreviewCells(m_affectedTiles);
}

void MatchLogicV3::PreviewMatch(IntVec2 placedPos, TileObjectType placedObjectType)
{
    ClearCells();
    Visit(placedPos);
    for (TileObject* t : m_grid.GetAllNeighbours(placedPos)) {
        const TileObjectType type = t->GetTileObjectType();
        // Touching is enough to be affected, except for rubber; color bombs and bubbles of equal
        // color also lead on to others. Visit skips a neighbor already found through an earlier
        // one's group.
        if (IsRubberTile(type) || !Visit(t->GetTilePos()))
            continue;
        m_previewObjects.Add(*t);
        if (type == TileObjectType::ColorBomb)
            PreviewColorBomb(t->GetTilePos(), placedObjectType);
        else if (ColorEquals(type, placedObjectType))
            FindMatches(t->GetTilePos(), type, m_previewObjects);
    }
}

void MatchLogicV3::PreviewColorBomb(IntVec2 position, TileObjectType placedObjectType)
{
    for (const TileObject* t : m_grid.GetAllNeighbours(position)) {
        // Visit lets each bomb be expanded once; without it, two bombs side by side would call
        // each other forever.
        if (t->GetTileObjectType() == TileObjectType::ColorBomb && Visit(t->GetTilePos()))
            PreviewColorBomb(t->GetTilePos(), placedObjectType);
        else if (IsMatchable(t->GetTileObjectType()))
            FindMatches(t->GetTilePos(), placedObjectType, m_previewObjects);
    }
}

void MatchLogicV3::PreviewCells(std::span<const IntVec2> cells)
{
    for (const IntVec2 pos : cells)
        if (TileObject* t = m_grid.GetTileObjectAtPosition(pos))
            m_previewObjects.Add(*t);
}

void MatchLogicV3::PreviewExplosions(int damage)
{
    // Explosives set off by a blast are gathered apart, because adding them to m_previewObjects
    // would change the set while the loop walks it.
    m_previewExplosives.Clear();
    m_affectedTiles.clear();
    for (TileObject* t : m_previewObjects) {
        IExplodingTileObject* explosive = t->AsExploding();
        if (!explosive || !explosive->PreviewDamage(damage))
            continue;
        ClearCells();
        PreviewChain(*explosive);
    }
    for (TileObject* t : m_previewExplosives)
        m_previewObjects.Add(*t);
}

void MatchLogicV3::PreviewChain(const IExplodingTileObject& explosive)
{
    // Each explosive of the chain keeps its cells on top of those that led to it.
    const std::size_t first = m_affectedTiles.size();
    explosive.AppendAffectedTiles(m_playfield, m_affectedTiles);
    const std::size_t end = m_affectedTiles.size();
    // The vector serves as a stack. If this explosive adds indices 0 to 6 and the one found at 3
    // adds 7 to 13, the inner call cuts the vector back to 7 entries and the loop goes on at 4.
    // Positions are copied out, because the inner call may move the storage.
    for (std::size_t i = first; i < end; i++) {
        const IntVec2 pos = m_affectedTiles[i];
        if (!m_grid.IsValidLocation(pos) || (GetCell(pos) & VisitedBit))
            continue;
        TileObject* t = m_grid.GetTileObjectAtPosition(pos);
        IExplodingTileObject* next = t ? t->AsExploding() : nullptr;
        // One that survives may still be hit by another explosion.
        if (next && !next->PreviewDamage(explosive.GetExplosionDamage()))
            continue;
        Visit(pos);
        // Plain objects in a blast are marked but not added: only explosives that go off join the
        // preview here.
        if (!next)
            continue;
        m_previewExplosives.Add(*t);
        PreviewChain(*next);
    }
    m_affectedTiles.resize(first);
}

void MatchLogicV3::FindDisconnectedObjects(std::vector<TileObject*>& tilesToRemove, int firstRow)
{
    // The order matters: the three Hold passes build on each other's marks, with no clearing in
    // between, and glue and conveyors look at what was reached before them.
    GatherCells();
    HoldFromTop(firstRow);
    HoldByGlue();
    HoldByConveyors();

    for (int y = firstRow; y < m_grid.GetHeight(); y++)
        for (int x = 0; x < m_grid.GetRowWidth(y); x++) {
            TileObject* t = m_grid.GetTileObjectAtPosition({x, y});
            if (t && t->IsAlive() && !IsFloatingType(t->GetTileObjectType()) && !(GetCell({x, y}) & ConnectedBit))
                tilesToRemove.push_back(t);
        }
}

void MatchLogicV3::GatherCells()
{
    ClearCells();
    m_glue.clear();
    m_conveyors.clear();
    // Column by column: a conveyor that is held only by another one has to be met after it.
    for (int x = 0; x < m_grid.GetWidth(); x++)
        for (int y = 0; y < m_grid.GetHeight(); y++)
            if (const TileObject* t = m_grid.GetTileObjectAtPosition({x, y}); t && t->IsAlive() && !IsFloatingType(t->GetTileObjectType()))
                GatherObject(*t);

    for (const TileObjectGroup* conveyor : m_conveyors)
        for (const TileObject* piece : conveyor->GetObjects())
            Support(piece->GetTilePos());
}

void MatchLogicV3::GatherObject(const TileObject& t)
{
    const TileObjectType type = t.GetTileObjectType();
    const IntVec2 pos = t.GetTilePos();
    // Bits are added, not assigned, so that support a wheel gave to this cell earlier is kept.
    GetCell(pos) |= IsSupportingType(type) ? OccupiedBit | SupportingBit : OccupiedBit;

    if (IsGlueType(type))
        m_glue.push_back(pos);
    // A wheel makes the cells around it occupied and supporting even where they are empty, so hold
    // can pass around it.
    if (type == TileObjectType::RotatingWheel)
        for (const Directions direction : DIRECTIONS)
            Support(GridUtils::HexNeighbor(pos, direction));
    if (type == TileObjectType::ConveyorPortal && t.IsActive())
        if (const TileObjectGroup* conveyor = m_grid.FindTileObjectGroup(t.GetGroupId());
            conveyor && std::ranges::find(m_conveyors, conveyor) == m_conveyors.end())
            m_conveyors.push_back(conveyor);
}

void MatchLogicV3::Support(IntVec2 pos)
{
    if (m_grid.IsValidLocation(pos))
        GetCell(pos) |= OccupiedBit | SupportingBit;
}

// Spreads hold from a cell that the caller takes to be holding. Empty cells are marked and end the
// path; an object that cannot support becomes connected but passes nothing on.
void MatchLogicV3::HoldNeighbors(IntVec2 pos)
{
    for (const Directions direction : DIRECTIONS) {
        const IntVec2 neighbor = GridUtils::HexNeighbor(pos, direction);
        if (!m_grid.IsValidLocation(neighbor) || !Visit(neighbor))
            continue;
        std::uint8_t& cell = GetCell(neighbor);
        if (!(cell & OccupiedBit))
            continue;
        cell |= ConnectedBit;
        if (cell & SupportingBit)
            HoldNeighbors(neighbor);
    }
}

// With firstRow 5, row 4 is marked as visited, so the search does not climb into it. Its
// ConnectedBit also makes a conveyor with a piece in that row count as held. In row 5 only
// supporting cells start a search.
void MatchLogicV3::HoldFromTop(int firstRow)
{
    // The row above serves as a ceiling.
    if (firstRow > 0)
        for (int x = 0; x < m_grid.GetRowWidth(firstRow - 1); x++)
            GetCell({x, firstRow - 1}) |= VisitedBit | ConnectedBit;

    for (int x = 0; x < m_grid.GetRowWidth(firstRow); x++) {
        std::uint8_t& cell = GetCell({x, firstRow});
        if (!(cell & SupportingBit))
            continue;
        cell |= VisitedBit | ConnectedBit;
        HoldNeighbors({x, firstRow});
    }
}

// Glue that the top did not reach starts a search of its own. It gets no ConnectedBit directly: a
// supporting neighbor leads the search back to it, while a lone piece stays unmarked by this pass.
void MatchLogicV3::HoldByGlue()
{
    for (const IntVec2 pos : m_glue)
        if (!(GetCell(pos) & ConnectedBit))
            HoldNeighbors(pos);
}

void MatchLogicV3::HoldByConveyors()
{
    // One held piece holds the whole conveyor: if the third of eight is connected, all eight
    // become so and hold their neighbors. The list is walked once, so a conveyor skipped as loose
    // is not looked at again.
    for (const TileObjectGroup* conveyor : m_conveyors) {
        const std::vector<TileObject*>& pieces = conveyor->GetObjects();
        const auto isHeld = [this](const TileObject* piece) { return (GetCell(piece->GetTilePos()) & ConnectedBit) != 0; };
        if (std::ranges::none_of(pieces, isHeld))
            continue;
        for (const TileObject* piece : pieces)
            GetCell(piece->GetTilePos()) |= ConnectedBit;
        for (const TileObject* piece : pieces)
            HoldNeighbors(piece->GetTilePos());
    }
}

}
