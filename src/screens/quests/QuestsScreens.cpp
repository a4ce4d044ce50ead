/*
 * Answers two screen requests with the popups that belong to them. The day's quests open at once,
 * while a completed quest gets its properties first and then waits in the popup manager's queue.
 * Both handlers return the popup they used.
 */
#include "screens/quests/QuestsScreens.h"
#include "meta/quests/QuestScreens.h"
#include "screens/quests/PopupDailyQuest.h"
#include "screens/quests/PopupQuestComplete.h"
#include "ui/MenuScreens.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/ServiceScreens.h"

namespace zarn {

void RegisterQuestsScreens(ServiceScreens& screens)
{
    screens.Register<DailyQuestScreen>([](PopupManager& popups, const DailyQuestScreen& wish) -> Popup& {
        auto& popup = popups.GetPopup<PopupDailyQuest>();
        popup.Open(wish.properties);
        return popup;
    });
    screens.Register<QuestCompleteScreen>([](PopupManager& popups, const QuestCompleteScreen& wish) -> Popup& {
        auto& popup = popups.GetPopup<PopupQuestComplete>();
        popup.SetProperties(wish);
        popups.EnqueuePopup(popup);
        return popup;
    });
}

}
