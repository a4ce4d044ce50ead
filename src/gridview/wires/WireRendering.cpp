/*
 * Marks a post's group for redrawing in each update while the post moves, and once more when it
 * has arrived, so that the last drawing uses its final place.
 */
#include "gridview/wires/WireRendering.h"
#include "gridview/GridView.h"
#include "gridview/TileObjectView.h"
#include "puzzle/playfield/TileObject.h"

namespace zarn {

void WireRendering::OnStartRelocation(TileObjectView& view, IntVec2, IntVec2) { m_movingView = &view; }

void WireRendering::OnEndRelocation(TileObjectView& view)
{
    m_movingView = nullptr;
    MarkGroup(view);
}

void WireRendering::OnUpdate()
{
    if (m_movingView)
        MarkGroup(*m_movingView);
}

void WireRendering::MarkGroup(const TileObjectView& view)
{
    // A view without a grid has nothing to mark.
    if (GridView* gridView = view.GetGridView())
        gridView->OnGroupModified(view.GetTileObject()->GetGroupId());
}

}
