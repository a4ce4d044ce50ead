#pragma once
#include "engine/ui/Image.h"
#include "foundation/IntVec2.h"
#include "ui/scene/SceneObjectPool.h"
#include <optional>
#include <unordered_set>

namespace zarn {

class GridView;
class IExplodingTileObject;
class Playfield;

// Marks the cells that a shot or the hammer would hit. A service of the level's scene.
class GridHighlighting {
public:
    void Inject(engine::Container& container);
    void Initialize();

    // A cell is marked once.
    void HighlightLocation(IntVec2 pt);
    // What would explode with it.
    void HighlightExplosiveRadius(const IExplodingTileObject& exploder, const Playfield& playfield);
    void HideAll();

private:
    engine::Templates* m_templates = nullptr;
    engine::TemplateName m_marker;
    GridView* m_gridView = nullptr;
    std::optional<SceneObjectPool<engine::Image>> m_previewObjectPool;
    std::vector<engine::Image*> m_activeHighlights;
    std::unordered_set<IntVec2> m_highlightedCells;
};

}
