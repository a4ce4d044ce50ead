#pragma once
#include "presentation/crew/BoosterEffectPlayer.h"

namespace engine {
class Particles;
}

namespace zarn {

// Kavu's blast, as wide as it reaches.
class KavuBoosterEffectPlayer : public BoosterEffectPlayer {
private:
    void PlayEffect(int area, int power) override;

    engine::Ref<engine::Particles> m_particles;
    // The last one serves for everything larger.
    std::vector<engine::Ref<engine::SceneObject>> m_effectsByAreaLevel;
    BOOST_DESCRIBE_CLASS(KavuBoosterEffectPlayer, (BoosterEffectPlayer), (), (), (m_particles, m_effectsByAreaLevel))
};

}
