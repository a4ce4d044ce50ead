/*
 * Passes the services to OfferFromScene for the StartMenu, the one thing this installer adds.
 */
#include "screens/start/MainMenuInstaller.h"
#include "engine/scene/ComponentType.h"
#include "screens/start/StartMenu.h"

namespace zarn {

static const engine::ComponentType<MainMenuInstaller> TYPE;

void MainMenuInstaller::Compose(engine::Container& services) { OfferFromScene<StartMenu>(services); }

}
