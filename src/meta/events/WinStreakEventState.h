#pragma once
#include "meta/events/CalendarEventState.h"
#include <utility>

namespace zarn {

class GameProgress;
class Mailbox;

// Levels won one after the other raise the player's tier, and each tier gives a better start into the next level.
class WinStreakEventState : public CalendarEventStateBase<WinStreakEvent> {
public:
    static constexpr int MAX_WINSTREAK_TIER = 3;

    // An event that the player has not seen yet begins without a streak.
    WinStreakEventState(engine::Runtime& runtime, std::shared_ptr<const WinStreakEvent> eventData, GameProgress& gameProgress, Mailbox& mailbox);

    int GetPersistentCurrentWinStreakTier() const;
    void SetPersistentCurrentWinStreakTier(int tier);
    void ResetWinStreakTier() { SetPersistentCurrentWinStreakTier(0); }
    void GrowWinStreakTier();
    // The streak is lost, and the player will be told.
    void Expire() override;

    // Whether the player is still to be told; only the first who asks hears yes.
    bool ShowStartNotification() { return std::exchange(m_showStartNotification, false); }
    bool ShowEndNotification();

private:
    GameProgress& m_gameProgress;
    Mailbox& m_mailbox;
    bool m_showStartNotification = false;
};

}
