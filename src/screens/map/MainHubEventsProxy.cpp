/*
 * Keeps one button for each type of event that runs, and hangs it under one of a fixed row of
 * points. Refresh asks the event manager about the three types and adds or removes their buttons;
 * signals of expired events remove them in between. Whether a point is taken is read from its
 * children and stored nowhere else, so whatever leaves a point must change its parent before the
 * next search. After a removal the other buttons close the gap, and the placeholder returns if
 * none is left.
 */
#include "screens/map/MainHubEventsProxy.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/scene/Templates.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/events/EndOfContentEventState.h"
#include "meta/events/EventScreens.h"
#include "meta/events/StarTournamentEventState.h"
#include "meta/events/WinStreakEventState.h"
#include "screens/map/EventEntryButton.h"
#include "services/ILocalization.h"
#include "services/IServiceScreens.h"
#include "services/NetworkManager.h"
#include "services/ServiceSignals.h"
#include "ui/bars/MapMenuBar.h"
#include "ui/popups/PopupManager.h"
#include <algorithm>
#include <stdexcept>

using namespace engine;

namespace zarn {

static const ComponentType<MainHubEventsProxy> TYPE;

namespace {

bool IsFree(const Ref<SceneObject>& point) { return point->GetChildren().empty(); }

}

void MainHubEventsProxy::Inject(Container& container)
{
    container.Get(m_calendarEvents, m_localization, m_network, m_popupManager, m_screens, m_templates);
}

void MainHubEventsProxy::OnCreated()
{
    // Both signals may come for the same event: DestroyEntryButton does nothing when the button is
    // already gone.
    const auto onExpired = [this](const ICalendarEventState& eventState) { DestroyEntryButton(eventState.GetEventType()); };
    Listen<GameSignals::EventTimeExpiredLocal>(onExpired);
    Listen<GameSignals::EventTimeExpiredServer>(onExpired);
}

void MainHubEventsProxy::Refresh()
{
    using enum CalendarEventType;
    // The current event is asked for only while it is active. The null pointer otherwise tells
    // RefreshButton to remove the button.
    const bool hasWinStreak = m_calendarEvents->IsWinStreakEventActive();
    RefreshButton(WinStreak, hasWinStreak ? m_calendarEvents->GetCurrentWinStreakEvent() : nullptr, &MainHubEventsProxy::OnEnterWinStreak);

    const bool hasSpaceRace = m_calendarEvents->CanPlayEndOfContentEvent();
    RefreshButton(EndOfContent, hasSpaceRace ? m_calendarEvents->GetCurrentEndOfContentEvent() : nullptr, &MainHubEventsProxy::OnEnterSpaceRace);

    const bool hasTournament = m_calendarEvents->IsStarTournamentEventActive();
    RefreshButton(
        StarTournament, hasTournament ? m_calendarEvents->GetCurrentStarTournamentEvent() : nullptr, &MainHubEventsProxy::OnEnterStarTournamentEvent);
    // Needed here as well: where there was no button before and is none now, nothing above has
    // looked after the placeholder.
    UpdatePlaceholder();
}

void MainHubEventsProxy::RefreshButton(
    CalendarEventType eventType, const std::shared_ptr<ICalendarEventState>& eventState, void (MainHubEventsProxy::*onEnter)())
{
    // A button that was already there gets its listener set again, which replaces nothing but the
    // way in.
    if (eventState)
        AttachEntryButton(eventState).SetOnEnterEventListener({*this, [this, onEnter] { (this->*onEnter)(); }});
    else
        DestroyEntryButton(eventType);
}

EventEntryButton& MainHubEventsProxy::AttachEntryButton(const std::shared_ptr<ICalendarEventState>& eventState)
{
    // A button that is present is returned as it is, without another Setup.
    const auto present = m_activeButtons.find(eventState->GetEventType());
    if (present != m_activeButtons.end())
        return *present->second;
    // The placeholder stands on a point of its own, so it has to go before a free one is sought.
    RemovePlaceholder();
    // Throws for a type that has no template.
    const TemplateName& button = m_buttonTemplates.at(eventState->GetEventType());
    EventEntryButton& made = m_templates->Create<EventEntryButton>(button, GetFreePoint());
    made.Setup(eventState);
    m_activeButtons.try_emplace(eventState->GetEventType(), &made);
    return made;
}

SceneObject& MainHubEventsProxy::GetFreePoint() const
{
    // The first free point from the top, so a new button joins the end of a column without gaps.
    const auto point = std::ranges::find_if(m_proxyPoints, IsFree);
    if (point == m_proxyPoints.end())
        throw std::logic_error("There is no room for another event on the map");
    return **point;
}

void MainHubEventsProxy::DestroyEntryButton(CalendarEventType eventType)
{
    const auto button = m_activeButtons.find(eventType);
    if (button == m_activeButtons.end())
        return;
    // Its point is free at once.
    SceneObject& object = button->second->GetObject();
    object.SetActive(false);
    object.SetParent(GetObject());
    object.Destroy();
    m_activeButtons.erase(button);
    // The button has to be out of the map by now. It no longer stands on a point, so Rearrange
    // would take it for one that can move up and put it back.
    Rearrange();
    UpdatePlaceholder();
}

// Moves a button only upwards. If the middle one of three goes, point 1 is free: the button on
// point 0 stays, and the one on point 2 moves to it. When no point is free, the search ends behind
// the last one and nothing moves.
void MainHubEventsProxy::Rearrange()
{
    for (const auto& [eventType, button] : m_activeButtons) {
        const auto free = std::ranges::find_if(m_proxyPoints, IsFree);
        const auto own = std::ranges::find(m_proxyPoints, button->GetObject().GetParent(), [](const auto& point) { return point.Get(); });
        if (free < own)
            button->GetObject().SetParent(**free);
    }
}

// Offline the column may stay empty. The check of m_comingSoon keeps repeated calls from making a
// second placeholder.
void MainHubEventsProxy::UpdatePlaceholder()
{
    // Events come from the server.
    if (!m_network->IsOnline())
        RemovePlaceholder();
    else if (m_activeButtons.empty() && !m_comingSoon)
        m_comingSoon = &m_templates->Create(m_comingSoonTemplate, GetFreePoint());
}

void MainHubEventsProxy::RemovePlaceholder()
{
    if (!m_comingSoon)
        return;
    // Its point is free at once.
    m_comingSoon->SetParent(GetObject());
    // The reference is emptied in the same step, so that UpdatePlaceholder can make a new one
    // later.
    std::exchange(m_comingSoon, {})->Destroy();
}

void MainHubEventsProxy::OnEnterWinStreak()
{
    m_screens->Show(WinStreakWelcomeScreen{.winStreakEventState = m_calendarEvents->GetCurrentWinStreakEvent()});
}

void MainHubEventsProxy::OnEnterSpaceRace() { m_popupManager->GetMapMenuBar().OpenEndOfContentHub(); }

// A tournament that has started leads to its leaderboard, which needs a connection; one that has
// not leads to its welcome screen, also offline.
void MainHubEventsProxy::OnEnterStarTournamentEvent()
{
    const std::shared_ptr<StarTournamentEventState>& tournament = m_calendarEvents->GetCurrentStarTournamentEvent();
    if (tournament->IsStarted() && !m_network->IsOnline())
        return OpenConnectionErrorPopup();
    if (tournament->IsStarted())
        return m_screens->Show(EventLeaderboardScreen{.eventState = tournament});
    // Runs when the player accepts, so it is the nickname at that moment that counts.
    const auto askForName = [this] {
        if (!m_network->GetConnection().GetProfile().HasNickname())
            m_screens->Show(ChooseNameScreen());
    };
    m_screens->Show(EventWelcomeScreen{.eventType = CalendarEventType::StarTournament, .onAccepted = {*this, askForName}});
}

void MainHubEventsProxy::OpenConnectionErrorPopup()
{
    m_screens->Show(MessageScreen{
        .title = m_localization->GetString("popup.connectionerror.title"),
        .message = m_localization->GetString("popup.connectionerror.message"),
    });
}

}
