/*
 * Keeps the win streak tier in the player's progress under the event's id, so that it survives a
 * restart. An event with a new id resets the tier, and expiry resets it and leaves a message in
 * the mailbox.
 */
#include "meta/events/WinStreakEventState.h"
#include "meta/mailbox/Mailbox.h"
#include "services/player/GameProgress.h"
#include <algorithm>

namespace zarn {

namespace {

const std::string END = "end";

}

WinStreakEventState::WinStreakEventState(
    engine::Runtime& runtime, std::shared_ptr<const WinStreakEvent> eventData, GameProgress& gameProgress, Mailbox& mailbox)
    : CalendarEventStateBase(runtime, std::move(eventData))
    , m_gameProgress(gameProgress)
    , m_mailbox(mailbox)
{
    // The same event as before the restart: its tier stays, and its start is not announced again.
    if (m_gameProgress.GetCurrentWinStreakId() == GetEventId())
        return;
    ResetWinStreakTier();
    m_showStartNotification = true;
}

// Whoever goes back from a later version of the game may have reached a tier that this one does not have.
int WinStreakEventState::GetPersistentCurrentWinStreakTier() const
{
    // With a maximum of 3, a stored 5 is read as 3; the stored value itself is not changed.
    return std::clamp(m_gameProgress.GetCurrentWinStreakTier(), 0, MAX_WINSTREAK_TIER);
}

void WinStreakEventState::SetPersistentCurrentWinStreakTier(int tier) { m_gameProgress.SetWinStreakTier(GetEventId(), tier); }

void WinStreakEventState::GrowWinStreakTier()
{
    if (GetPersistentCurrentWinStreakTier() < MAX_WINSTREAK_TIER)
        SetPersistentCurrentWinStreakTier(GetPersistentCurrentWinStreakTier() + 1);
}

void WinStreakEventState::Expire()
{
    CalendarEventStateBase::Expire();
    ResetWinStreakTier();
    m_mailbox.AddMessage<Mailbox::PersistentMessage>(Mailbox::ID_WIN_STREAK, END, 1, MessageImportance::Mandatory);
}

bool WinStreakEventState::ShowEndNotification()
{
    for (const std::shared_ptr<const Mailbox::Message>& message : m_mailbox.GetMessages(Mailbox::ID_WIN_STREAK))
        if (message->content == END) {
            // Marked as read before answering yes, and one message per call.
            m_mailbox.MarkMessageRead(*message);
            return true;
        }
    return false;
}

}
