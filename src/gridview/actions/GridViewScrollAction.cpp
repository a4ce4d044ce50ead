/*
 * Slides the grid vertically to the height for a given row and moves the normalized scroll along
 * with it, then signals that the scroll has ended.
 */
#include "gridview/actions/GridViewScrollAction.h"
#include "gridview/GridView.h"
#include "gridview/GridViewSignals.h"
#include "gridview/TileObjectView.h"
#include "puzzle/grid/GameMath.h"

using namespace engine;

namespace zarn {

GridViewScrollAction::GridViewScrollAction(int firstEmptyRow)
    : TweenAction(nullptr)
    , m_firstEmptyRow(firstEmptyRow)
{
    SetDuration(0.5F);
}

void GridViewScrollAction::OnStart()
{
    GridView& grid = GetGridView();
    const Vec2 from = grid.GetObject().GetPosition();
    const Vec2 to{from.x, grid.GetPositionYForRow(m_firstEmptyRow)};
    // When the grid already stands there, no tween is needed.
    if (GameMath::AlmostEqual(from.y, to.y))
        return Complete();
    const float oldScroll = grid.GetNormalizedScroll();
    const float newScroll = grid.GetNewNormalizedScroll();
    // One tween from 0 to 1 drives both values, so they cannot drift apart. The start and end
    // values are captured by copy, because these locals are gone when the tween runs.
    LastAsLongAs(grid.Change(0.0F, 1.0F, {.seconds = GetDuration()}, [&grid, from, to, oldScroll, newScroll](float way) {
        grid.SetNormalizedScroll(Lerp(oldScroll, newScroll, way));
        grid.GetObject().SetPosition(Lerp(from, to, way));
    }));
}

void GridViewScrollAction::OnComplete() { GetGridView().Dispatch<GameSignals::GridViewScrollEnded>(); }

}
