/*
 * Ties OutOfLivesScreen to PopupOutOfLives, so that ServiceScreens knows which popup belongs to
 * it.
 */
#include "screens/level/LevelScreens.h"
#include "screens/level/PopupOutOfLives.h"
#include "ui/popups/ServiceScreens.h"

namespace zarn {

void RegisterLevelScreens(ServiceScreens& screens) { screens.Register<OutOfLivesScreen, PopupOutOfLives>(); }

}
