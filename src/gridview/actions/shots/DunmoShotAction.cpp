#include "gridview/actions/shots/DunmoShotAction.h"
#include "gridview/TileObjectView.h"
#include "puzzle/boosters/grobs/ChargingBoosterGrobVorrik.h"
#include <algorithm>

using namespace engine;

namespace zarn {

namespace {

constexpr Vec2 SHOT_SOURCE_LOCATION{1.65F, -0.8F};
constexpr float UNITS_PER_SECOND = 30;
constexpr float SECONDS_TO_SETTLE = 0.3F;
// Longer than he ever winds up.
constexpr float LONGEST_WINDUP = 2.7F;

}

DunmoShotAction::DunmoShotAction(const Items& items, bool thrownByVorrik)
    : FlyingGridObjectGroupAction(
        items, thrownByVorrik ? 1.0F : 3.4F, thrownByVorrik ? ChargingBoosterGrobVorrik::VORRIK_TILE_THROW_ANIMATION_DELAY : LONGEST_WINDUP)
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
        const float flight = Distance(SHOT_SOURCE_LOCATION, item.target) / UNITS_PER_SECOND;
        ShowAt(item, Lerp(SHOT_SOURCE_LOCATION, item.target, std::min(secondsSinceThrow / flight, 1.0F)));
        PointAlong(item, item.target - SHOT_SOURCE_LOCATION);
        if (secondsSinceThrow >= flight)
            Settle(item);
        const float settled = std::clamp((secondsSinceThrow - flight) / SECONDS_TO_SETTLE, 0.0F, 1.0F);
        item.view->GetObject().SetRotation(item.view->GetObject().GetRotation() * (1 - settled));
        haveAllLanded &= settled == 1;
    }
    return haveAllLanded;
}

}
