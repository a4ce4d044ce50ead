#pragma once
#include "meta/events/CalendarEventState.h"

namespace zarn {

class GameProgress;

// Ranks the players by the stars that they gain in levels of the saga. The score outlives a restart, also without a connection.
class StarTournamentEventState : public CalendarEventStateBase<StarTournamentEvent> {
public:
    StarTournamentEventState(engine::Runtime& runtime, std::shared_ptr<const StarTournamentEvent> eventData, GameProgress& gameProgress);

    int GetStarsCollected() const { return GetScore(); }
    bool IsStarted() const { return GetScore() > 0; }
    void SyncEventProgress(const CalendarEventInfo& eventInfo) override;
    void SaveProgress() const;

private:
    GameProgress& m_gameProgress;
};

}
