/*
 * Throws items from one fixed point straight to their cells, all at one speed, so that near ones
 * land first. Each turns upright after its own landing. The constructor allows for the longest
 * flight and the settling, and Fly returns true once the items that still have a view have
 * settled.
 */
#include "gridview/actions/shots/DunmoShotAction.h"
#include "gridview/TileObjectView.h"
#include <algorithm>

using namespace engine;

namespace zarn {

namespace {

constexpr Vec2 SHOT_SOURCE_LOCATION{1.65F, -0.8F};
constexpr float UNITS_PER_SECOND = 30;
constexpr float SECONDS_TO_SETTLE = 0.3F;

float GetFlightTime(Vec2 target) { return Distance(SHOT_SOURCE_LOCATION, target) / UNITS_PER_SECOND; }

float GetLongestFlightTime(const FlyingGridObjectGroupAction::Items& items)
{
    float longest = 0;
    for (const TileObjectView* view : items)
        longest = std::max(longest, GetFlightTime(view->GetObject().GetWorldPosition()));
    return longest;
}

}

DunmoShotAction::DunmoShotAction(const Items& items)
    : FlyingGridObjectGroupAction(items, GetLongestFlightTime(items) + SECONDS_TO_SETTLE)
{
}

void DunmoShotAction::OnStart()
{
    ThrowWhenCharacterIsReady();
    FlyingGridObjectGroupAction::OnStart();
}

bool DunmoShotAction::Fly(float secondsSinceThrow)
{
    bool haveAllLanded = true;
    for (Item& item : GetItems()) {
        if (!item.view)
            continue;
        const float flight = GetFlightTime(item.target);
        ShowAt(item, Lerp(SHOT_SOURCE_LOCATION, item.target, std::min(secondsSinceThrow / flight, 1.0F)));
        PointAlong(item, item.target - SHOT_SOURCE_LOCATION);
        if (secondsSinceThrow >= flight)
            Settle(item);
        const float settled = std::clamp((secondsSinceThrow - flight) / SECONDS_TO_SETTLE, 0.0F, 1.0F);
        // PointAlong sets the full angle again in each frame, so this factor does not build up.
        // After a flight of 0.5 seconds, settled is 0.5 at 0.65 seconds, and half the angle is
        // left.
        item.view->GetObject().SetRotation(item.view->GetObject().GetRotation() * (1 - settled));
        haveAllLanded &= settled == 1;
    }
    return haveAllLanded;
}

}
