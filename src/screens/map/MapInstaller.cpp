/*
 * Offers the map's scene component and its menu bar to the container, which must already be able
 * to give out the PopupManager.
 */
#include "screens/map/MapInstaller.h"
#include "engine/scene/ComponentType.h"
#include "screens/map/MapScene.h"
#include "ui/bars/MapMenuBar.h"
#include "ui/popups/PopupManager.h"

namespace zarn {

static const engine::ComponentType<MapInstaller> TYPE;

void MapInstaller::Compose(engine::Container& services)
{
    OfferFromScene<MapScene>(services);
    // It stands among the popups.
    services.Offer(services.Get<PopupManager>().GetMapMenuBar());
}

}
