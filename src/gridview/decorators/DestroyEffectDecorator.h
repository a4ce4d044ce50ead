#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include "gridview/ITileObjectViewDecorator.h"
#include "puzzle/tiles/DisposeReasons.h"
#include <string>
#include <vector>

namespace zarn {

class IAudioWrapper;

// Shows how a tile has gone: a bonus that pays out shines, one that is lost does not.
class DestroyEffectDecorator : public engine::Component, public ITileObjectViewDecorator {
public:
    struct DestroyEffect {
        // All reasons together, not one of them.
        DisposeReasons reason = DisposeReasons::None;
        engine::TemplateName particleSystem = {};
        std::string audioEvent = {};
    };

    void OnSpawnDestroyEffect(TileObjectView& view) override;

private:
    void Inject(engine::Container& container) override;

    std::vector<DestroyEffect> m_destroyEffects;
    BOOST_DESCRIBE_CLASS(DestroyEffectDecorator, (Component), (), (), (m_destroyEffects))

    IAudioWrapper* m_audio = nullptr;
};
BOOST_DESCRIBE_STRUCT(DestroyEffectDecorator::DestroyEffect, (), (reason, particleSystem, audioEvent))

}
