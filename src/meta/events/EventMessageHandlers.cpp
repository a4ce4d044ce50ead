/*
 * Answers mailbox messages about events with popups. Each handler picks a routine by the message's
 * content, and returns an empty one when there is nothing to show. Welcomes and claims first check
 * the current state of the event or the inventory, because a message can outlive what it tells of.
 */
#include "meta/events/EventMessageHandlers.h"
#include "engine/scene/Container.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/events/EventScreens.h"
#include "meta/inventory/ZarnInventory.h"
#include "services/NetworkManager.h"

using namespace engine;

namespace zarn {

Routine EOCMessageHandler::HandleMessage(std::shared_ptr<const Mailbox::Message> message)
{
    if (message->content == "start") {
        // This and the others may have ended before the player came to the map.
        const auto& events = m_services.Get<CalendarEventManager>();
        // The event may still be the current one although its timer has run out, so both are
        // checked.
        return events.IsEndOfContentEventActive() && !events.GetCurrentEndOfContentEvent()->IsExpired() ? CoWelcome() : Routine();
    }
    if (message->content == "claim_rewards") {
        // Without an unclaimed bundle from this event there is nothing to hand over, and the claim
        // screen is left out.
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
    // The event is looked up again, since it may have gone while the popup was open. The flag set
    // here is kept in the event's state, where other code can pick it up.
    if (const auto& event = m_services.Get<CalendarEventManager>().GetCurrentEndOfContentEvent())
        event->SetOpenEOCHubScheduled(true);
}

Routine WinStreakMessageHandler::HandleMessage(std::shared_ptr<const Mailbox::Message> message)
{
    if (message->content == "open") {
        const auto& events = m_services.Get<CalendarEventManager>();
        return events.IsWinStreakEventActive() ? WaitPopup(WinStreakWelcomeScreen{events.GetCurrentWinStreakEvent()}) : Routine();
    }
    if (message->content == "end")
        return WaitPopup(WinStreakEndScreen());
    return {};
}

Routine StarTournamentMessageHandler::HandleMessage(std::shared_ptr<const Mailbox::Message> message)
{
    if (message->content == "start")
        return m_services.Get<CalendarEventManager>().IsStarTournamentEventActive() ? CoWelcome() : Routine();
    if (message->content == "claim_rewards") {
        const bool hasReward = m_services.Get<ZarnInventory>().HasUnclaimedBundlesOfType(ItemBundleSource::EventReward, "StarTournament");
        return hasReward ? WaitPopup(EventClaimScreen()) : Routine();
    }
    LogNotHandled(*message);
    return {};
}

Routine StarTournamentMessageHandler::CoWelcome()
{
    // The handler outlives a single welcome, so an acceptance from an earlier one must not count
    // for this popup.
    m_starTournamentAccepted = false;
    Routine welcome = WaitPopup(
        EventWelcomeScreen{.eventType = CalendarEventType::StarTournament, .onAccepted = {*this, [this] { m_starTournamentAccepted = true; }}});
    co_await welcome;
    // The flag is read once the popup is done. Players who declined, or who already have a
    // nickname, are not asked for a name.
    if (!m_starTournamentAccepted || m_services.Get<NetworkManager>().GetConnection().GetProfile().HasNickname())
        co_return;
    Routine name = WaitPopup(ChooseNameScreen());
    co_await name;
    co_await NextFrame();
}

}
