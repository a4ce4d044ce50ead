/*
 * Moves streams of particles towards a point, each stream run by a routine that is begun on the
 * runtime. CreateEffect wraps the parameters in a Flow, and CoFlow alternates Step, which spawns,
 * moves and removes particles, with Advance, which adds the time of the new frame. A flow is over
 * when enough particles have arrived, its time is up or its parent is gone. The routine shares
 * ownership of the Flow, whose destructor then takes away what still flies.
 */
#include "ui/effects/ParticleFlowEffect.h"
#include "engine/draw/View.h"
#include "engine/scene/Container.h"
#include "engine/scene/Templates.h"
#include "puzzle/grid/GameMath.h"
#include "ui/effects/WindowEdges.h"
#include <limits>

using namespace engine;

namespace zarn {

// One stream, from its first particle to the arrival of its last.
class ParticleFlowEffect::Flow {
public:
    // The time since the last spawn starts at a full interval, so the first particle leaves in the
    // first Step. The whole way is computed from m_params because the parameter has been moved
    // from by then; m_params must therefore stay declared before m_wholeWay.
    Flow(FlowParams params, Runtime& runtime, Templates& templates, const View& view)
        : m_params(std::move(params))
        , m_runtime(runtime)
        , m_templates(templates)
        , m_view(view)
        , m_wholeWay((m_params.attractionPoint - m_params.spawnPosition).GetSquaredLength())
        , m_sinceSpawn(m_params.rate)
    {
    }

    // What still flies goes with it.
    ~Flow()
    {
        for (const Particle& particle : m_particles)
            if (particle.object)
                particle.object->Destroy();
    }

    // False when it is over.
    bool Step();
    void Advance();

private:
    struct Particle {
        Ref<SceneObject> object;
        Vec2 velocity{};
        float liveTime = 0;
        // The largest value at first, so that a new particle cannot count as having flown past.
        float lastDistance = std::numeric_limits<float>::max();
    };

    // Squared too, so a particle arrives at about 0.32 units from the goal.
    static constexpr float ARRIVAL = 0.1F;

    void Spawn();
    // False when it has arrived.
    bool Move(Particle& particle, float seconds) const;

    const FlowParams m_params;
    // Held by reference, so the runtime, the templates and the view must outlive the flow.
    Runtime& m_runtime;
    Templates& m_templates;
    const View& m_view;
    // Squared, as all distances here.
    const float m_wholeWay;
    std::vector<Particle> m_particles;
    int m_spawned = 0;
    int m_arrived = 0;
    float m_sinceSpawn;
    float m_time = 0;
};

void ParticleFlowEffect::Inject(Container& container) { container.Get(m_runtime, m_templates, m_view); }

void ParticleFlowEffect::CreateEffect(FlowParams flowParams)
{
    m_runtime->GetRoutines().Begin(CoFlow(std::make_shared<Flow>(std::move(flowParams), *m_runtime, *m_templates, *m_view)));
}

// The pointer is taken by value, so the coroutine keeps its own share of the flow across the
// waits.
Routine ParticleFlowEffect::CoFlow(std::shared_ptr<Flow> flow)
{
    while (flow->Step()) {
        co_await NextFrame();
        flow->Advance();
    }
}

void ParticleFlowEffect::Flow::Advance()
{
    const float seconds = m_runtime.GetClock().GetDelta();
    m_time += seconds;
    m_sinceSpawn += seconds;
}

bool ParticleFlowEffect::Flow::Step()
{
    // Tested before anything moves, so completion comes one Step after the last arrival. A count
    // of 0 completes in the first Step without a spawn.
    if (m_arrived >= m_params.particlesCount || m_time >= m_params.timeLimit || !m_params.parent) {
        m_params.onComplete();
        return false;
    }
    // The remainder is carried over to keep the pace: at a rate of 0.08, 0.2 seconds release two
    // particles and leave 0.04. At a rate of 0 the first Step releases them all.
    for (; m_sinceSpawn >= m_params.rate && m_spawned < m_params.particlesCount; m_sinceSpawn -= m_params.rate)
        Spawn();
    const float seconds = m_runtime.GetClock().GetDelta();
    for (std::size_t i = 0; i < m_particles.size();) {
        if (Move(m_particles[i], seconds)) {
            i++;
            continue;
        }
        // Move returns false only for a particle whose object still exists, so there is something
        // to destroy. The index stays put, since erasing moves the next particle into this place.
        m_particles[i].object->Destroy();
        m_particles.erase(m_particles.begin() + static_cast<std::ptrdiff_t>(i));
        m_arrived++;
        m_params.onDespawnParticle();
    }
    return true;
}

void ParticleFlowEffect::Flow::Spawn()
{
    SceneObject& object = m_templates.Create(m_params.particle, *m_params.parent);
    object.SetWorldPosition(m_params.spawnPosition);
    Random& random = m_runtime.GetRandom();
    const float speed = random.Range(1.0F, 2.0F) * m_params.initialVelocityFactor;
    m_particles.push_back({.object = &object, .velocity = GameMath::Rotate({0, speed}, random.Range(0.0F, 360.0F))});
    m_spawned++;
    m_params.onSpawnParticle(object);
}

bool ParticleFlowEffect::Flow::Move(Particle& particle, float seconds) const
{
    // One that somebody else has taken away never arrives.
    if (!particle.object)
        return true;
    SceneObject& object = *particle.object;
    const Vec2 way = m_params.attractionPoint - object.GetWorldPosition();
    const float distance = way.GetSquaredLength();
    // Needs a distance below the whole way, so a particle that first flies backwards is not taken
    // for one that has passed. With a whole way of 100, distances of 4, 1 and then 2.25 mean that
    // it has.
    const bool isPast = !m_params.allowOrbiting && distance < m_wholeWay && distance > particle.lastDistance;
    if (distance < ARRIVAL || isPast)
        return false;
    if (particle.liveTime >= m_params.initialIdleTime) {
        // The pull grows with the particle's age, so that late ones home in hard.
        particle.velocity += way.GetNormalized() * (particle.liveTime * 0.5F * m_params.gravityFactor);
        if (particle.velocity.GetLength() > m_params.maxVelocity)
            particle.velocity = GameMath::Scale(particle.velocity, m_params.maxVelocity);
    }
    object.SetWorldPosition(object.GetWorldPosition() + particle.velocity * seconds);
    // Comes after the move, so a bounce shows in the next frame's step.
    BounceOffWindowEdges(m_view, object.GetWorldPosition(), m_params.attractionPoint, particle.velocity);
    particle.liveTime += seconds;
    // With half the way left, the squared share is 0.25, and at an age of 2 seconds the curve is
    // read at 0.5.
    if (m_params.sizeByDistanceAndLifeTime)
        object.SetScale(m_params.sizeByDistanceAndLifeTime->At(distance * particle.liveTime / m_wholeWay));
    particle.lastDistance = distance;
    return true;
}

}
