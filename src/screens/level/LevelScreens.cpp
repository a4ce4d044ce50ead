#include "screens/level/LevelScreens.h"
#include "screens/level/PopupOutOfLives.h"
#include "ui/MenuScreens.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/ServiceScreens.h"

namespace zarn {

void RegisterLevelScreens(ServiceScreens& screens)
{
    screens.Register<OutOfLivesScreen>([](PopupManager& popups, const OutOfLivesScreen&) -> Popup& {
        auto& popup = popups.GetPopup<PopupOutOfLives>();
        popup.Open(PopupOutOfLives::Properties());
        return popup;
    });
}

}
