/*
 * Moves the player between the tabs below the map. The Open methods check whether a change is
 * allowed and pass a screen to OpenTab, which moves the indicator and then either opens the screen
 * at once or closes the old popup first and opens the new one from the close callback. m_locked
 * holds back further changes during that close, until a PopupOpened signal or OnDisabled releases
 * it. The badges are refreshed from the managers by signals and by UpdateView.
 */
#include "ui/bars/MapMenuBar.h"
#include "audio/IAudioWrapper.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/events/EndOfContentEventState.h"
#include "meta/gacha/GachaManager.h"
#include "meta/quests/QuestManager.h"
#include "services/ServiceSignals.h"
#include "ui/MenuScreens.h"
#include "ui/PopupSignals.h"
#include "ui/bars/FeatureLocked.h"
#include "ui/popups/ServiceScreens.h"
#include "ui/widgets/NotificationBadge.h"

using namespace engine;

namespace zarn {

static const ComponentType<MapMenuBar> TYPE;

void MapMenuBar::Inject(Container& container) { container.Get(m_calendarEvents, m_characters, m_gachaManager, m_audio, m_questManager, m_screens); }

void MapMenuBar::OnCreated()
{
    // Ends the lock that OpenTab sets. The signal is not checked for the bar's own popup, so
    // another popup that opens ends it too.
    Listen<GameSignals::PopupOpened>([this] { m_locked = false; });
    Listen<GameSignals::DailyQuestsStarted>([this] { UpdateQuestsBadge(); });
    Listen<GameSignals::FreeGachaStateUpdated>([this] { UpdatePinataBadge(); });
}

void MapMenuBar::OnDisabled()
{
    // A bar disabled in the middle of a change would otherwise come back locked, and ignore taps
    // until some popup opens.
    m_locked = false;
    if (m_currentPopup)
        m_currentPopup->Close();
}

void MapMenuBar::OpenShopMenu()
{
    if (!CanOpenTab())
        return;
    // The shop clears this badge as the collection does. It stays away until UpdateView next finds
    // an upgradeable character.
    m_collectionBadge->HideBadge();
    m_audio->PostEvent("sfx/ui/ui_select");
    OpenTab(TabType::Shop, ShopScreen{.properties = TabScreen().properties, .originScreen = "main_hub"});
}

void MapMenuBar::OpenCharactersMenu()
{
    if (!CanOpenTab())
        return;
    m_collectionBadge->HideBadge();
    m_audio->PostEvent("sfx/ui/ui_select");
    OpenTab(TabType::Collection, CharacterCollectionScreen());
}

void MapMenuBar::OpenQuests()
{
    if (!CanOpenTab())
        return;
    m_audio->PostEvent("sfx/ui/ui_select");
    OpenTab(TabType::Quests, DailyQuestScreen());
}

void MapMenuBar::OpenPinataOffers()
{
    if (!CanOpenTab())
        return;
    m_audio->PostEvent("sfx/ui/ui_select");
    OpenTab(TabType::PinataOffers, PinataOffersTabScreen());
}

void MapMenuBar::OpenMapMenu(MapDirection direction)
{
    // Asks for the lock alone, so the way back to the map stays open to callers while
    // SetButtonsInactive holds back the other tabs.
    if (m_locked)
        return;
    UpdatePinataBadge();
    OpenTab(TabType::Map, MainHubScreen{{}, direction});
}

void MapMenuBar::OpenEndOfContentHub()
{
    if (!m_locked)
        OpenTab(TabType::Map, EndOfContentHubScreen());
}

// Without a playable event this is the map. With one, the hub the player last saw wins; before
// either has been seen m_lastOpenedHub is typeid(void), and the event is taken only if it has
// started. So a player who went back to the map stays there even after the event starts.
void MapMenuBar::OpenCurrentHub(MapDirection direction)
{
    const bool canPlayEvent = m_calendarEvents->CanPlayEndOfContentEvent();
    const bool hasChosenEvent = m_lastOpenedHub == typeid(EndOfContentHubScreen);
    const bool hasChosenMap = m_lastOpenedHub == typeid(MainHubScreen);
    if (canPlayEvent && (hasChosenEvent || (!hasChosenMap && m_calendarEvents->GetCurrentEndOfContentEvent()->IsStarted())))
        OpenEndOfContentHub();
    else
        OpenMapMenu(direction);
}

void MapMenuBar::OpenDefault(MapDirection direction)
{
    // Pending quests count only once the feature is unlocked, while unrewarded ones lead to the
    // quests in either case.
    if ((m_questManager->FeatureUnlocked() && m_questManager->HasPendingQuests()) || m_questManager->HasUnrewardedQuests())
        OpenQuests();
    else
        OpenCurrentHub(direction);
    UpdateView();
}

void MapMenuBar::ClosePopupAndOpenMapMenu()
{
    if (!GetObject().IsActive())
        return;
    m_audio->PostEvent("sfx/ui/ui_back");
    OpenCurrentHub(MapDirection::BackFromOtherMenu);
}

// With no popup open, the screen opens at once. A different screen, or a popup already closing,
// goes through the close callback under the lock. If the same kind of screen is already open, only
// the map is sent to the manager again, so that a new direction reaches it; for the other tabs
// nothing more happens.
void MapMenuBar::OpenTab(TabType tab, const std::any& screen)
{
    // Rather the old tab than an empty window; and one that is just opening does not close.
    if (!m_screens->CanOpen(screen) || (m_currentPopup && m_currentPopup->IsOpening()))
        return;
    // From here on GetCurrentTab names the new tab, although the old popup may still be closing.
    SwitchSelectionIndicator(tab);
    if (tab == TabType::Map)
        m_lastOpenedHub = screen.type();
    // Has to be worked out before m_currentScreen is overwritten. Only the type counts: two
    // MainHubScreens with different directions are the same screen here.
    const bool isSameScreen = m_currentScreen == screen.type();
    m_currentScreen = screen.type();
    if (!m_currentPopup || m_currentPopup->IsClosed())
        return OpenPopup(screen);
    if (m_currentPopup->IsClosing() || !isSameScreen) {
        m_locked = true;
        // The callback keeps its own copy of the screen, because the callers pass temporaries that
        // are gone by the time the popup has closed.
        m_currentPopup->Close({*this, [this, screen, isSameScreen] {
                                   if (!isSameScreen)
                                       return OpenPopup(screen);
                                   // The map is kept, but the manager has it back only after this.
                                   After(0, [this, screen] { OpenPopup(screen); });
                               }});
    } else if (tab == TabType::Map) {
        OpenPopup(screen);
    }
}

void MapMenuBar::OpenPopup(const std::any& screen) { m_currentPopup = m_screens->Open(screen); }

void MapMenuBar::SwitchSelectionIndicator(TabType tab)
{
    m_currentTab = tab;
    for (const Tab& each : m_tabs) {
        each.active->SetActive(each.type == tab);
        each.inactive->SetActive(each.type != tab);
    }
}

void MapMenuBar::UpdateView()
{
    for (FeatureLocked* lock : GetObject().GetAllInChildren<FeatureLocked>())
        lock->Refresh();
    // It goes when the player has seen the characters, not when nobody can grow any more.
    if (m_characters->HasUpgradeableCharacters())
        ShowBadge(*m_collectionBadge, true);
    UpdateQuestsBadge();
    UpdatePinataBadge();
}

void MapMenuBar::UpdateQuestsBadge() { ShowBadge(*m_questsBadge, m_questManager->FeatureUnlocked() && m_questManager->HasUnrewardedQuests()); }

void MapMenuBar::UpdatePinataBadge()
{
    ShowBadge(*m_pinataBadge, m_gachaManager->GetFeatureUnlocked() && m_gachaManager->GetAffordableBasicGachaAvailable());
}

void MapMenuBar::ShowBadge(NotificationBadgeSpawner& spawner, bool isNeeded)
{
    if (isNeeded)
        spawner.GetBadge().SetText("!");
    else
        spawner.HideBadge();
}

}
