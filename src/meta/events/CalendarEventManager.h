#pragma once
#include "engine/core/Callback.h"
#include "engine/scene/Service.h"
#include "meta/events/EndOfContentEventState.h"
#include "meta/events/StarTournamentEventState.h"
#include "meta/events/WinStreakEventState.h"
#include "services/gameserver/ServerReplies.h"

namespace engine {
class Container;
}

namespace zarn {

class FeatureUnlockConfig;
class LevelLoader;
class NetworkManager;
class TargetedOfferManager;
class ZarnInventory;

// Follows the calendar of live events: it knows which of them the player takes part in, and how far the player has come. Win streaks and
// star tournaments also run without a connection, as far as the device remembers them.
class CalendarEventManager : public engine::Service {
public:
    using EventState = std::shared_ptr<CalendarEventState>;

    using Service::Service;
    void Inject(engine::Container& services);
    void Initialize();
    void Tick();

    void RequestLiveCalendar();
    // Looks again which events the player takes part in.
    void RefreshEventStatuses();

    // Running events, in the order in which they began for the player.
    const std::vector<EventState>& GetActiveEvents() const { return m_activeEventStates; }
    // The newest of each kind; it may be over. None before the first.
    const std::shared_ptr<EndOfContentEventState>& GetCurrentEndOfContentEvent() const { return m_currentEndOfContentEvent; }
    const std::shared_ptr<WinStreakEventState>& GetCurrentWinStreakEvent() const { return m_currentWinStreakEvent; }
    const std::shared_ptr<StarTournamentEventState>& GetCurrentStarTournamentEvent() const { return m_currentStarTournamentEvent; }

    // The saga is finished, and there is an event for those who have come that far.
    bool AllSagaLevelsCompleted() const;
    bool WinStreakUnlockedForPlayer() const;
    bool StarTournamentFeatureUnlocked() const;
    bool IsEndOfContentEventActive() const;
    bool CanPlayEndOfContentEvent() const;
    bool IsWinStreakEventActive() const;
    bool IsStarTournamentEventActive() const;

    // What the server last said about the player's part in an event; none when it knows nothing.
    const CalendarEventInfo* TryFindEventInfo(std::string_view eventId) const;
    bool HasEventProgress(std::string_view eventId) const { return TryFindEventInfo(eventId) != nullptr; }

    // Nothing comes back without a connection.
    void DownloadLeaderboard(const std::string& eventId, engine::Callback<const EventRankingInfo&> onDone = {});
    // Whoever listens to NewLeaderboard hears of it.
    void UpdateLeaderboard(const std::string& eventId);
    engine::Signal<const EventRankingInfo&> NewLeaderboard;

private:
    void OnActiveEvents(CalendarEvents events);
    void OnUpcomingWinStreakEvents(const CalendarEvents& events);
    void OnNewPlayerStateReceived(const PlayerStateResponse& playerState);
    void OnUserChanged();

    template <class TEvent> std::shared_ptr<const TEvent> FindActiveEvent() const;
    void UpdateActiveEvents();
    void UpdateStarTournament(const std::shared_ptr<const StarTournamentEvent>& event);
    void ActivateEndOfContentEvent(std::shared_ptr<const EndOfContentEvent> event);
    void ActivateWinStreak(std::shared_ptr<const WinStreakEvent> event);
    void ActivateStarTournamentEvent(std::shared_ptr<const StarTournamentEvent> event);
    void RefreshWinStreakIfNeeded();
    void RefreshStarTournamentIfNeeded();
    void DeactivateLocallyExpiredEvents();

    // Takes over what the server knows, and counts on top what it has not confirmed yet. False when there is neither.
    bool SyncEventProgress(CalendarEventState& state);
    // The server does not know the player's part in it any more.
    void EndByServer(CalendarEventState& state);
    void PostRewardMessages();
    void Post(const char* id, const char* content);
    // Welcomes the player to an event. One such welcome at a time is enough; the others wait.
    void Invite(EventState event, const char* messageId);
    void SendInvitations();

    GameProgress* m_gameProgress = nullptr;
    LevelLoader* m_levelLoader = nullptr;
    NetworkManager* m_networkManager = nullptr;
    FeatureUnlockConfig* m_featureUnlocks = nullptr;
    Mailbox* m_mailbox = nullptr;
    ZarnInventory* m_inventory = nullptr;
    TargetedOfferManager* m_targetedOffers = nullptr;

    // The last calendar that had any events, in its order.
    CalendarEvents m_activeEvents;
    std::vector<CalendarEventInfo> m_eventProgress;
    std::vector<EventState> m_activeEventStates;
    // With the kinds of their messages.
    std::vector<std::pair<EventState, const char*>> m_invitations;
    std::shared_ptr<EndOfContentEventState> m_currentEndOfContentEvent;
    std::shared_ptr<WinStreakEventState> m_currentWinStreakEvent;
    std::shared_ptr<StarTournamentEventState> m_currentStarTournamentEvent;
};

}
