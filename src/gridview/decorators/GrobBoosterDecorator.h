#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include "gridview/ITileObjectViewDecorator.h"

namespace engine {
class SceneObject;
}

namespace zarn {

// What a Grob has added to a bubble: it glows while the bubble waits and flies, and bursts with it.
class GrobBoosterDecorator : public engine::Component, public ITileObjectViewDecorator {
public:
    // The bubble has left the catapult, and takes it along.
    void AdaptToTileObject(TileObjectView& view);
    // Takes the place of the one before.
    void SetActiveEffect(engine::SceneObject* effect);

    void OnSpawnDestroyEffect(TileObjectView& view) override;
    void OnParentDespawned(TileObjectView&) override { SetActiveEffect(nullptr); }

private:
    engine::TemplateName m_destroyEffect;
    BOOST_DESCRIBE_CLASS(GrobBoosterDecorator, (Component), (), (), (m_destroyEffect))

    engine::Ref<engine::SceneObject> m_activeEffect;
};

}
