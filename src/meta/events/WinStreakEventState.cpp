#include "meta/events/WinStreakEventState.h"
#include "meta/mailbox/Mailbox.h"
#include "services/player/GameProgress.h"

namespace zarn {

WinStreakEventState::WinStreakEventState(
    engine::Runtime& runtime, std::shared_ptr<const WinStreakEvent> eventData, GameProgress& gameProgress, Mailbox& mailbox)
    : CalendarEventStateBase(runtime, std::move(eventData))
    , m_gameProgress(gameProgress)
    , m_mailbox(mailbox)
{
    if (m_gameProgress.GetCurrentWinStreakId() == GetEventId())
        return;
    ResetWinStreakTier();
    m_showStartNotification = true;
}

int WinStreakEventState::GetPersistentCurrentWinStreakTier() const { return m_gameProgress.GetCurrentWinStreakTier(); }
void WinStreakEventState::SetPersistentCurrentWinStreakTier(int tier) { m_gameProgress.SetWinStreakTier(GetEventId(), tier); }

void WinStreakEventState::GrowWinStreakTier()
{
    if (GetPersistentCurrentWinStreakTier() < MAX_WINSTREAK_TIER)
        SetPersistentCurrentWinStreakTier(GetPersistentCurrentWinStreakTier() + 1);
}

void WinStreakEventState::Expire()
{
    CalendarEventStateBase::Expire();
    m_showEndNotification = true;
    ResetWinStreakTier();
    m_mailbox.AddMessage<Mailbox::PersistentMessage>(Mailbox::ID_WIN_STREAK, "end", 1, MessageImportance::Mandatory);
}

}
