#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Easing.h"
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include "foundation/definitions/CurrencyType.h"

namespace engine {
class Particles;
}

namespace zarn {

class ParticleFlowEffect;
class PopupManager;

// Lets a reward that the player has already got fly into the status bar: coins and gems into their counters, which count along, and
// experience to the player's profile. See the template "effects/reward-flow".
class RewardFlow : public engine::Component {
public:
    struct Currency {
        CurrencyType type = CurrencyType::Unknown;
        int amount = 0;
        // In the world.
        engine::Vec2 from{};
        // Seconds from one to the next; 0 for all at once.
        float rate = 0;
        engine::Callback<> onDeparture{};
        engine::Callback<> onComplete{};
    };
    void FlyCurrency(const Currency& currency);

    struct Experience {
        int amount = 0;
        engine::Vec2 from{};
        float timeLimit = 5;
        // With how much of the experience has just left.
        engine::Callback<int> onDeparture{};
        engine::Callback<> onComplete{};
    };
    // Much experience comes as a few pieces.
    void FlyExperience(const Experience& experience);

private:
    void Inject(engine::Container& container) override;

    engine::TemplateName m_gemParticleTemplate;
    engine::TemplateName m_coinParticleTemplate;
    engine::Curve m_particleSizeByLifeDistance;

    engine::TemplateName m_xpParticleTemplate;
    engine::OptionalRef<engine::Particles> m_particleBurst;
    int m_maxParticlesCount = 20;
    float m_particleStreamRate = 0.08F;
    float m_maxParticleSpeed = 14;
    float m_particleVelocityFactor = 1;
    engine::Curve m_sizeByLifeDistance;
    BOOST_DESCRIBE_CLASS(RewardFlow, (Component), (), (),
        (m_gemParticleTemplate, m_coinParticleTemplate, m_particleSizeByLifeDistance, m_xpParticleTemplate, m_particleBurst, m_maxParticlesCount,
            m_particleStreamRate, m_maxParticleSpeed, m_particleVelocityFactor, m_sizeByLifeDistance))

    ParticleFlowEffect* m_particleFlow = nullptr;
    PopupManager* m_popupManager = nullptr;
};

}
