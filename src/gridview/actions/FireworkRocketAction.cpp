/*
 * Flies a rocket's view along a cubic curve to its target and bursts it there. The constructor
 * sets the duration, OnStart launches the rocket if it has a target, Update moves it, and
 * OnComplete bursts and disposes of it. The target's cell is read once at launch, so the curve
 * stays as it is during the flight.
 */
#include "gridview/actions/FireworkRocketAction.h"
#include "engine/ui/Image.h"
#include "foundation/scene/SortingLayerSetter.h"
#include "gridview/GridView.h"
#include "gridview/views/FireworkRocketView.h"
#include "puzzle/grid/GameMath.h"
#include "puzzle/objects/explosives/FireworkRocketTileObject.h"
#include <algorithm>
#include <cmath>
#include <numbers>

using namespace engine;

namespace zarn {

namespace {

constexpr float SECONDS_PER_CELL = 0.1F;
// Between the straight way and the arc, at both ends.
constexpr float ANGLE = 20;

const TileObject* GetTarget(const TileObjectView& view)
{
    const auto* rocket = dynamic_cast<const FireworkRocketTileObject*>(view.GetTileObject());
    return rocket ? rocket->GetTargetTileObject() : nullptr;
}

}

FireworkRocketAction::FireworkRocketAction(TileObjectView& view)
    : GridObjectAction(&view)
{
    // Three cells to the target give 0.5 seconds. Without a target it is 0.2 seconds, a short wait
    // before the burst.
    const TileObject* target = GetTarget(view);
    const int cells = target ? GridUtils::Distance(view.GetTileObject()->GetTilePos(), target->GetTilePos()) : 0;
    SetDuration(static_cast<float>(cells + 2) * SECONDS_PER_CELL);
}

void FireworkRocketAction::OnStart()
{
    // Without a target m_isFlying stays false, and Update only lets the time pass.
    auto* rocket = dynamic_cast<FireworkRocketView*>(GetView());
    if (const TileObject* target = rocket ? GetTarget(*rocket) : nullptr)
        Launch(*rocket, target->GetTilePos());
}

void FireworkRocketAction::Launch(FireworkRocketView& rocket, IntVec2 target)
{
    m_isFlying = true;
    rocket.OnHit();
    rocket.GetSpriteRenderer()->SetLayer(static_cast<int>(SortingLayer::FlyOverGrid));
    const Vec2 from = rocket.GetObject().GetPosition();
    const Vec2 to = TileObjectView::GetTileObjectViewPosition(target);
    const Vec2 third = (to - from) / 3;
    // The arc always rises above the straight way.
    const float angle = third.x < 0 ? -ANGLE : ANGLE;
    // The inner points lie a third of the way from each end, turned by opposite angles so that
    // both are on the same side. For a way of 6 along x they are at about 1.88 and 4.12, each 0.68
    // off the line.
    m_points[0] = from;
    m_points[1] = from + GameMath::Rotate(third, angle);
    m_points[2] = to + GameMath::Rotate(-third, -angle);
    m_points[3] = to;
}

void FireworkRocketAction::Update(float seconds)
{
    m_elapsed += seconds;
    auto* rocket = dynamic_cast<FireworkRocketView*>(GetView());
    if (!rocket || m_elapsed >= GetDuration())
        return Complete();
    if (m_isFlying)
        Fly(*rocket, m_elapsed / GetDuration());
}

// The curve is evaluated by repeated Lerp. The last two points, a and b, give both the place
// between them and the direction of flight. The 90 degrees are taken off because the picture
// points up at rotation 0: straight up is atan2 = 90, which becomes 0. Scale follows the time and
// not the way.
void FireworkRocketAction::Fly(FireworkRocketView& rocket, float time)
{
    const float way = rocket.GetVelocityCurve().At(time);
    const Vec2 a = Lerp(Lerp(m_points[0], m_points[1], way), Lerp(m_points[1], m_points[2], way), way);
    const Vec2 b = Lerp(Lerp(m_points[1], m_points[2], way), Lerp(m_points[2], m_points[3], way), way);
    rocket.GetObject().SetPosition(Lerp(a, b, way));
    rocket.GetObject().SetRotation(std::atan2(b.y - a.y, b.x - a.x) * 180 / std::numbers::pi_v<float> - 90);
    rocket.GetObject().SetScale(rocket.GetNormalScale() * rocket.GetScaleCurve().At(time));
}

void FireworkRocketAction::OnComplete()
{
    TileObjectView* view = GetView();
    if (!view)
        return;
    // Update completes before it draws the last step, so the rocket is put exactly on its target
    // before the effect is spawned.
    if (m_isFlying)
        view->GetObject().SetPosition(m_points[3]);
    view->SpawnDestroyEffect(TileObjectView::DestroyEffectStyle::None);
    view->HandleDisposed();
}

}
