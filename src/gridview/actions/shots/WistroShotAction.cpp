/*
 * Lets items chase their cells in a curve and bursts them all together as soon as one arrives.
 * OnThrown makes one body for each item, and both lists share their indices. Fly runs Steer in
 * steps of fixed length until an arrival or the longest flight sets m_burstAt, then leaves time
 * for the effect, hides the items and ends.
 */
#include "gridview/actions/shots/WistroShotAction.h"
#include "gridview/TileObjectView.h"
#include <algorithm>

using namespace engine;

namespace zarn {

namespace {

constexpr Vec2 SHOT_SOURCE_LOCATION{1.65F, -0.8F};
constexpr Vec2 FIRST_VELOCITY{-12, 2};
constexpr float STEP = 1 / 60.0F;
// In units a second.
constexpr float SPEED = 1000 * STEP;
// Each step takes this share of the way from the present to the wished velocity.
constexpr float AGILITY = 0.1F;
constexpr float DEGREES_PER_SECOND = 1200;
constexpr float REACH = 0.11F;
constexpr float USUAL_FLIGHT = 0.9F;
constexpr float LONGEST_FLIGHT = 2;
constexpr float SECONDS_TO_BURST = 0.25F;

// Measures to the stretch between both ends, not to the endless line. From (0, 0) to (4, 0), the
// point (5, 0) has a share of 1.25, which is clamped to 1, so the distance is 1.
float DistanceToWay(Vec2 point, Vec2 from, Vec2 to)
{
    const Vec2 way = to - from;
    const float share = ((point.x - from.x) * way.x + (point.y - from.y) * way.y) / (way.x * way.x + way.y * way.y);
    return Distance(point, Lerp(from, to, std::clamp(share, 0.0F, 1.0F)));
}

}

WistroShotAction::WistroShotAction(const Items& items)
    : FlyingGridObjectGroupAction(items, USUAL_FLIGHT)
{
}

void WistroShotAction::OnStart()
{
    ThrowWhenCharacterIsReady();
    FlyingGridObjectGroupAction::OnStart();
}

void WistroShotAction::OnThrown() { m_bodies.assign(GetItems().size(), {.position = SHOT_SOURCE_LOCATION, .velocity = FIRST_VELOCITY}); }

bool WistroShotAction::Fly(float secondsSinceThrow)
{
    // Catches up with the frame: by 0.04 seconds, three steps have run. A negative m_burstAt means
    // that nothing has burst yet.
    while (m_burstAt < 0 && static_cast<float>(m_steps) * STEP < secondsSinceThrow) {
        m_steps++;
        if (Steer() || secondsSinceThrow > LONGEST_FLIGHT) {
            m_burstAt = secondsSinceThrow;
            Burst();
        }
    }
    // Without bodies there is nothing to wait for, and the action ends at once.
    if (m_burstAt < 0 || secondsSinceThrow < m_burstAt + SECONDS_TO_BURST)
        return m_bodies.empty();
    for (const Item& item : GetItems())
        if (item.view)
            item.view->GetObject().SetActive(false);
    return true;
}

bool WistroShotAction::Steer()
{
    bool hasArrived = false;
    for (std::size_t i = 0; i < m_bodies.size(); i++) {
        const Item& item = GetItems()[i];
        Body& body = m_bodies[i];
        if (!item.view)
            continue;
        const Vec2 way = item.target - body.position;
        // Farther away than REACH the wished speed is SPEED; nearer, it shrinks with the distance,
        // and the divisor never gets to 0.
        const Vec2 wished = way * (SPEED / std::max(Distance({}, way), REACH));
        body.velocity += (wished - body.velocity) * AGILITY;
        const Vec2 from = std::exchange(body.position, body.position + body.velocity * STEP);
        ShowAt(item, body.position);
        item.view->GetObject().SetRotation(item.view->GetObject().GetRotation() + DEGREES_PER_SECOND * STEP);
        // At full speed a step covers about 0.28 units, more than twice REACH. A test of the end
        // point alone could miss a target that was passed, so the whole step is tested.
        hasArrived |= DistanceToWay(item.target, from, body.position) < REACH;
    }
    return hasArrived;
}

void WistroShotAction::Burst()
{
    for (const Item& item : GetItems())
        if (item.view)
            item.view->SpawnDestroyEffect(TileObjectView::DestroyEffectStyle::None);
}

}
