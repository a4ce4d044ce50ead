/*
 * Offers the scene's saga map and its camera scroller to the container, so that other components
 * can ask for them.
 */
#include "screens/map/saga/SagaMapInstaller.h"
#include "engine/scene/ComponentType.h"
#include "screens/map/saga/SagaMap.h"
#include "screens/map/saga/SagaMapCameraScroller.h"

namespace zarn {

static const engine::ComponentType<SagaMapInstaller> TYPE;

void SagaMapInstaller::Compose(engine::Container& services)
{
    OfferFromScene<SagaMap>(services);
    OfferFromScene<SagaMapCameraScroller>(services);
}

}
