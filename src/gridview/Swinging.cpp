/*
 * Moves and shrinks a view by the sum of its fading sine swings. Push adds a swing and starts the
 * routine if none runs; the routine calls ApplySwings once per frame until the list is empty. Each
 * swing keeps its own time, so swings of different age and length can overlap.
 */
#include "gridview/Swinging.h"
#include "gridview/TileObjectView.h"
#include "puzzle/playfield/TileObject.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <algorithm>
#include <numbers>

using namespace engine;

namespace zarn {

// Nobody sees so small a distance.
static constexpr float HAIR = 0.001F;

void Swinging::Push(const WobbleSetup& setup)
{
    const TileObject* t = m_view.GetTileObject();
    if (!m_view.IsRunning() || !t)
        return;
    m_swings.push_back({.setup = setup, .time = -setup.startDelay});
    m_swings.back().setup.strength *= GetWobblingFactor(t->GetTileObjectType());
    if (!m_swinging.IsRunning())
        m_swinging = m_view.BeginRoutine(CoSwing());
}

Routine Swinging::CoSwing()
{
    while (!m_swings.empty()) {
        ApplySwings();
        co_await NextFrame();
    }
}

void Swinging::ApplySwings()
{
    // While it swings, the view is off its cell by the pushes, so m_rest is compared instead of
    // its position. Once the object has moved on, swings that are due are dropped and those still
    // waiting stay.
    const bool wasSwinging = std::ranges::any_of(m_swings, &Swing::hasBegun);
    if (MaySwingAbout(wasSwinging ? m_rest : m_view.GetObject().GetPosition()))
        m_rest = TileObjectView::GetTileObjectViewPosition(m_view.GetTileObject()->GetTilePos());
    else
        std::erase_if(m_swings, [](const Swing& swing) { return swing.time >= 0; });

    bool isSwinging = false;
    Vec2 offset;
    Vec2 scale = m_view.GetNormalScale();
    for (Swing& swing : m_swings) {
        if (swing.time < 0)
            continue;
        if (!std::exchange(swing.hasBegun, true))
            swing.time = 0;
        isSwinging = true;
        const Vec2 push = GetPush(swing);
        offset += push;
        scale -= Vec2{std::abs(push.x), std::abs(push.y)} * swing.setup.scaleFactor;
    }
    // This stands before the time moves on: a swing past its end is applied once more with no
    // push, which leaves the view exactly at rest.
    std::erase_if(m_swings, [](const Swing& swing) { return swing.time >= swing.setup.duration; });
    for (Swing& swing : m_swings)
        swing.time += m_view.GetClock().GetDelta();
    if (!wasSwinging && !isSwinging)
        return;
    m_view.GetObject().SetPosition(m_rest + offset);
    m_view.GetObject().SetScale(scale);
}

// The rules are ahead of what is seen. When they have moved the object on, its view waits for something to carry it there.
bool Swinging::MaySwingAbout(Vec2 place) const
{
    return m_view.CanWobble() && Distance(place, TileObjectView::GetTileObjectViewPosition(m_view.GetTileObject()->GetTilePos())) < HAIR;
}

Vec2 Swinging::GetPush(const Swing& swing) const
{
    const WobbleSetup& setup = swing.setup;
    if (swing.time >= setup.duration)
        return {};
    const float turns = swing.time / setup.duration * static_cast<float>(setup.cycles);
    // With 1 cycle, strength 0.2 and duration 0.4, time 0.1 is a quarter turn: sine 1, times 0.2,
    // times the 0.75 that is left, gives 0.15.
    const float reach = std::sin(2 * std::numbers::pi_v<float> * turns) * setup.strength * (1 - swing.time / setup.duration);
    return {setup.direction.x * m_view.GetNormalScale().x * reach, setup.direction.y * m_view.GetNormalScale().y * reach};
}

void Swinging::Stop()
{
    // Before a swing has begun, m_rest may be out of date, so the view stays where it is.
    if (std::ranges::any_of(m_swings, &Swing::hasBegun)) {
        m_view.GetObject().SetPosition(m_rest);
        m_view.GetObject().SetScale(m_view.GetNormalScale());
    }
    m_swings.clear();
    m_swinging.Stop();
}

}
