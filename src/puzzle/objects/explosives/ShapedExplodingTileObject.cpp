#include "puzzle/objects/explosives/ShapedExplodingTileObject.h"
#include "puzzle/playfield/IGridView.h"
#include "puzzle/playfield/Playfield.h"

namespace zarn {

namespace {

enum class Way { Up = 1, Down = -1 };

// Rows lie half a cell apart, so a column is one cell wide in every second row and two cells wide between.
void AppendColumn(IntVec2 center, Way way, int rows, std::vector<IntVec2>& tiles)
{
    const IntVec3 start = GridUtils::OddRToCube(center);
    const auto append = [&](int a, int b) { tiles.push_back(GridUtils::CubeToOddr(start + IntVec3{a, b, -a - b} * static_cast<int>(way))); };
    for (int row = 1; row <= rows; row++) {
        const int half = row / 2;
        if (row % 2 == 0) {
            append(half, half);
            continue;
        }
        // The first pair is hit from the other side than all further ones.
        const int side = row == 1 ? 1 : 0;
        append(half + side, half + 1 - side);
        append(half + 1 - side, half + side);
    }
}

}

void ShapedExplodingTileObject::AppendBlast(const Playfield& playfield, std::vector<IntVec2>& tiles) const
{
    if (GetTileObjectType() == Type::HorizontalBlast) {
        for (int x = playfield.GetGrid().GetRowWidth(GetTileY()) - 1; x >= 0; x--)
            tiles.push_back({x, GetTileY()});
        return;
    }
    const RowRange visible = playfield.GetGridView().GetVisibleRows();
    AppendColumn(GetTilePos(), Way::Up, GetTileY() - visible.first, tiles);
    if (GetTileObjectType() == Type::VerticalBlast)
        AppendColumn(GetTilePos(), Way::Down, visible.last - GetTileY(), tiles);
}

}
