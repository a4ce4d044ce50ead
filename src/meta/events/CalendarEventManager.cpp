/*
 * Turns the server's calendar, or events saved on the device, into state objects for the events
 * the player takes part in. A calendar reply replaces m_activeEvents, and UpdateActiveEvents then
 * creates or refreshes states from it; logins, completed levels and new player states trigger the
 * same machinery. Tick drops what has ended. A state is shared between m_activeEventStates and the
 * m_current pointer of its kind, and that pointer keeps it after the timer has run out, so later
 * checks can still compare its identifier. Invitations queue up until the mailbox is free of event
 * messages.
 */
#include "meta/events/CalendarEventManager.h"
#include "engine/core/Runtime.h"
#include "engine/scene/Container.h"
#include "meta/features/FeatureUnlockConfig.h"
#include "meta/inventory/ProgressOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "meta/mailbox/Mailbox.h"
#include "meta/offers/TargetedOfferManager.h"
#include "puzzle/LevelSignals.h"
#include "services/NetworkManager.h"
#include "services/ServiceSignals.h"
#include "services/levels/LevelLoader.h"
#include "services/player/GameProgress.h"
#include <algorithm>
#include <array>

using namespace engine;

namespace zarn {

void CalendarEventManager::Inject(Container& services)
{
    services.Get(m_gameProgress, m_levelLoader, m_networkManager, m_featureUnlocks, m_mailbox, m_inventory, m_targetedOffers);
}

void CalendarEventManager::Initialize()
{
    // The handlers use the injected services, so Inject has to run before any of these signals
    // fires.
    Listen<GameSignals::UserChanged>([this] { OnUserChanged(); });
    Listen<GameSignals::OnGameServerLogin>([this] { RequestLiveCalendar(); });
    Listen<GameSignals::LevelCompleted>([this] { RefreshEventStatuses(); });
    Listen<GameSignals::NewPlayerStateReceived>([this](const PlayerStateResponse& playerState) { OnNewPlayerStateReceived(playerState); });
}

void CalendarEventManager::OnUserChanged()
{
    // Other holders of the shared pointers could keep a state alive after the lists are cleared,
    // so each listed one is told explicitly that it is finished.
    for (const EventState& state : m_activeEventStates)
        state->Dispose();
    m_activeEvents.clear();
    m_eventProgress.clear();
    m_activeEventStates.clear();
    m_invitations.clear();
    m_currentEndOfContentEvent.reset();
    m_currentWinStreakEvent.reset();
    m_currentStarTournamentEvent.reset();
}

void CalendarEventManager::Tick()
{
    GameServerConnection& connection = m_networkManager->GetConnection();
    const std::int64_t now = connection.GetCurrentTimeSec();
    // An event still counts during its last second: with endDateSec 1000 it goes when the time is
    // 1001. One event is removed per tick, and others that ended follow on the next ticks.
    const auto ended = std::ranges::find_if(m_activeEvents, [&](const auto& event) { return event->endDateSec < now; });
    if (ended != m_activeEvents.end()) {
        m_activeEvents.erase(ended);
        // What the player has reached in it still counts.
        connection.SendOperationQueueToServer();
    }
    // This check uses the timers of the states, which run on the device's clock, and is
    // independent of the calendar entry removed above.
    DeactivateLocallyExpiredEvents();
}

void CalendarEventManager::DeactivateLocallyExpiredEvents()
{
    const auto found = std::ranges::find_if(m_activeEventStates, [](const EventState& state) { return state->IsTimerExpired(); });
    if (found == m_activeEventStates.end())
        return;
    // The copy keeps the state alive for the listeners, because erasing invalidates the iterator.
    // Erasing before the dispatch means that listeners reading GetActiveEvents no longer find it.
    const EventState expired = *found;
    m_activeEventStates.erase(found);
    Dispatch<GameSignals::EventTimeExpiredLocal>(*expired);
    // The next streak may have begun already, and goes on.
    if (expired == m_currentWinStreakEvent) {
        m_currentWinStreakEvent->Expire();
        RequestLiveCalendar();
    }
}

void CalendarEventManager::RequestLiveCalendar()
{
    m_networkManager->GetConnection().RequestLiveCalendar({*this, [this](CalendarEvents events) { OnActiveEvents(std::move(events)); }},
        {*this, [this](const CalendarEvents& events) { OnUpcomingWinStreakEvents(events); }});
}

void CalendarEventManager::OnActiveEvents(CalendarEvents events)
{
    // Must be stored before the update, which searches m_activeEvents and not the reply.
    m_activeEvents = std::move(events);
    UpdateActiveEvents();
}

void CalendarEventManager::OnUpcomingWinStreakEvents(const CalendarEvents& events)
{
    // Only the upcoming streak that starts first is saved. RefreshWinStreakIfNeeded reads it back
    // later and can start it even without a connection.
    const auto next = std::ranges::min_element(events, {}, [](const auto& event) { return event->startDateSec; });
    m_gameProgress->SaveNextWinStreakEvent(dynamic_cast<const WinStreakEvent&>(**next));
}

void CalendarEventManager::RefreshEventStatuses()
{
    // The calendar goes first. The two calls after it work from saved events and step in only
    // where the calendar has left a gap.
    UpdateActiveEvents();
    RefreshWinStreakIfNeeded();
    RefreshStarTournamentIfNeeded();
}

template <class TEvent> std::shared_ptr<const TEvent> CalendarEventManager::FindActiveEvent() const
{
    // The first match in calendar order wins. The returned pointer shares ownership, so the event
    // outlives a replacement of m_activeEvents.
    for (const std::shared_ptr<const CalendarEventBase>& event : m_activeEvents)
        if (auto found = std::dynamic_pointer_cast<const TEvent>(event))
            return found;
    return nullptr;
}

void CalendarEventManager::UpdateActiveEvents()
{
    const auto endOfContent = FindActiveEvent<EndOfContentEvent>();
    // A running event is never replaced, and an expired one only by another identifier: if A has
    // expired, a calendar with A changes nothing, while one with B starts B. The current state is
    // dereferenced only after IsEndOfContentEventActive has shown that it exists.
    const bool hasNewOne = !IsEndOfContentEventActive()
        || (endOfContent && m_currentEndOfContentEvent->IsExpired() && m_currentEndOfContentEvent->GetEventId() != endOfContent->id);
    // Who has won a level of it keeps it, also when new levels of the saga have come since.
    if (endOfContent && hasNewOne && (AllSagaLevelsCompleted() || m_gameProgress->GetCurrentEndOfContentEventId() == endOfContent->id))
        ActivateEndOfContentEvent(endOfContent);

    if (const auto winStreak = FindActiveEvent<WinStreakEvent>(); winStreak && !IsWinStreakEventActive() && WinStreakUnlockedForPlayer())
        ActivateWinStreak(winStreak);
    // Called even while a tournament is running, unlike the two kinds above, because its data may
    // have changed under the same identifier.
    if (const auto tournament = FindActiveEvent<StarTournamentEvent>(); tournament && StarTournamentFeatureUnlocked())
        UpdateStarTournament(tournament);
    // Loops over a copy, so the iteration stays valid even if adding an offer leads to
    // m_activeEvents being changed.
    for (const std::shared_ptr<const CalendarEventBase>& event : CalendarEvents(m_activeEvents))
        if (const auto* offer = dynamic_cast<const TimedOfferEvent*>(event.get()))
            m_targetedOffers->AddOffer(offer->ToOfferInfo());
    // Messages may have been read since the last refresh, which makes room for a waiting
    // invitation.
    SendInvitations();
}

void CalendarEventManager::UpdateStarTournament(const std::shared_ptr<const StarTournamentEvent>& event)
{
    if (m_currentStarTournamentEvent && m_currentStarTournamentEvent->GetEventId() == event->id) {
        // Only the event data is exchanged. A new state would lose the score, rank and leaderboard
        // gathered so far.
        m_currentStarTournamentEvent->SetEventData(event);
        return;
    }
    ActivateStarTournamentEvent(event);
    if (!m_currentStarTournamentEvent->IsStarted())
        Invite(m_currentStarTournamentEvent, Mailbox::ID_STAR_TOURNAMENT);
}

void CalendarEventManager::ActivateEndOfContentEvent(std::shared_ptr<const EndOfContentEvent> event)
{
    m_currentEndOfContentEvent = std::make_shared<EndOfContentEventState>(GetRuntime(), std::move(event), *m_gameProgress);
    EndOfContentEventState& state = *m_currentEndOfContentEvent;
    state.SyncEventEndTime(m_networkManager->GetConnection());
    // IsEndOfContentEventActive looks at the size of this sequence, so until it is generated the
    // event does not count as active.
    state.GenerateLevelSequence(m_levelLoader->GetLevelPools());
    SyncEventProgress(state);
    m_activeEventStates.push_back(m_currentEndOfContentEvent);
    // No invitation for an event that has been started or that the stored progress already names
    // as the current one.
    if (!state.IsStarted() && m_gameProgress->GetCurrentEndOfContentEventId() != state.GetEventId())
        Invite(m_currentEndOfContentEvent, Mailbox::ID_END_OF_CONTENT);
}

void CalendarEventManager::ActivateWinStreak(std::shared_ptr<const WinStreakEvent> event)
{
    m_currentWinStreakEvent = std::make_shared<WinStreakEventState>(GetRuntime(), std::move(event), *m_gameProgress, *m_mailbox);
    // When offline, the end time stays as the constructor derived it from endDateSec, without
    // adjustment to the device's clock.
    if (m_networkManager->IsOnline())
        m_currentWinStreakEvent->SyncEventEndTime(m_networkManager->GetConnection());
    m_activeEventStates.push_back(m_currentWinStreakEvent);
    // Posted directly instead of through Invite. While this message lies in the mailbox, it also
    // holds back the queued invitations.
    if (m_currentWinStreakEvent->ShowStartNotification())
        Post(Mailbox::ID_WIN_STREAK, "open");
}

void CalendarEventManager::ActivateStarTournamentEvent(std::shared_ptr<const StarTournamentEvent> event)
{
    m_currentStarTournamentEvent = std::make_shared<StarTournamentEventState>(GetRuntime(), std::move(event), *m_gameProgress);
    if (m_networkManager->GetConnection().IsLoggedIn())
        m_currentStarTournamentEvent->SyncEventEndTime(m_networkManager->GetConnection());
    SyncEventProgress(*m_currentStarTournamentEvent);
    m_activeEventStates.push_back(m_currentStarTournamentEvent);
}

void CalendarEventManager::RefreshWinStreakIfNeeded()
{
    if (!WinStreakUnlockedForPlayer() || IsWinStreakEventActive())
        return;
    const auto next = std::make_shared<WinStreakEvent>(m_gameProgress->ReadNextWinStreakEvent());
    // By the server's clock, one may be over before the device's clock says so.
    const bool isOver = m_currentWinStreakEvent && m_currentWinStreakEvent->GetEventId() == next->id;
    if (isOver || !next->IsActiveNow(GetClock()))
        return;
    // Online, the server's calendar decides and its reply activates the streak. Offline, the saved
    // event is all there is.
    if (m_networkManager->IsOnline())
        RequestLiveCalendar();
    else
        ActivateWinStreak(next);
}

void CalendarEventManager::RefreshStarTournamentIfNeeded()
{
    // Online, tournaments come from the calendar alone; the saved copy serves only for playing
    // offline.
    if (!StarTournamentFeatureUnlocked() || m_networkManager->IsOnline())
        return;
    if (!m_currentStarTournamentEvent) {
        const auto saved = std::make_shared<StarTournamentEvent>(m_gameProgress->GetSavedStarTournamentEvent());
        if (!saved->IsActiveNow(GetClock()))
            return;
        ActivateStarTournamentEvent(saved);
    }
    StarTournamentEventState& state = *m_currentStarTournamentEvent;
    // What is stored may belong to an earlier tournament.
    if (HasEventProgress(state.GetEventId()) || m_gameProgress->GetSavedStarTournamentEvent().id != state.GetEventId())
        return;
    state.SetScore(m_gameProgress->GetLastStarTournamentScore());
    state.SetRank(m_gameProgress->GetLastStarTournamentRank());
    state.SaveProgress();
}

void CalendarEventManager::OnNewPlayerStateReceived(const PlayerStateResponse& playerState)
{
    // Has to come first, as SyncEventProgress looks here. A reply without event progress empties
    // the list, so events known before count as unknown from now on.
    m_eventProgress = playerState.eventProgress.value_or(EventProgress()).events;
    // SyncEventProgress is called for its effect as well as its result. An event ends here only if
    // it was started, the server does not know it and no step for it is waiting; one not yet
    // started may well be unknown. The stored progress is reset before listeners hear of the end.
    if (m_currentEndOfContentEvent && !SyncEventProgress(*m_currentEndOfContentEvent) && m_currentEndOfContentEvent->IsStarted()) {
        m_gameProgress->ResetEndOfContentEvent();
        EndByServer(*m_currentEndOfContentEvent);
    }
    if (m_currentStarTournamentEvent && !SyncEventProgress(*m_currentStarTournamentEvent) && m_currentStarTournamentEvent->IsStarted()) {
        m_gameProgress->ResetStarTournamentEvent();
        EndByServer(*m_currentStarTournamentEvent);
    }
    PostRewardMessages();
}

bool CalendarEventManager::SyncEventProgress(CalendarEventState& state)
{
    const CalendarEventInfo* known = TryFindEventInfo(state.GetEventId());
    // Works on a copy. Adding the steps to the stored entry would count them again on the next
    // call.
    CalendarEventInfo progress = known ? *known : CalendarEventInfo{.id = state.GetEventId()};
    bool hasUnconfirmed = false;
    for (const std::unique_ptr<OperationBase>& operation : m_inventory->GetOperations())
        if (const auto* step = dynamic_cast<const EventOperation*>(operation.get()); step && step->eventId == progress.id) {
            // If the server reports a score of 40 and two waiting steps add 5 and 3, the state
            // receives 48 and does not appear to fall back.
            step->AddTo(progress);
            hasUnconfirmed = true;
        }
    // Without an entry from the server the state keeps its own values. Waiting steps alone still
    // give true, which stops the caller from ending an event that the server has yet to hear
    // about.
    if (known)
        state.SyncEventProgress(progress);
    return known || hasUnconfirmed;
}

void CalendarEventManager::EndByServer(CalendarEventState& state)
{
    // Expired before the dispatch, so listeners see it as over. This path does not itself take the
    // state out of m_activeEventStates, unlike the local expiry, which has its own signal.
    state.Expire();
    Dispatch<GameSignals::EventTimeExpiredServer>(state);
}

void CalendarEventManager::PostRewardMessages()
{
    if (m_inventory->HasUnclaimedBundlesOfType(ItemBundleSource::EventReward, "SpaceRace"))
        Post(Mailbox::ID_END_OF_CONTENT, "claim_rewards");
    if (m_inventory->HasUnclaimedBundlesOfType(ItemBundleSource::EventReward, "StarTournament"))
        Post(Mailbox::ID_STAR_TOURNAMENT, "claim_rewards");
}

void CalendarEventManager::Post(const char* id, const char* content)
{
    m_mailbox->AddMessage<Mailbox::PersistentMessage>(id, content, 1, MessageImportance::Mandatory);
}

void CalendarEventManager::Invite(EventState event, const char* messageId)
{
    // One that was not read last time still waits. The player would see this one after it.
    if (std::ranges::any_of(m_mailbox->GetMessages(messageId), [](const auto& message) { return message->content == "start"; }))
        return;
    // Only the pointer to the message identifier is kept, so it must outlive the queue, as the
    // Mailbox constants do.
    m_invitations.emplace_back(std::move(event), messageId);
    SendInvitations();
}

void CalendarEventManager::SendInvitations()
{
    constexpr std::array<std::string_view, 3> EVENTS{Mailbox::ID_END_OF_CONTENT, Mailbox::ID_WIN_STREAK, Mailbox::ID_STAR_TOURNAMENT};
    // Expired events are dropped until one can be posted; that message then ends the loop. From
    // expired A and running B and C, A disappears, B is posted and C waits.
    while (!m_invitations.empty() && !m_mailbox->HasAnyMessage(EVENTS)) {
        // Copied out of the queue, because the next line destroys the entry.
        const auto [event, messageId] = m_invitations.front();
        m_invitations.erase(m_invitations.begin());
        if (!event->IsExpired())
            Post(messageId, "start");
    }
}

bool CalendarEventManager::AllSagaLevelsCompleted() const
{
    return m_featureUnlocks->GetCurrentSagaLevel() >= m_levelLoader->GetEndOfContentLevel() && FindActiveEvent<EndOfContentEvent>();
}

bool CalendarEventManager::WinStreakUnlockedForPlayer() const { return m_featureUnlocks->IsOpen(UnlockableFeature::Win_Streak); }
bool CalendarEventManager::StarTournamentFeatureUnlocked() const { return m_featureUnlocks->IsOpen(UnlockableFeature::Event_StarTournament); }

bool CalendarEventManager::IsEndOfContentEventActive() const
{
    // Being active means having levels, not having time left: this can be true for an expired
    // event. CanPlayEndOfContentEvent adds the checks for time and connection.
    return m_currentEndOfContentEvent && m_currentEndOfContentEvent->GetLevelSequenceSize() > 0;
}

bool CalendarEventManager::CanPlayEndOfContentEvent() const
{
    return IsEndOfContentEventActive() && !m_currentEndOfContentEvent->IsExpired() && m_networkManager->IsOnline();
}

bool CalendarEventManager::IsWinStreakEventActive() const { return m_currentWinStreakEvent && !m_currentWinStreakEvent->IsExpired(); }

bool CalendarEventManager::IsStarTournamentEventActive() const { return m_currentStarTournamentEvent && !m_currentStarTournamentEvent->IsExpired(); }

const CalendarEventInfo* CalendarEventManager::TryFindEventInfo(std::string_view eventId) const
{
    const auto found = std::ranges::find(m_eventProgress, eventId, &CalendarEventInfo::id);
    // The pointer leads into m_eventProgress and is valid only until the next player state or
    // change of user.
    return found == m_eventProgress.end() ? nullptr : &*found;
}

void CalendarEventManager::DownloadLeaderboard(const std::string& eventId, Callback<const EventRankingInfo&> onDone)
{
    // The identifier is captured by value and compared when the reply arrives, since the current
    // event may have changed by then. States are updated before onDone runs, so the caller finds
    // them consistent with the leaderboard.
    const auto take = [this, eventId, onDone](const EventRankingInfo& leaderboard) {
        if (IsEndOfContentEventActive() && m_currentEndOfContentEvent->GetEventId() == eventId)
            m_currentEndOfContentEvent->SyncLeaderboard(leaderboard);
        if (m_currentStarTournamentEvent && m_currentStarTournamentEvent->GetEventId() == eventId)
            m_currentStarTournamentEvent->SyncLeaderboard(leaderboard);
        onDone(leaderboard);
    };
    m_networkManager->GetConnection().Leaderboard(eventId, {*this, take});
}

void CalendarEventManager::UpdateLeaderboard(const std::string& eventId)
{
    DownloadLeaderboard(eventId, {*this, [this](const EventRankingInfo& leaderboard) { NewLeaderboard.Dispatch(leaderboard); }});
}

}
