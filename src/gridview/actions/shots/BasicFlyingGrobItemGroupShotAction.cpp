#include "gridview/actions/shots/BasicFlyingGrobItemGroupShotAction.h"
#include "engine/core/Easing.h"
#include "gridview/TileObjectView.h"
#include <algorithm>

using namespace engine;

namespace zarn {

namespace {

// Where the Grob's hand is, in the world.
constexpr Vec2 SHOT_SOURCE_LOCATION{2.5F, -3};
constexpr float THROW_WINDUP_TIME = 0.7F;
constexpr float FLY_TIME = 1.4F;

}

BasicFlyingGrobItemGroupShotAction::BasicFlyingGrobItemGroupShotAction(const Items& items)
    : FlyingGridObjectGroupAction(items, 2.4F, THROW_WINDUP_TIME)
{
}

bool BasicFlyingGrobItemGroupShotAction::Fly(float secondsSinceThrow)
{
    const float way = Ease(Easing::OutExpo, std::min(secondsSinceThrow / FLY_TIME, 1.F));
    for (const Item& item : GetItems())
        ShowAt(item, Lerp(SHOT_SOURCE_LOCATION, item.target, way));
    return secondsSinceThrow >= FLY_TIME;
}

}
