#pragma once
#include "puzzle/playfield/TileObjectSet.h"
#include "puzzle/turn/IMatchLogic.h"
#include <cstdint>

namespace zarn {

class GameGrid;
class IExplodingTileObject;
class Playfield;
class TileObjectGroup;

// The rules of color and of holding. A match spreads from bubble to bubble of the same color. Everything hangs from the top row:
// what touches something that is held, and can hold, is held itself.
class MatchLogicV3 : public IMatchLogic {
public:
    explicit MatchLogicV3(const Playfield& playfield);

    void FindMatchingBubbles(IntVec2 position, TileObjectType type, TileObjectSet& connectedTiles) override;
    void CheckTileObjectDamageToNeighbours(const TileObject& shot, std::vector<DamageEvent>& damageEvents) override;
    const TileObjectSet& PreviewObjectsToRemove(IntVec2 placedPos, TileObjectType placedObjectType, int damage) override;
    const TileObjectSet& PreviewObjectsToRemove(
        IntVec2 placedPos, TileObjectType placedObjectType, int damage, std::span<const IntVec2> presetAffected) override;
    void FindDisconnectedObjects(std::vector<TileObject*>& tilesToRemove, int firstRow) override;

private:
    // What the searches know about a cell.
    enum CellBits : std::uint8_t {
        OccupiedBit = 2,
        ConnectedBit = 4,
        SupportingBit = 8,
        VisitedBit = 16,
    };

    std::uint8_t& GetCell(IntVec2 pos);
    // False when the cell was visited before.
    bool Visit(IntVec2 pos);
    void ClearCells();

    void FindMatches(IntVec2 position, TileObjectType typeToMatch, TileObjectSet& found);

    void BeginPreview();
    void PreviewBubble(IntVec2 placedPos, TileObjectType placedObjectType);
    void PreviewMatch(IntVec2 placedPos, TileObjectType placedObjectType);
    void PreviewColorBomb(IntVec2 position, TileObjectType placedObjectType);
    void PreviewCells(std::span<const IntVec2> cells);
    void PreviewExplosions(int damage);
    void PreviewChain(const IExplodingTileObject& explosive);

    void GatherCells();
    void GatherObject(const TileObject& t);
    // Cells outside of the board are passed over.
    void Support(IntVec2 pos);
    void HoldNeighbors(IntVec2 pos);
    void HoldFromTop(int firstRow);
    void HoldByGlue();
    void HoldByConveyors();

    const Playfield& m_playfield;
    const GameGrid& m_grid;
    std::vector<std::uint8_t> m_cells;
    // Kept from search to search, so that aiming allocates nothing.
    TileObjectSet m_previewObjects;
    TileObjectSet m_previewExplosives;
    std::vector<IntVec2> m_affectedTiles;
    std::vector<IntVec2> m_glue;
    std::vector<const TileObjectGroup*> m_conveyors;
};

}
