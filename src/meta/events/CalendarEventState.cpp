/*
 * Tracks the remaining time, rank, score and leaderboard of one event, and announces each change
 * of progress or leaderboard through a signal.
 */
#include "meta/events/CalendarEventState.h"
#include "engine/core/Runtime.h"
#include "engine/core/TextFormatter.h"
#include "services/ServiceSignals.h"
#include "services/gameserver/GameServerConnection.h"
#include <algorithm>

using namespace engine;
using namespace std::chrono;

namespace zarn {

// The end time reads the member because the parameter has been moved from, so m_eventData must be
// declared before m_eventEndTime.
CalendarEventState::CalendarEventState(Runtime& runtime, std::shared_ptr<const CalendarEventBase> eventData)
    : m_runtime(runtime)
    , m_eventData(std::move(eventData))
    , m_eventEndTime(seconds(m_eventData->endDateSec))
{
}

bool CalendarEventState::IsTimerExpired() const { return GetRemainingTime() < milliseconds(0); }

milliseconds CalendarEventState::GetRemainingTime() const { return m_eventEndTime - m_runtime.GetClock().GetUtc(); }

std::string CalendarEventState::GetFormattedRemainingTime() const
{
    if (IsExpired())
        return {};
    // Holds the part below a whole day: 26 hours and 5 minutes give "1d 2h", and 5 minutes 9
    // seconds give "5m 09s".
    const hh_mm_ss left(GetRemainingTime() % days(1));
    if (const auto wholeDays = duration_cast<days>(GetRemainingTime()); wholeDays.count() > 0)
        return FormatText("{0}d {1}h", wholeDays.count(), left.hours().count());
    if (left.hours().count() > 0)
        return FormatText("{0}h {1}m", left.hours().count(), left.minutes().count());
    return FormatText("{0}m {1:D2}s", left.minutes().count(), left.seconds().count());
}

void CalendarEventState::SyncEventEndTime(const GameServerConnection& connection)
{
    // Converted because the remaining time is measured on the device's clock.
    m_eventEndTime = connection.ToDeviceTime(m_eventData->endDateSec);
}

void CalendarEventState::SyncEventProgress(const CalendarEventInfo& eventInfo)
{
    m_rank = eventInfo.rank;
    m_score = eventInfo.score;
    AnnounceChange();
}

void CalendarEventState::SyncLeaderboard(const EventRankingInfo& leaderboard)
{
    m_leaderboard = std::make_shared<EventRankingInfo>(leaderboard);
    // A negative index becomes a huge unsigned number, so one comparison rejects it too.
    if (const auto own = static_cast<std::size_t>(leaderboard.myIndex); own < leaderboard.players.size()) {
        m_rank = leaderboard.players[own].rank;
        // An older leaderboard must not lower the score: 48 here against 45 there stays 48.
        m_score = std::max(m_score, leaderboard.players[own].score);
    }
    AnnounceChange();
}

void CalendarEventState::AnnounceChange() { m_runtime.GetSignals().Get<GameSignals::EventStateChanged>().Dispatch(*this); }

}
