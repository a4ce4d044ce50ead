#pragma once
#include "meta/events/CalendarEvents.h"

namespace zarn {

struct EventRankingInfo;

// A running event as the map and the event screens see it.
class ICalendarEventState {
public:
    virtual ~ICalendarEventState() = default;

    virtual const std::string& GetEventId() const = 0;
    virtual CalendarEventType GetEventType() const = 0;
    // Its time is over by this device's clock.
    virtual bool IsTimerExpired() const = 0;
    // "1d 5h", "2h 7m" or "4m 05s"; empty once it is over.
    virtual std::string GetFormattedRemainingTime() const = 0;
    // From 1; 0 as long as the server has named none.
    virtual int GetRank() const = 0;
    virtual const std::vector<std::vector<BundleItem>>& GetRewards() const = 0;
    // None before it was downloaded.
    virtual const EventRankingInfo* GetLeaderboard() const = 0;
};

}
