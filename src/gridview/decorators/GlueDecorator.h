#pragma once
#include "engine/core/Name.h"
#include "engine/scene/SceneObject.h"
#include "gridview/ITileObjectViewDecorator.h"

namespace engine {
class Templates;
}

namespace zarn {

// Resin that runs from a bubble over its neighbors. It goes with them, and all of it with the bubble.
class GlueDecorator : public engine::Component, public ITileObjectViewDecorator {
public:
    void OnParentSpawned(TileObjectView& view) override;
    void OnNeighbourDestroyed(TileObjectView& neighbor) override;
    void OnParentDisconnected(TileObjectView&) override { RemoveAll(); }
    void OnSpawnDestroyEffect(TileObjectView&) override { RemoveAll(); }

    // What lies on the neighbors.
    std::vector<engine::SceneObject*> GetGlueDecorations() const;

private:
    struct Piece {
        engine::Ref<TileObjectView> neighbor;
        engine::Ref<engine::SceneObject> object;
    };

    void Inject(engine::Container& container) override;
    void OnDestroyed() override { RemoveAll(); }
    void RemoveAll();

    engine::TemplateName m_glueTemplate;
    BOOST_DESCRIBE_CLASS(GlueDecorator, (Component), (), (), (m_glueTemplate))

    engine::Templates* m_templates = nullptr;
    std::vector<Piece> m_glueDecorations;
};

}
