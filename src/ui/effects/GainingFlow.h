#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Easing.h"
#include "engine/core/Name.h"
#include "engine/scene/Component.h"

namespace engine {
class Element;
class Particles;
}

namespace zarn {

class ParticleFlowEffect;

// Lets what the player has won stream into its place on the screen, which sparkles meanwhile.
class GainingFlow : public engine::Component {
public:
    struct Gain {
        // How many pieces fly; any number of coins may come as a few.
        int particlesCount = 0;
        // In the world.
        engine::Vec2 from{};
        // In seconds; whatever still flies then has arrived.
        float timeLimit = 5;
        engine::Callback<> onArrival{};
        engine::Callback<> onComplete{};
    };

    void Begin(Gain gain);
    // Not more than this flow takes.
    int GetParticlesCount(int amount) const;
    void SetParticleBurstActive(bool active);
    engine::Vec2 GetAttractionPoint() const;

private:
    void Inject(engine::Container& container) override;

    engine::Ref<engine::Element> m_attractionPoint;
    engine::OptionalRef<engine::Particles> m_particleBurst;
    engine::TemplateName m_particle;
    int m_maxParticlesCount = 10;
    float m_particleStreamRate = 0.08F;
    float m_maxParticleSpeed = 14;
    float m_particleVelocityFactor = 1;
    float m_gravityFactor = 0.5F;
    engine::Curve m_particleSizeByLifeDistance;
    BOOST_DESCRIBE_CLASS(GainingFlow, (Component), (), (),
        (m_attractionPoint, m_particleBurst, m_particle, m_maxParticlesCount, m_particleStreamRate, m_maxParticleSpeed, m_particleVelocityFactor,
            m_gravityFactor, m_particleSizeByLifeDistance))

    ParticleFlowEffect* m_particleFlow = nullptr;
};

}
