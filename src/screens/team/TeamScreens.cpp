/*
 * Teaches the screen service to answer a wish for the character collection by opening its popup
 * with the identifier in the wish, and to return that popup.
 */
#include "screens/team/TeamScreens.h"
#include "screens/team/PopupCharacterCollection.h"
#include "ui/MenuScreens.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/ServiceScreens.h"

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
