#pragma once
#include "engine/scene/Component.h"
#include "ui/MenuScreens.h"
#include <any>
#include <typeindex>

namespace zarn {

class CalendarEventManager;
class CharacterDatabase;
class GachaManager;
class IAudioWrapper;
class NotificationBadgeSpawner;
class QuestManager;
class ServiceScreens;

// The tabs along the lower edge of the map. Each is a screen of its own, and exactly one of them is open: the bar closes it before it opens
// the next. The map's tab shows the saga, or the trophy trail at its end, whichever the player saw there last.
class MapMenuBar : public engine::Component {
public:
    enum class TabType { Shop, Collection, Map, Quests, PinataOffers };

    // The player's taps. Nothing happens while one tab gives way to another, or while the buttons are inactive.
    void OpenShopMenu();
    void OpenCharactersMenu();
    void OpenQuests();
    void OpenPinataOffers();
    void OpenMapMenu(MapDirection direction);
    void OpenEndOfContentHub();
    // The one of these two that is due.
    void OpenCurrentHub(MapDirection direction);
    // The quests, if any wait, or else the map.
    void OpenDefault(MapDirection direction);
    void ClosePopupAndOpenMapMenu();

    void SetButtonsInactive(bool inactive) { m_buttonsInactive = inactive; }
    TabType GetCurrentTab() const { return m_currentTab; }
    // Looks anew what is locked, and where something waits.
    void UpdateView();

private:
    struct Tab {
        TabType type = TabType::Map;
        engine::Ref<engine::SceneObject> active;
        engine::Ref<engine::SceneObject> inactive;
        BOOST_DESCRIBE_CLASS(Tab, (), (type, active, inactive), (), ())
    };

    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnEnabled() override { UpdateView(); }
    void OnDisabled() override;

    bool CanOpenTab() const { return !m_locked && !m_buttonsInactive; }
    void OpenTab(TabType tab, const std::any& screen);
    void OpenPopup(const std::any& screen);
    void SwitchSelectionIndicator(TabType tab);
    void UpdateQuestsBadge();
    void UpdatePinataBadge();
    static void ShowBadge(NotificationBadgeSpawner& spawner, bool isNeeded);

    std::vector<Tab> m_tabs;
    engine::Ref<NotificationBadgeSpawner> m_collectionBadge;
    engine::Ref<NotificationBadgeSpawner> m_questsBadge;
    engine::Ref<NotificationBadgeSpawner> m_pinataBadge;
    BOOST_DESCRIBE_CLASS(MapMenuBar, (Component), (), (),
        (m_tabs, m_collectionBadge, m_questsBadge, m_pinataBadge, OpenShopMenu, OpenCharactersMenu, OpenQuests, OpenPinataOffers,
            ClosePopupAndOpenMapMenu))

    const CalendarEventManager* m_calendarEvents = nullptr;
    const CharacterDatabase* m_characters = nullptr;
    const GachaManager* m_gachaManager = nullptr;
    IAudioWrapper* m_audio = nullptr;
    const QuestManager* m_questManager = nullptr;
    ServiceScreens* m_screens = nullptr;

    // Not there, or closed, while no tab is open.
    engine::Ref<Popup> m_currentPopup;
    std::type_index m_currentScreen = typeid(void);
    TabType m_currentTab = TabType::Map;
    // What the map's tab showed last; nothing at first.
    std::type_index m_lastOpenedHub = typeid(void);
    // One tab gives way to another.
    bool m_locked = false;
    bool m_buttonsInactive = false;
};
BOOST_DESCRIBE_ENUM(MapMenuBar::TabType, Shop, Collection, Map, Quests, PinataOffers)

}
