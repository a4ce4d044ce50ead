/*
 * Draws anew the groups that were marked since the last Update, and then forgets the marks. They
 * are kept in a set, so a group marked several times is drawn once; one that the grid no longer
 * finds is passed over. Beams follow the order of the posts in the group, while bands follow the
 * next post that each tile object names.
 */
#include "gridview/wires/WireRedraw.h"
#include "gridview/GridView.h"
#include "gridview/TileObjectView.h"
#include "gridview/wires/LaserGateRendering.h"
#include "gridview/wires/RubberWireRendering.h"
#include "puzzle/objects/blocks/RubberWireTileObject.h"
#include "puzzle/playfield/GameGrid.h"

namespace zarn {

namespace {

// Null when the tile object has no view, or its view lacks this component; callers have to check.
template <class Rendering> Rendering* FindRendering(const TileObject& t)
{
    const TileObjectView* view = GridView::GetView(t);
    return view ? view->GetObject().Get<Rendering>() : nullptr;
}

}

void WireRedraw::Update(const GameGrid& grid)
{
    for (const int groupId : m_dirtyGroups)
        if (const TileObjectGroup* group = grid.FindTileObjectGroup(groupId)) {
            UpdateLaserRendering(*group);
            UpdateRubberWireRendering(*group);
        }
    m_dirtyGroups.clear();
}

void WireRedraw::UpdateLaserRendering(const TileObjectGroup& group)
{
    const std::vector<TileObject*>& posts = group.GetObjects();
    for (std::size_t i = 0; i < posts.size(); i++) {
        auto* laser = FindRendering<LaserGateRendering>(*posts[i]);
        if (!laser)
            continue;
        // Of three posts, the first points at the second and the second at the third, which hides
        // its own beam.
        if (i + 1 == posts.size())
            laser->Hide();
        else if (const TileObjectView* next = GridView::GetView(*posts[i + 1]))
            laser->SetEndPoint(next->GetObject().GetWorldPosition() - laser->GetObject().GetWorldPosition());
    }
}

void WireRedraw::UpdateRubberWireRendering(const TileObjectGroup& group)
{
    for (const TileObject* t : group.GetObjects()) {
        const auto* post = dynamic_cast<const RubberWireTileObject*>(t);
        if (!post || !post->GetNext())
            continue;
        auto* rendering = FindRendering<RubberWireRendering>(*post);
        auto* next = FindRendering<RubberWireRendering>(*post->GetNext());
        if (rendering && next)
            rendering->SetNext(*next);
    }
}

}
