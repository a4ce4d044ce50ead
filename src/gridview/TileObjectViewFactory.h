#pragma once
#include "gridview/TileObjectView.h"
#include "gridview/TileViewConfig.h"
#include "puzzle/config/ObjectiveTypes.h"
#include "ui/scene/SceneObjectPool.h"
#include <map>

namespace zarn {

class IconConfig;

// Keeps the views of one frequent kind of tile, and gives them out as new.
class TileObjectViewPool : public SceneObjectPool<TileObjectView> {
public:
    TileObjectViewPool(engine::Templates& templates, const TileViewTemplate& kind, engine::SceneObject& parent, std::string name);

private:
    void OnAllocated(TileObjectView& view) override;
    void OnDespawned(TileObjectView& view) override { view.Reset(); }

    engine::ImageName m_picture;
};

// Makes the views of one level. Those of frequent tiles come from pools.
class TileObjectViewFactory {
public:
    // Pools and effects stand below the parent.
    TileObjectViewFactory(engine::Container& services, engine::SceneObject& parent, LevelObjectiveType objective);

    // Without a tile object it is a bubble that waits in the catapult.
    TileObjectView& CreateView(TileObjectType type, TileObject* t, engine::SceneObject& parent);
    // At a place in the world; it goes when its particles have gone. Those with the tag "tinted" take the tile's color.
    engine::SceneObject& CreateEffect(engine::TemplateName effect, engine::Vec2 position, TileObjectType ofTile);

private:
    TileObjectView& Create(TileObjectType type, engine::SceneObject& parent);
    const TileViewTemplate& GetKind(TileObjectType type) const;
    void ShowLockObjective(TileObjectView& view, const TileObject& t) const;

    engine::Templates& m_templates;
    const TileViewConfig& m_config;
    const IconConfig& m_iconConfig;
    engine::SceneObject& m_parent;
    LevelObjectiveType m_objective;
    std::map<TileObjectType, TileObjectViewPool> m_viewPools;
};

}
