#pragma once
#include "foundation/IntVec2.h"
#include "level/previews/HighlightingPreviewHandler.h"
#include <vector>

namespace zarn {

struct ShotPathResult;

// Marks what the shot would pop, damage, explode or collect.
class DamagePreviewHandler : public HighlightingPreviewHandler {
public:
    using HighlightingPreviewHandler::HighlightingPreviewHandler;

    void UpdateShotPreview() override;

private:
    void Preview(const ShotPathResult& result);
    void AddExplosions(const ShotPathResult& result, IntVec2 placed);
    void AddTilesOnPath(const ShotPathResult& result);
    void AddCollectedItems(const ShotPathResult& result);
    void HighlightLocations(const std::vector<IntVec2>& cells);

    // Of the bubble that is previewed.
    std::vector<IntVec2> m_affectedPositions;
};

}
