/*
 * Puts a pooled marker on each cell that is asked for, singly or as part of an explosion, and
 * gives the markers back in HideAll. Inject must come before Initialize, and Initialize before the
 * first highlight, because it builds the pool.
 */
#include "level/effects/GridHighlighting.h"
#include "engine/scene/Container.h"
#include "gridview/GridView.h"
#include "gridview/TileObjectView.h"
#include "presentation/effects/GameFxConfig.h"
#include "puzzle/playfield/GameGrid.h"
#include "puzzle/tiles/IExplodingTileObject.h"

using namespace engine;

namespace zarn {

void GridHighlighting::Inject(Container& container)
{
    container.Get(m_templates);
    m_marker = container.Get<GameFxConfig>().matchHighlightObject;
    container.Get(m_gridView);
}

void GridHighlighting::Initialize()
{
    // Below the grid, so that the markers move with it.
    m_previewObjectPool.emplace(*m_templates, m_marker, m_gridView->GetObject(), "Highlights");
    m_previewObjectPool->Prepare(10);
}

void GridHighlighting::HighlightLocation(IntVec2 pt)
{
    // Explosions reach beyond the sides and the top of the level. Below it is air, as between its bubbles.
    const bool isOutside = pt.y < 0 || pt.x < 0 || pt.x >= m_gridView->GetGameGrid().GetRowWidth(pt.y);
    // The insertion is the duplicate test as well: a cell that two explosions share gets one
    // marker. Cells outside are turned away before it and never enter the set.
    if (isOutside || !m_highlightedCells.insert(pt).second)
        return;
    Image& marker = m_previewObjectPool->Spawn();
    marker.GetObject().SetPosition(TileObjectView::GetTileObjectViewPosition(pt));
    m_activeHighlights.push_back(&marker);
}

void GridHighlighting::HighlightExplosiveRadius(const IExplodingTileObject& exploder, const Playfield& playfield)
{
    for (const IntVec2 cell : exploder.GetAffectedTiles(playfield))
        HighlightLocation(cell);
}

void GridHighlighting::HideAll()
{
    for (Image* marker : m_activeHighlights)
        m_previewObjectPool->Despawn(*marker);
    // Both are emptied together. A cell left in the set would get no marker the next time.
    m_activeHighlights.clear();
    m_highlightedCells.clear();
}

}
