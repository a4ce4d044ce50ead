#include "meta/events/EventMessageHandlers.h"
#include "engine/scene/Container.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/events/EventScreens.h"
#include "meta/inventory/ZarnInventory.h"
#include "services/NetworkManager.h"

using namespace engine;

namespace zarn {

namespace {

// An event may have ended before the player came to the map.
template <class Event> bool IsRunning(const std::shared_ptr<Event>& event) { return event && !event->IsExpired(); }

}

Routine EOCMessageHandler::HandleMessage(std::shared_ptr<const Mailbox::Message> message)
{
    if (message->content == "start") {
        const auto& events = m_services.Get<CalendarEventManager>();
        return events.IsEndOfContentEventActive() && IsRunning(events.GetCurrentEndOfContentEvent()) ? CoWelcome() : Routine();
    }
    if (message->content == "claim_rewards") {
        const bool hasReward = m_services.Get<ZarnInventory>().HasUnclaimedBundlesOfType(ItemBundleSource::EventReward, "SpaceRace");
        return hasReward ? WaitPopup(EventClaimScreen()) : Routine();
    }
    LogNotHandled(*message);
    return {};
}

Routine EOCMessageHandler::CoWelcome()
{
    Routine welcome = WaitPopup(EventWelcomeScreen{.eventType = CalendarEventType::EndOfContent, .onAccepted = {*this, [this] { OnAccepted(); }}});
    co_await welcome;
    co_await NextFrame();
}

void EOCMessageHandler::OnAccepted()
{
    if (const auto& event = m_services.Get<CalendarEventManager>().GetCurrentEndOfContentEvent())
        event->SetOpenEOCHubScheduled(true);
}

Routine WinStreakMessageHandler::HandleMessage(std::shared_ptr<const Mailbox::Message> message)
{
    if (message->content == "open") {
        const auto& streak = m_services.Get<CalendarEventManager>().GetCurrentWinStreakEvent();
        return IsRunning(streak) ? WaitPopup(WinStreakWelcomeScreen{streak}) : Routine();
    }
    if (message->content == "end")
        return WaitPopup(WinStreakEndScreen());
    return {};
}

Routine StarTournamentMessageHandler::HandleMessage(std::shared_ptr<const Mailbox::Message> message)
{
    if (message->content == "start")
        return IsRunning(m_services.Get<CalendarEventManager>().GetCurrentStarTournamentEvent()) ? CoWelcome() : Routine();
    if (message->content == "claim_rewards") {
        const bool hasReward = m_services.Get<ZarnInventory>().HasUnclaimedBundlesOfType(ItemBundleSource::EventReward, "StarTournament");
        return hasReward ? WaitPopup(EventClaimScreen()) : Routine();
    }
    LogNotHandled(*message);
    return {};
}

Routine StarTournamentMessageHandler::CoWelcome()
{
    m_starTournamentAccepted = false;
    Routine welcome = WaitPopup(
        EventWelcomeScreen{.eventType = CalendarEventType::StarTournament, .onAccepted = {*this, [this] { m_starTournamentAccepted = true; }}});
    co_await welcome;
    if (!m_starTournamentAccepted || m_services.Get<NetworkManager>().GetConnection().GetProfile().HasNickname())
        co_return;
    Routine name = WaitPopup(ChooseNameScreen());
    co_await name;
    co_await NextFrame();
}

}
