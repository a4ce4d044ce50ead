#include "screens/team/TeamScreens.h"
#include "screens/ServiceScreens.h"
#include "screens/map/MapScreens.h"
#include "screens/team/PopupCharacterCollection.h"
#include "ui/popups/PopupManager.h"

namespace zarn {

void RegisterTeamScreens(ServiceScreens& screens)
{
    screens.Register<CharacterCollectionScreen>([](PopupManager& popups, const CharacterCollectionScreen& wish) -> Popup& {
        auto& popup = popups.GetPopup<PopupCharacterCollection>();
        popup.Open(wish.properties);
        return popup;
    });
}

}
