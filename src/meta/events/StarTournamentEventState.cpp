/*
 * Syncs a star tournament with the server and saves its score and rank to the player's progress
 * once a star is collected.
 */
#include "meta/events/StarTournamentEventState.h"
#include "services/player/GameProgress.h"

namespace zarn {

StarTournamentEventState::StarTournamentEventState(
    engine::Runtime& runtime, std::shared_ptr<const StarTournamentEvent> eventData, GameProgress& gameProgress)
    : CalendarEventStateBase(runtime, std::move(eventData))
    , m_gameProgress(gameProgress)
{
}

void StarTournamentEventState::SyncEventProgress(const CalendarEventInfo& eventInfo)
{
    // Must come first, so that IsStarted and SaveProgress see the state after the sync.
    CalendarEventStateBase::SyncEventProgress(eventInfo);
    if (IsStarted())
        SaveProgress();
}

void StarTournamentEventState::SaveProgress() const { m_gameProgress.SaveStarTournamentProgress(GetEventData(), GetScore(), GetRank()); }

}
