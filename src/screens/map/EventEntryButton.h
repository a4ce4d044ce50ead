#pragma once
#include "engine/core/Callback.h"
#include "engine/scene/Component.h"
#include "meta/events/ICalendarEventState.h"

namespace engine {
class Text;
}

namespace zarn {

class GameConfig;
class ILocalization;

// Leads from the map into a running event, and tells how long it runs and how the player stands in it.
class EventEntryButton : public engine::Component {
public:
    void Setup(std::shared_ptr<ICalendarEventState> eventState) { m_eventState = std::move(eventState); }
    void SetOnEnterEventListener(engine::Callback<> onEnterEvent) { m_onEnterEvent = std::move(onEnterEvent); }
    const std::shared_ptr<ICalendarEventState>& GetEventState() const { return m_eventState; }

protected:
    void Inject(engine::Container& container) override;
    void OnUpdate() override;
    virtual void RefreshRank();

    engine::Ref<engine::Text> m_rankText;
    const GameConfig* m_gameConfig = nullptr;

private:
    void EnterEvent() { m_onEnterEvent(); }

    engine::Ref<engine::Text> m_timerText;
    // The key of what stands there for a player without a rank; it may be empty.
    std::string m_launchText;
    BOOST_DESCRIBE_CLASS(EventEntryButton, (Component), (), (m_rankText), (m_timerText, m_launchText, EnterEvent))

    const ILocalization* m_localization = nullptr;
    std::shared_ptr<ICalendarEventState> m_eventState;
    engine::Callback<> m_onEnterEvent;
};

// A win streak has no ranking: here stands how many bubbles the next level begins with.
class MainHubWinStreakInfo : public EventEntryButton {
    void RefreshRank() override;
    BOOST_DESCRIBE_CLASS(MainHubWinStreakInfo, (EventEntryButton), (), (), ())
};

}
