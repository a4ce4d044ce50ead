/*
 * Turns rewards into particle streams that end in the status bar. Currency sends one particle for
 * each unit, and the counter rises by one as each arrives; experience is spread over a capped
 * number of particles, which report their worth when they leave. Both kinds hang under the popup
 * root and are run by ParticleFlowEffect, so the methods here return while the particles still
 * have to fly.
 */
#include "ui/effects/RewardFlow.h"
#include "engine/draw/Particles.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/ui/Element.h"
#include "ui/bars/PlayerProfileEntryPoint.h"
#include "ui/effects/ParticleFlowEffect.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/ValueToText.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<RewardFlow> TYPE;

void RewardFlow::Inject(Container& container) { container.Get(m_particleFlow, m_popupManager); }

void RewardFlow::FlyCurrency(const Currency& currency)
{
    constexpr float TIME_LIMIT = 5;
    constexpr float MAX_VELOCITY = 10;
    const bool isGems = currency.type == CurrencyType::HardCurrency;
    const StatusBar::Counter& counter = m_popupManager->GetStatusBar().GetCounter(isGems ? ItemType::HardCurrency : ItemType::SoftCurrency);
    // The amount is not capped, so rate and amount together must fit the time limit: at a rate of
    // 0.1, 20 coins need 1.9 seconds just to leave.
    m_particleFlow->CreateEffect({
        .particle = isGems ? m_gemParticleTemplate : m_coinParticleTemplate,
        // Above the screen and the bar, and not cut off with the rows of a list.
        .parent = &m_popupManager->GetPopupRoot(),
        .spawnPosition = currency.from,
        .attractionPoint = counter.place->GetWorldCenter(),
        .particlesCount = currency.amount,
        .rate = currency.rate,
        .timeLimit = TIME_LIMIT,
        .allowOrbiting = false,
        .maxVelocity = MAX_VELOCITY,
        .sizeByDistanceAndLifeTime = m_particleSizeByLifeDistance,
        .onSpawnParticle = {*this, [onDeparture = currency.onDeparture](SceneObject&) { onDeparture(); }},
        .onDespawnParticle = {*this, [number = counter.number] { number->SetValue(number->GetValue() + 1); }},
        .onComplete = currency.onComplete,
    });
}

void RewardFlow::FlyExperience(const Experience& experience)
{
    const int particles = std::clamp(experience.amount, 0, m_maxParticlesCount);
    // With a cap of 20, 100 experience flies as 20 particles worth 5 each, and 7 as 7 worth 1
    // each. The test keeps an amount of 0 from dividing by zero; its stream is still begun, so
    // that onComplete comes.
    const int worth = particles > 0 ? experience.amount / particles : 0;
    if (m_particleBurst && particles > 0)
        m_particleBurst->Play();
    m_particleFlow->CreateEffect({
        .particle = m_xpParticleTemplate,
        .parent = &m_popupManager->GetPopupRoot(),
        .spawnPosition = experience.from,
        .attractionPoint = m_popupManager->GetStatusBar().GetProfileEntryPoint().GetParticlesAttractionPoint(),
        .particlesCount = particles,
        .rate = m_particleStreamRate,
        .timeLimit = experience.timeLimit,
        .allowOrbiting = false,
        .maxVelocity = m_maxParticleSpeed,
        .initialVelocityFactor = m_particleVelocityFactor,
        .sizeByDistanceAndLifeTime = m_sizeByLifeDistance,
        .onSpawnParticle = {*this, [worth, onDeparture = experience.onDeparture](SceneObject&) { onDeparture(worth); }},
        // The screen may have closed by then.
        .onComplete = {*m_popupManager,
            [burst = m_particleBurst, onComplete = experience.onComplete] {
                // The burst was captured by itself, so nothing is read here from a component that
                // may be gone.
                if (burst)
                    burst->Stop();
                onComplete();
            }},
    });
}

}
