/*
 * Swaps up to a given number of plain bubbles for exploding ones of the same color. Each round
 * gathers candidates, picks one apart from earlier picks if it can, and creates the new object
 * while the old one still exists. Only after the last round are the old ones disposed of, the new
 * ones given colliders and the old ones removed from the grid.
 */
#include "puzzle/objects/StreakTileReplacer.h"
#include "puzzle/objects/TileReplacement.h"
#include "puzzle/objects/explosives/MatchExplodingTileObject.h"
#include "puzzle/playfield/Playfield.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <algorithm>

namespace zarn::StreakTileReplacer {

namespace {

constexpr int ROWS_IN_REACH = 10;

// Only bubbles of the colors that are not in use yet, as bits.
std::vector<IntVec2> FindPlainBubbles(const Playfield& playfield, int usedColors, const std::vector<IntVec2>& taken)
{
    const GameGrid& grid = playfield.GetGrid();
    // With height 30 and 4 lines cleared, rows 16 to 25 are searched.
    const int end = grid.GetHeight() - playfield.GetLinesCleared();
    std::vector<IntVec2> cells;
    for (int y = std::max(end - ROWS_IN_REACH, 0); y < end; y++)
        for (int x = 0; x < grid.GetRowWidth(y); x++) {
            const TileObject* t = grid.GetTileObjectAtPosition({x, y});
            if (t && t->IsAlive() && IsBasicBubble(t->GetTileObjectType()) && (GetColorMask(t->GetTileObjectType()) & usedColors) == 0
                && std::ranges::find(taken, IntVec2{x, y}) == taken.end())
                cells.push_back({x, y});
        }
    return cells;
}

}

void ReplaceTiles(Playfield& playfield, int count)
{
    std::vector<IntVec2> taken;
    std::vector<TileObject*> replaced;
    std::vector<TileObject*> created;
    int usedColors = 0;
    for (int i = 0; i < count; i++) {
        std::vector<IntVec2> cells = FindPlainBubbles(playfield, usedColors, taken);
        // Colors are never taken out of usedColors, so once no unused one is left, further rounds
        // fall back to a mask of 0, which excludes none.
        if (cells.empty())
            cells = FindPlainBubbles(playfield, 0, taken);
        const std::optional<IntVec2> cell = TileReplacement::PickCellApart(cells, taken, playfield.GetRandomGenerator());
        // Too few candidates end the loop early, with fewer replacements than asked for.
        if (!cell)
            break;

        TileObject& old = *playfield.GetGrid().GetTileObjectAtPosition(*cell);
        // The place in the color run carries over: index 2 becomes MatchExplodingBubble1 + 2.
        const int color = GetInfo(old.GetTileObjectType()).indexInRun;
        TileObject& t
            = playfield.CreateTileObjectAt(static_cast<TileObjectType>(static_cast<int>(TileObjectType::MatchExplodingBubble1) + color), *cell);
        t.SetHostMover(old.GetHostMover());
        if (auto* exploding = dynamic_cast<MatchExplodingTileObject*>(&t))
            exploding->MarkAsWinStreakItem();
        taken.push_back(*cell);
        usedColors |= GetColorMask(old.GetTileObjectType());
        replaced.push_back(&old);
        created.push_back(&t);
    }
    TileReplacement::Finish(playfield, replaced, created);
    // No turn has begun whose end would clean up.
    for (TileObject* old : replaced)
        playfield.GetGrid().RemoveTileObject(*old);
}

}
