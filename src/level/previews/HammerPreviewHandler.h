/*
 * Holds the cell the hammer aims at, for the preview to read.
 */
#pragma once
#include "level/previews/HighlightingPreviewHandler.h"
#include "puzzle/grid/GridUtils.h"

namespace zarn {

// Marks what the hammer would hit.
class HammerPreviewHandler : public HighlightingPreviewHandler {
public:
    using HighlightingPreviewHandler::HighlightingPreviewHandler;

    IntVec2 GetHammerHitHex() const { return m_hammerHitHex; }
    // Changes no highlight by itself; the next UpdateShotPreview does. InvalidPos clears the
    // target, and then nothing is marked.
    void SetHammerHitHex(IntVec2 cell) { m_hammerHitHex = cell; }
    void UpdateShotPreview() override;

private:
    IntVec2 m_hammerHitHex = GridUtils::InvalidPos;
};

}
