#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Easing.h"
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include <optional>

namespace engine {
class Templates;
class View;
}

namespace zarn {

// Lets things stream from one place to another and be drawn in there: coins into the coin counter, stars into the star bar. Flows go on
// whatever happens to the screen that began them.
class ParticleFlowEffect {
public:
    // Places and speeds are those of the world.
    struct FlowParams {
        engine::TemplateName particle{};
        // The copies stand here, and are drawn where this is drawn.
        engine::Ref<engine::SceneObject> parent{};
        engine::Vec2 spawnPosition{};
        engine::Vec2 attractionPoint{};
        int particlesCount = 0;
        // Seconds from one to the next; 0 for all at once.
        float rate = 0;
        // What still flies after so many seconds is taken away.
        float timeLimit = 0;
        // Otherwise one that flies past its goal has reached it.
        bool allowOrbiting = true;
        float maxVelocity = 3;
        float gravityFactor = 0.5F;
        // Seconds before a particle feels the pull.
        float initialIdleTime = 0;
        // They begin in all directions.
        float initialVelocityFactor = 1;
        // How large a particle is, by its share of the way still to go and its age.
        std::optional<engine::Curve> sizeByDistanceAndLifeTime{};

        // Given the copy, which may still take another picture.
        engine::Callback<engine::SceneObject&> onSpawnParticle{};
        engine::Callback<> onDespawnParticle{};
        engine::Callback<> onComplete{};
    };

    void Inject(engine::Container& container);

    void CreateEffect(FlowParams flowParams);

private:
    class Flow;
    static engine::Routine CoFlow(std::shared_ptr<Flow> flow);

    engine::Runtime* m_runtime = nullptr;
    engine::Templates* m_templates = nullptr;
    const engine::View* m_view = nullptr;
};

}
