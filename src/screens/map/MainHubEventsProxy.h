#pragma once
#include "engine/core/Name.h"
#include "engine/core/OrderedMap.h"
#include "engine/scene/Component.h"
#include "meta/events/CalendarEvents.h"
#include <map>

namespace engine {
class Templates;
}

namespace zarn {

class CalendarEventManager;
class EventEntryButton;
class ICalendarEventState;
class ILocalization;
class IServiceScreens;
class NetworkManager;
class PopupManager;

// The column of buttons on the map that lead into the running events, without gaps. While there are none, it promises some.
class MainHubEventsProxy : public engine::Component {
public:
    // Looks anew which events run.
    void Refresh();
    // The one that is there, or a new one.
    EventEntryButton& AttachEntryButton(const std::shared_ptr<ICalendarEventState>& eventState);
    void DestroyEntryButton(CalendarEventType eventType);

    void OnEnterWinStreak();
    void OnEnterSpaceRace();
    void OnEnterStarTournamentEvent();

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;

    // Its event has to have a state of its own kind.
    void RefreshButton(CalendarEventType eventType, const std::shared_ptr<ICalendarEventState>& eventState, void (MainHubEventsProxy::*onEnter)());
    // Throws when all are taken.
    engine::SceneObject& GetFreePoint() const;
    void Rearrange();
    void UpdatePlaceholder();
    void RemovePlaceholder();
    void OpenConnectionErrorPopup();

    // From top to bottom; each has room for one button.
    std::vector<engine::Ref<engine::SceneObject>> m_proxyPoints;
    std::map<CalendarEventType, engine::TemplateName> m_buttonTemplates;
    engine::TemplateName m_comingSoonTemplate;
    BOOST_DESCRIBE_CLASS(MainHubEventsProxy, (Component), (), (), (m_proxyPoints, m_buttonTemplates, m_comingSoonTemplate))

    CalendarEventManager* m_calendarEvents = nullptr;
    const ILocalization* m_localization = nullptr;
    NetworkManager* m_network = nullptr;
    PopupManager* m_popupManager = nullptr;
    IServiceScreens* m_screens = nullptr;
    engine::Templates* m_templates = nullptr;

    engine::OrderedMap<CalendarEventType, engine::Ref<EventEntryButton>> m_activeButtons;
    engine::Ref<engine::SceneObject> m_comingSoon;
};

}
