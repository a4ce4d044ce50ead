/*
 * Moves a number upwards for 0.8 seconds, about 0.4 units in all, then resets it and gives it back
 * to its pool if it has one.
 */
#include "presentation/effects/ScoreSprite.h"
#include "engine/scene/ComponentType.h"

using namespace engine;

namespace zarn {

static const ComponentType<ScoreSprite> TYPE;

namespace {

// In seconds, and in world units a second.
constexpr float LIFE_TIME = 0.8F;
constexpr float RISE = 0.5F;

Color ToColor(const ScoreColor& color)
{
    // Brings 0 to 255 down to 0 to 1, so 51 becomes 0.2.
    const auto share = [](std::uint8_t value) { return static_cast<float>(value) / 255; };
    return {share(color.r), share(color.g), share(color.b), share(color.a)};
}

}

void ScoreSprite::SetScore(int score, const ScoreSpriteStyle& style)
{
    // The last score outlives a stay in the pool, so an equal one skips text, color and scale
    // alike.
    if (score == m_internalValue)
        return;
    m_internalValue = score;
    m_text->SetText(std::to_string(score));
    m_text->SetColor(ToColor(style.color));
    GetObject().SetScale(style.scale);
}

void ScoreSprite::OnUpdate()
{
    const float step = GetClock().GetDelta();
    m_timeAlive += step;
    GetObject().SetPosition(GetObject().GetPosition() + Vec2{0, RISE * step});
    if (m_timeAlive <= LIFE_TIME)
        return;
    // The time goes back to 0 before the sprite is given away, or its next use would end on the
    // first update.
    m_timeAlive = 0;
    GetObject().SetPosition({});
    if (m_pool)
        m_pool->Despawn(*this);
}

}
