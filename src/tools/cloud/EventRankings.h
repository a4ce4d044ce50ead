#pragma once
#include "services/gameserver/ServerReplies.h"

namespace zarn {

// Ranks the player of a game server among some others, the same ones in every event, and rewards them when it is over.
class EventRankings {
public:
    explicit EventRankings(std::vector<PlayerInLeaderboard> rivals)
        : m_rivals(std::move(rivals))
    {
    }

    EventRankingInfo Rank(const std::string& eventId, const PlayerStateResponse& player) const;
    // Brings the player's ranks up to date, and turns those of events that are over into bundles.
    void Settle(const std::vector<RawCalendarEvent>& calendar, PlayerStateResponse& player) const;

private:
    std::vector<PlayerInLeaderboard> m_rivals;
};

}
