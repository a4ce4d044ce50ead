/*
 * Flies a pooled light in an arc from a tile or a given place to the target for its type. Fly sets
 * up the arc and a tween that calls ShowAt in each step; OnComplete signals the end and gives the
 * light back to the pool. Derived actions can call Fly with other values and override ShowAt to
 * move more than the light.
 */
#include "gridview/actions/gains/AnimatedGainingAction.h"
#include "gridview/GridView.h"
#include "gridview/GridViewSignals.h"
#include "gridview/TileObjectView.h"
#include "presentation/ScreenBounds.h"
#include "presentation/effects/GameFxPools.h"
#include "puzzle/grid/GameMath.h"
#include <algorithm>
#include <cmath>
#include <numbers>

using namespace engine;

namespace zarn {

AnimatedGainingAction::AnimatedGainingAction(TileObjectView& view, AnimatedlyGainableType type)
    : TweenAction(&view)
    , m_gainType(type)
    , m_flyFrom(view.GetObject().GetWorldPosition())
{
}

AnimatedGainingAction::AnimatedGainingAction(Vec2 from, AnimatedlyGainableType type)
    : TweenAction(nullptr)
    , m_gainType(type)
    , m_flyFrom(from)
{
}

void AnimatedGainingAction::OnStart()
{
    GetGridView().Dispatch<GameSignals::UpdateVisibleScore>();
    Fly({.bend = 0.1F, .options = {.seconds = 0.8F, .easing = Easing::InOutExpo, .realTime = true}});
}

void AnimatedGainingAction::Fly(const Flight& flight)
{
    // The view may have moved since the action was created, so its present place replaces the
    // stored one.
    if (const TileObjectView* view = GetView())
        m_flyFrom = view->GetObject().GetWorldPosition();
    m_activeEffect = &GetGridView().GetFxPools().SpawnCollectEffect(m_gainType);
    const Vec2 way = GetTargetLocation() - m_flyFrom;
    const float length = Distance({}, way);
    // A unit vector at right angles to the way. For a way of (0, 8) it is (1, 0), and a bend of
    // 0.1 then gives an arc 0.8 to 0.9 wide. With no length there is nothing to divide by, so a
    // fixed direction is taken.
    const Vec2 aside = length > 0 ? Vec2{way.y, -way.x} / length : Vec2{0, 1};
    const Vec2 bend = StayOnScreen(aside * ((length + GetGridView().GetRuntime().GetRandom().Range(0.0F, 1.0F)) * flight.bend), way / 2);
    // A lock comes down when the grid climbs.
    LastAsLongAs(GetGridView().Change(0.0F, 1.0F, flight.options,
        [this, bend](float x) { ShowAt(Lerp(m_flyFrom, GetTargetLocation(), x) + bend * std::sin(std::numbers::pi_v<float> * x)); }));
    // Puts the light at its start now, without waiting for the first step of the tween.
    ShowAt(m_flyFrom);
}

// The arc is as high as it may be while its middle, which is furthest out, stays between the sides of the screen.
Vec2 AnimatedGainingAction::StayOnScreen(Vec2 bend, Vec2 halfWay) const
{
    constexpr float MARGIN = 0.5F;
    const Rect screen = GetGridView().GetScreenBounds().GetClipRect();
    const float middle = m_flyFrom.x + halfWay.x;
    // With the right side at 5 and the middle at 3, the room is 1.5, and a bend of 2.4 is scaled
    // by 0.625. If the middle is already past the margin, the room is 0 and the way becomes
    // straight.
    const float room = std::max(bend.x > 0 ? screen.max.x - MARGIN - middle : middle - screen.min.x - MARGIN, 0.0F);
    return std::abs(bend.x) > room ? bend * (room / std::abs(bend.x)) : bend;
}

void AnimatedGainingAction::ShowAt(Vec2 place)
{
    if (m_activeEffect)
        m_activeEffect->SetWorldPosition(place);
}

void AnimatedGainingAction::OnComplete()
{
    GetGridView().Dispatch<GameSignals::GainingAnimationFinished>(m_gainType);
    if (m_activeEffect)
        GetGridView().GetFxPools().DespawnCollectEffect(*m_activeEffect, m_gainType);
}

Vec2 AnimatedGainingAction::GetTargetLocation() const { return GetGridView().GetCollectTarget(m_gainType); }

}
