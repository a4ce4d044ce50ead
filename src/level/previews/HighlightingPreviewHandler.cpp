/*
 * Shared highlighting for previews that know which tile objects are hit. HighlightItems marks the
 * cells of the objects and passes exploding ones on to HighlightExploder.
 */
#include "level/previews/HighlightingPreviewHandler.h"
#include "level/effects/GridHighlighting.h"
#include "puzzle/playfield/TileObject.h"
#include "puzzle/tiles/IExplodingTileObject.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "puzzle/turn/ZarnGameLogic.h"

namespace zarn {

HighlightingPreviewHandler::HighlightingPreviewHandler(GridHighlighting& gridHighlighting, ZarnGameLogic& logic)
    : m_gridHighlighting(gridHighlighting)
    , m_logic(logic)
{
}

void HighlightingPreviewHandler::HideAllPreviewEffects() { m_gridHighlighting.HideAll(); }

void HighlightingPreviewHandler::HighlightItems(const TileObjectSet& items)
{
    for (TileObject* item : items) {
        // This test only concerns the object's own cell: one that is no direct target can still
        // show its explosion below.
        if (IsValidDirectManipulationTarget(item->GetTileObjectType()))
            m_gridHighlighting.HighlightLocation(item->GetTilePos());
        if (IExplodingTileObject* exploder = item->AsExploding())
            HighlightExploder(*exploder);
    }
}

void HighlightingPreviewHandler::HighlightExploder(IExplodingTileObject& exploder)
{
    // The preview has counted the damage already.
    if (exploder.PreviewDamage(0))
        m_gridHighlighting.HighlightExplosiveRadius(exploder, m_logic);
}

}
