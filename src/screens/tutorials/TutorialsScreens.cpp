/*
 * Ties the records that services show to what opens for them: two open a popup of their own, while
 * the third starts a routine on the map.
 */
#include "screens/tutorials/TutorialsScreens.h"
#include "meta/mailbox/MessageScreens.h"
#include "screens/tutorials/PopupBadgeUnlockTutorial.h"
#include "screens/tutorials/PopupChapterNaviTutorial.h"
#include "screens/tutorials/Tutorials.h"
#include "ui/bars/MapMenuBar.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/ServiceScreens.h"

namespace zarn {

void RegisterTutorialsScreens(ServiceScreens& screens)
{
    screens.Register<ChapterNaviTutorialScreen, PopupChapterNaviTutorial>();
    screens.Register<BadgeUnlockTutorialScreen, PopupBadgeUnlockTutorial>();
    screens.RegisterPlace<CharacterUpgradeTutorialScreen>([](PopupManager& popups, const CharacterUpgradeTutorialScreen& wish) {
        // The Tutorials component must sit on the menu bar's object. The routine is begun on that
        // component, not on a popup.
        auto& tutorials = *popups.GetMapMenuBar().GetObject().Get<Tutorials>();
        tutorials.BeginRoutine(tutorials.CoCharacterUpgradeTutorial(wish.message));
    });
}

}
