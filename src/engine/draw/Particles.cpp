/*
 * Emits small pictures that fly, age and vanish. Play starts a burst and, with a rate above zero,
 * a stream; OnAnimate then moves what flies, drops what is too old, and lets Stream add new ones,
 * and OnDraw paints the rest. Positions are kept either in the world or in the object's own units,
 * and GetStart and OnDraw must agree on which.
 */
#include "engine/draw/Particles.h"
#include "engine/draw/Pictures.h"
#include "engine/scene/ComponentType.h"
#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {

static const ComponentType<Particles> TYPE;

namespace {

constexpr float RADIANS = std::numbers::pi_v<float> / 180;

// Without keys the factor is 1, so size and alpha stay as they were picked.
float At(const Curve& curve, float share) { return curve.keys.empty() ? 1 : curve.At(share); }

}

void Particles::Inject(Container& container) { m_allPictures = container.Find<Pictures>(); }

void Particles::OnEnabled()
{
    if (m_playsAtOnce)
        Play();
}

void Particles::OnDisabled()
{
    Stop();
    Clear();
    // With this cleared, OnAnimate returns early and Finished is not dispatched.
    m_isPlaying = false;
}

void Particles::SetPicture(ImageName picture) { m_pictures = {picture}; }

void Particles::Play()
{
    m_isStreaming = m_rate > 0;
    m_streamed = 0;
    m_due = 0;
    // Otherwise the first streamed particles would trail from where the object last streamed.
    m_lastStart = GetStart();
    // Needed even for a burst of 0, because Emit is what sets m_isPlaying.
    Emit(m_burst);
}

void Particles::Stop() { m_isStreaming = false; }

void Particles::Clear() { m_flying.clear(); }

void Particles::Emit(int count)
{
    m_isPlaying = true;
    const Transform start = GetStart();
    for (int i = 0; i < count; i++)
        Emit(start, 0);
}

Transform Particles::GetStart() const { return m_staysInWorld ? GetObject().GetWorld() : Transform(); }

void Particles::Emit(const Transform& start, float age)
{
    Random& random = GetRuntime().GetRandom();
    const auto pick = [&](const Between& between) { return random.Range(between.min, between.max); };

    Particle& particle = m_flying.emplace_back();
    // Only the address is kept, so the picture must stay in place while the particle flies.
    if (m_allPictures && !m_pictures.empty())
        particle.picture = &m_allPictures->Get(random.Pick(m_pictures));
    if (!m_colors.empty())
        particle.color = random.Pick(m_colors);

    // The root spreads them evenly over the whole area.
    const float angle = random.Range(0.0F, 360.0F) * RADIANS;
    // At most a half, so m_area holds full widths: a fraction of 0.25 gives 0.25, halfway to the
    // edge.
    const float away = std::sqrt(random.Fraction()) / 2;
    particle.position = start * Vec2{std::cos(angle) * away * m_area.x, std::sin(angle) * away * m_area.y};
    // The spread is the whole angle: direction 90 and spread 40 give 70 to 110 degrees.
    const float direction = (m_direction + random.Range(-0.5F, 0.5F) * m_spread) * RADIANS;
    particle.velocity = start.TurnAndScale(Vec2{std::cos(direction), std::sin(direction)} * pick(m_speed));
    particle.size = start.right.GetLength() * pick(m_size);
    particle.rotation = pick(m_rotation);
    particle.spin = pick(m_spin);
    // OnDraw divides by the lifetime, so it must not be zero.
    particle.lifetime = std::max(pick(m_lifetime), 0.01F);
    Fly(particle, age);
}

void Particles::Fly(Particle& particle, float seconds) const
{
    particle.age += seconds;
    particle.velocity += m_gravity * (GetStart().up.GetLength() * seconds);
    // The exponential makes drag independent of the frame rate: two half steps slow down as much
    // as one whole.
    particle.velocity *= std::exp(-m_drag * seconds);
    particle.position += particle.velocity * seconds;
    particle.rotation += particle.spin * seconds;
}

void Particles::OnAnimate()
{
    if (!m_isPlaying)
        return;
    const float seconds = m_realTime ? GetClock().GetRealDelta() : GetClock().GetDelta();
    for (Particle& particle : m_flying)
        Fly(particle, seconds);
    std::erase_if(m_flying, [](const Particle& particle) { return particle.age >= particle.lifetime; });
    // After the loop above, since Stream has already flown its new particles by their own age.
    if (m_isStreaming)
        Stream(seconds);
    m_isPlaying = m_isStreaming || !m_flying.empty();
    if (!m_isPlaying)
        Finished.Dispatch();
}

void Particles::Stream(float seconds)
{
    m_due += seconds * m_rate;
    const Transform start = GetStart();
    // A fast emitter leaves an even trail, not a heap in each frame.
    const auto count = static_cast<int>(m_due);
    for (int i = 0; i < count; i++) {
        // How long ago this one was due. At rate 100 and 0.02 seconds, 0.5 left over grows to 2.5:
        // two particles, 0.015 and 0.005 seconds late, the first placed three quarters of the way
        // back to the last start.
        const float late = (m_due - static_cast<float>(i) - 1) / m_rate;
        Transform from = start;
        from.origin = Lerp(start.origin, m_lastStart.origin, std::min(late / seconds, 1.0F));
        Emit(from, late);
    }
    // The fraction carries over, so slow rates still emit.
    m_due -= static_cast<float>(count);
    m_lastStart = start;
    m_streamed += seconds;
    // A stream time of zero or less goes on until Stop is called.
    if (m_streamTime > 0 && m_streamed >= m_streamTime)
        Stop();
}

void Particles::OnDraw(Painter& painter)
{
    // Particles kept in the object's units follow it as it moves, turns and scales.
    const Transform space = m_staysInWorld ? Transform() : GetObject().GetWorld();
    Paint paint{.stacking = {.layer = m_layer, .order = m_order, .depth = GetObject().GetWorldDepth()}, .blending = m_blending};
    for (const Particle& particle : m_flying) {
        const float share = particle.age / particle.lifetime;
        const float width = particle.size * At(m_sizeOverLife, share);
        paint.color = particle.color.WithAlpha(particle.color.a * At(m_alphaOverLife, share));
        if (!particle.picture || width <= 0 || paint.color.a <= 0)
            continue;
        const Vec2 size = particle.picture->GetSize();
        const float flight = m_followsFlight ? std::atan2(particle.velocity.y, particle.velocity.x) / RADIANS : 0;
        painter.DrawPicture(*particle.picture, space * Transform::Make(particle.position, particle.rotation + flight, {1, 1}),
            Rect::Around({}, {width, width * size.y / size.x}), paint);
    }
}

}
