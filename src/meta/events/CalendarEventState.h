#pragma once
#include "engine/core/Clock.h"
#include "meta/events/ICalendarEventState.h"

namespace engine {
class Runtime;
}

namespace zarn {

class GameServerConnection;
struct CalendarEventInfo;

// What all running events have in common: when they end, and how the player stands in them. Whoever keeps a state after the event gave
// way to another one, or after the player has changed, finds it expired.
class CalendarEventState : public ICalendarEventState {
public:
    CalendarEventState(engine::Runtime& runtime, std::shared_ptr<const CalendarEventBase> eventData);

    const std::string& GetEventId() const override { return m_eventData->id; }
    CalendarEventType GetEventType() const override { return m_eventData->GetEventType(); }
    bool IsTimerExpired() const override;
    std::string GetFormattedRemainingTime() const override;
    int GetRank() const override { return m_rank; }
    const std::vector<std::vector<BundleItem>>& GetRewards() const override { return m_eventData->rewards; }
    const EventRankingInfo* GetLeaderboard() const override { return m_leaderboard.get(); }
    // Takes over what the server knows.
    virtual void SyncEventProgress(const CalendarEventInfo& eventInfo);
    virtual void Expire() { m_expired = true; }

    // Stars or trophies.
    int GetScore() const { return m_score; }
    void SetScore(int score) { m_score = score; }
    void SetRank(int rank) { m_rank = rank; }
    // The player's own score may be ahead of the ranking.
    void SyncLeaderboard(const EventRankingInfo& leaderboard);

    engine::UtcTime GetEventEndTime() const { return m_eventEndTime; }
    // The server's clock may differ from ours.
    void SyncEventEndTime(const GameServerConnection& connection);
    std::chrono::milliseconds GetRemainingTime() const;
    bool IsExpired() const { return m_expired || IsTimerExpired(); }
    // The player whom it belongs to is gone.
    void Dispose() { m_expired = true; }

protected:
    void AnnounceChange();

    engine::Runtime& m_runtime;
    std::shared_ptr<const CalendarEventBase> m_eventData;

private:
    // By the device's clock, wherever the player travels.
    engine::UtcTime m_eventEndTime;
    bool m_expired = false;
    int m_rank = 0;
    int m_score = 0;
    std::shared_ptr<const EventRankingInfo> m_leaderboard;
};

// Knows what kind of event it is.
template <class TEvent> class CalendarEventStateBase : public CalendarEventState {
public:
    CalendarEventStateBase(engine::Runtime& runtime, std::shared_ptr<const TEvent> eventData)
        : CalendarEventState(runtime, std::move(eventData))
    {
    }
    const TEvent& GetEventData() const { return static_cast<const TEvent&>(*m_eventData); }
    void SetEventData(std::shared_ptr<const TEvent> eventData) { m_eventData = std::move(eventData); }
};

}
