/*
 * Shows one of several effects, chosen by the area, and starts the particles.
 */
#include "presentation/crew/KavuBoosterEffectPlayer.h"
#include "engine/draw/Particles.h"
#include "engine/scene/ComponentType.h"

using namespace engine;

namespace zarn {

static const ComponentType<KavuBoosterEffectPlayer> TYPE;

void KavuBoosterEffectPlayer::PlayEffect(int area, int /*power*/)
{
    // With three effects, area 1 shows the second and area 7 the last.
    const int shown = std::min(area, static_cast<int>(m_effectsByAreaLevel.size()) - 1);
    for (int i = 0; const Ref<SceneObject>& effect : m_effectsByAreaLevel)
        effect->SetActive(i++ == shown);
    m_particles->Play();
}

}
