/*
 * Starts a particle stream for each gain and plays the optional burst from Begin until that stream
 * reports its end. The streaming itself is left to ParticleFlowEffect, which gets this component's
 * own settings joined with the caller's start, count and time limit. Begin passes the count on as
 * it is, so the cap holds where the caller has asked GetParticlesCount first.
 */
#include "ui/effects/GainingFlow.h"
#include "engine/draw/Particles.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/ui/Element.h"
#include "ui/effects/ParticleFlowEffect.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<GainingFlow> TYPE;

void GainingFlow::Inject(Container& container) { container.Get(m_particleFlow); }

// With a cap of 10, an amount of 250 gives 10, 3 stays 3, and a negative amount gives 0.
int GainingFlow::GetParticlesCount(int amount) const { return std::clamp(amount, 0, m_maxParticlesCount); }

Vec2 GainingFlow::GetAttractionPoint() const { return m_attractionPoint->GetWorldCenter(); }

void GainingFlow::SetParticleBurstActive(bool active)
{
    if (m_particleBurst)
        active ? m_particleBurst->Play() : m_particleBurst->Stop();
}

void GainingFlow::Begin(Gain gain)
{
    SetParticleBurstActive(true);
    m_particleFlow->CreateEffect({
        .particle = m_particle,
        .parent = &GetObject(),
        .spawnPosition = gain.from,
        .attractionPoint = GetAttractionPoint(),
        .particlesCount = gain.particlesCount,
        .rate = m_particleStreamRate,
        .timeLimit = gain.timeLimit,
        .allowOrbiting = false,
        .maxVelocity = m_maxParticleSpeed,
        .gravityFactor = m_gravityFactor,
        .initialVelocityFactor = m_particleVelocityFactor,
        .sizeByDistanceAndLifeTime = m_particleSizeByLifeDistance,
        .onDespawnParticle = gain.onArrival,
        .onComplete = {*this,
            [this, onComplete = gain.onComplete] {
                SetParticleBurstActive(false);
                onComplete();
            }},
    });
}

}
