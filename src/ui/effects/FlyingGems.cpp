#include "ui/effects/FlyingGems.h"
#include "engine/draw/View.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Templates.h"
#include "puzzle/grid/GameMath.h"
#include "ui/effects/WindowEdges.h"

using namespace engine;

namespace zarn {

static const ComponentType<FlyingGems> TYPE;

namespace {

constexpr float GEM_SPAWN_INTERVAL = 0.1F;
constexpr float FLY_UP_DELAY = 0.8F;
constexpr float GEM_GRAVITY = -9.8F;
constexpr float START_SPEED = 5;
// How hard a gem is steered: the speed it wants for each unit of its way, and the force for what it lacks of that.
constexpr float TO_VELOCITY = 9;
constexpr float MAX_VELOCITY = 12;
constexpr float FORCE_INCREASE = 15;
constexpr float MAX_FORCE = 50;
// Squared.
constexpr float STOP_DISTANCE = 0.1F;
// In seconds, after the last gem has started; nobody waits longer for those that still fly.
constexpr double PATIENCE = 5;

Vec2 Clamp(Vec2 vector, float length) { return vector.GetLength() > length ? GameMath::Scale(vector, length) : vector; }

}

void FlyingGems::Inject(Container& container) { container.Get(m_templates, m_view); }

void FlyingGems::Open(Shower shower)
{
    m_running.Stop();
    m_shower = std::move(shower);
    m_running = BeginRoutine(CoShower());
}

Routine FlyingGems::CoShower()
{
    for (int i = 0; i < m_shower.gemsToSpawn; i++) {
        Spawn();
        co_await RealSeconds(GEM_SPAWN_INTERVAL);
    }
    // Without any gem, too, the end comes only after Open.
    co_await NextFrame();
    const double limit = GetClock().GetRealTime() + PATIENCE;
    co_await Until([this, limit] { return m_flyingGems.empty() || GetClock().HasReached(limit, true); });
    m_shower.onClosed();
    if (m_selfDestructWhenComplete)
        GetObject().Destroy();
}

void FlyingGems::Spawn()
{
    Random& random = GetRuntime().GetRandom();
    const int index = random.Pick(m_shower.templateIndices);
    SceneObject& gem = m_templates->Create(m_gems[static_cast<std::size_t>(index)], GetObject());
    gem.SetWorldPosition(m_shower.source);
    m_flyingGems.push_back({.object = &gem, .velocity = Vec2{random.Range(-1.0F, 1.0F), 1}.GetNormalized() * START_SPEED});
}

void FlyingGems::OnFixedUpdate()
{
    constexpr float STEP = static_cast<float>(Runtime::FIXED_STEP);
    // Whoever counts the gems may begin the next shower.
    std::vector<FlyingGem> gems = std::exchange(m_flyingGems, {});
    int arrived = 0;
    std::erase_if(gems, [&](FlyingGem& gem) {
        if (!gem.object)
            return true;
        if (Fly(gem, STEP))
            return false;
        gem.object->Destroy();
        arrived++;
        return true;
    });
    m_flyingGems = std::move(gems);
    for (; arrived > 0; arrived--)
        m_shower.onGemReachedTarget(m_shower.incrementPerGem);
}

bool FlyingGems::Fly(FlyingGem& gem, float step) const
{
    gem.lifetime += step;
    gem.velocity += Vec2{0, GEM_GRAVITY} * step;
    const Vec2 place = gem.object->GetWorldPosition() + gem.velocity * step;
    gem.object->SetWorldPosition(place);
    BounceOffWindowEdges(*m_view, place, m_shower.target, gem.velocity);
    gem.object->SetRotation(gem.lifetime * 360);
    if (gem.lifetime <= FLY_UP_DELAY)
        return true;
    const Vec2 way = m_shower.target - place;
    const Vec2 wanted = Clamp(way * TO_VELOCITY, MAX_VELOCITY);
    gem.velocity += Clamp((wanted - gem.velocity) * FORCE_INCREASE, MAX_FORCE) * step;
    return way.GetSquaredLength() >= STOP_DISTANCE;
}

}
