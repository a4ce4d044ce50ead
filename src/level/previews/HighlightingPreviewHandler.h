#pragma once
#include "level/previews/InputPreviewHandler.h"
#include "puzzle/playfield/TileObjectSet.h"

namespace zarn {

class GridHighlighting;
class IExplodingTileObject;
class ZarnGameLogic;

// Marks the cells on the grid that something would hit.
class HighlightingPreviewHandler : public InputPreviewHandler {
public:
    HighlightingPreviewHandler(GridHighlighting& gridHighlighting, ZarnGameLogic& logic);

    void HideAllPreviewEffects() override;

protected:
    // With what would explode together with them.
    void HighlightItems(const TileObjectSet& items);
    void HighlightExploder(IExplodingTileObject& exploder);

    GridHighlighting& GetHighlighting() const { return m_gridHighlighting; }
    ZarnGameLogic& GetLogic() const { return m_logic; }

private:
    GridHighlighting& m_gridHighlighting;
    ZarnGameLogic& m_logic;
};

}
