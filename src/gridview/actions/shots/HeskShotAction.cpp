/*
 * Throws items against a wall, from where they bounce into their cells and then turn upright.
 * OnThrown picks one speed for all, at which the longest way takes FLY_TIME. Fly lets a short
 * windup pass and then has FlyItem work out each item's place from the time alone.
 */
#include "gridview/actions/shots/HeskShotAction.h"
#include "gridview/TileObjectView.h"
#include <algorithm>

using namespace engine;

namespace zarn {

namespace {

constexpr Vec2 SHOT_SOURCE_LOCATION{1.5F, -2.5F};
constexpr float THROW_WINDUP_TIME = 0.1F;
// Of the one that has the longest way.
constexpr float FLY_TIME = 0.4F;
constexpr float SECONDS_TO_STAND_UP = 0.15F;

}

HeskShotAction::HeskShotAction(const Items& items)
    : FlyingGridObjectGroupAction(items, THROW_WINDUP_TIME + FLY_TIME)
{
}

void HeskShotAction::OnStart()
{
    ThrowWhenCharacterIsReady();
    FlyingGridObjectGroupAction::OnStart();
}

void HeskShotAction::OnThrown()
{
    float longest = 0;
    for (const Item& item : GetItems()) {
        const Vec2 bounce = GetBouncePosition(item.target);
        longest = std::max(longest, Distance(SHOT_SOURCE_LOCATION, bounce) + Distance(bounce, item.target));
    }
    // If the longest way is 12 units, all fly at 30 units a second, and an item with 9 units to go
    // arrives after 0.3 seconds.
    m_flySpeed = longest / FLY_TIME;
}

bool HeskShotAction::Fly(float secondsSinceThrow)
{
    const float seconds = secondsSinceThrow - THROW_WINDUP_TIME;
    if (seconds < 0)
        return false;
    bool haveAllLanded = true;
    for (Item& item : GetItems())
        haveAllLanded &= FlyItem(item, seconds);
    return haveAllLanded;
}

bool HeskShotAction::FlyItem(Item& item, float seconds) const
{
    // Taken again in each frame, because the target moves with the grid; the speed stays as it was
    // at the throw.
    const Vec2 bounce = GetBouncePosition(item.target);
    const float toWall = Distance(SHOT_SOURCE_LOCATION, bounce);
    const float toCell = Distance(bounce, item.target);
    const float flown = seconds * m_flySpeed;
    const bool isBehindWall = flown >= toWall;
    if (!isBehindWall)
        ShowAt(item, Lerp(SHOT_SOURCE_LOCATION, bounce, flown / toWall));
    else
        ShowAt(item, Lerp(bounce, item.target, std::min((flown - toWall) / toCell, 1.0F)));
    PointAlong(item, isBehindWall ? item.target - bounce : bounce - SHOT_SOURCE_LOCATION);
    // An item without a view counts as landed, so that it does not hold up the others.
    if (flown < toWall + toCell || !item.view)
        return !item.view;
    // The share of the time to stand up that has passed since landing: 0.075 seconds give 0.5, and
    // half the angle is left. PointAlong has just set the full angle, so the factor does not build
    // up.
    const float standing = (seconds - (toWall + toCell) / m_flySpeed) / SECONDS_TO_STAND_UP;
    item.view->GetObject().SetRotation(item.view->GetObject().GetRotation() * std::max(1 - standing, 0.0F));
    if (standing < 1)
        return false;
    Settle(item);
    return true;
}

}
