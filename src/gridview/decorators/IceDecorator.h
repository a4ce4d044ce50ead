/*
 * Declares an ice layer that follows the tile's health on a refresh and gives way to damage
 * through the base class's events.
 */
#pragma once
#include "engine/core/Name.h"
#include "gridview/decorators/DestroyOnDamageDecorator.h"

namespace engine {
class SceneObject;
}

namespace zarn {

class IAudioWrapper;

// A bubble in a coat of ice.
class IceDecorator : public DestroyOnDamageDecorator {
public:
    void Refresh(TileObjectView& view) override;

private:
    void Inject(engine::Container& container) override;
    void DestroyIfPresent(TileObjectView& view) override;

    // It is switched on and off, not destroyed, so a refresh at full health can bring it back.
    engine::Ref<engine::SceneObject> m_iceObject;
    engine::TemplateName m_icePopEffectTemplate;
    BOOST_DESCRIBE_CLASS(IceDecorator, (DestroyOnDamageDecorator), (), (), (m_iceObject, m_icePopEffectTemplate))

    IAudioWrapper* m_audio = nullptr;
};

}
