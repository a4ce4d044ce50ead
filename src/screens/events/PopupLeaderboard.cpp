/*
 * Lists the players of an event with their ranks, trophies and rewards. UpdateView first shows the
 * ranking that the event state already has, then asks the event manager for a newer one, which
 * arrives through NewLeaderboard and rebuilds the list in CoRefresh. Until there is a ranking, a
 * spinner or the connection message takes its place. Setup must supply the event state before the
 * popup opens; without one just the waiting display appears.
 */
#include "screens/events/PopupLeaderboard.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "foundation/definitions/AvatarConfig.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/events/EventScreens.h"
#include "screens/events/EventTitle.h"
#include "screens/events/LeaderboardItem.h"
#include "services/ILocalization.h"
#include "services/IServiceScreens.h"
#include "services/LocalizedTime.h"
#include "services/NetworkManager.h"
#include "ui/widgets/ScrollList.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupLeaderboard> TYPE;

void PopupLeaderboard::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_avatarConfig, m_calendarEvents, m_networkManager, m_screens);
}

void PopupLeaderboard::OnCreated()
{
    Listen(m_calendarEvents->NewLeaderboard, [this](const EventRankingInfo& ranking) {
        if (!m_eventState || ranking.id != m_eventState->GetEventId())
            return;
        // An earlier refresh may still be waiting for its next frame. If it went on, both would
        // add their rows and each player would appear twice.
        StopRoutines();
        BeginRoutine(CoRefresh());
    });
}

void PopupLeaderboard::Setup(std::shared_ptr<const ICalendarEventState> eventState) { m_eventState = std::move(eventState); }

void PopupLeaderboard::DebugOpen()
{
    Setup(m_calendarEvents->GetCurrentStarTournamentEvent());
    Open();
}

void PopupLeaderboard::UpdateView()
{
    // The waiting display comes first, because AddRows switches it off again when a ranking is at
    // hand.
    ShowWaiting();
    if (!m_eventState)
        return;
    m_title->Show(m_eventState->GetEventType());
    AddRows();
    m_calendarEvents->UpdateLeaderboard(m_eventState->GetEventId());
}

void PopupLeaderboard::OnUpdate()
{
    if (m_eventState)
        m_timer->SetText(LocalizeTime(*m_localization, m_eventState->GetFormattedRemainingTime()));
}

void PopupLeaderboard::ShowWaiting()
{
    const bool isOnline = m_networkManager->IsOnline();
    m_spinner->SetActive(isOnline);
    m_noConnection->SetActive(!isOnline);
    // If the spinner still turns when the patience runs out, the connection message replaces it.
    // If AddRows has hidden it by then, nothing changes on the screen.
    After(m_patience, [this] {
        if (m_spinner->IsActiveSelf())
            m_noConnection->SetActive(true);
        m_spinner->SetActive(false);
    });
}

Routine PopupLeaderboard::CoRefresh()
{
    ScrollView& view = m_players->GetView();
    view.StopMovement();
    // The view is disabled while the list is empty for a frame, and enabled again once the new
    // rows are in.
    view.SetEnabled(false);
    m_players->Clear();
    // The old rows still take up room in this frame.
    co_await NextFrame();
    AddRows();
    view.SetEnabled(true);
}

void PopupLeaderboard::AddRows()
{
    const EventRankingInfo* ranking = m_eventState->GetLeaderboard();
    if (!ranking)
        return;
    m_spinner->SetActive(false);
    m_noConnection->SetActive(false);
    const LeaderboardItem* own = nullptr;
    for (std::size_t i = 0; i < ranking->players.size(); i++) {
        const LeaderboardItem& row = AddPlayer(*ranking, i);
        if (static_cast<int>(i) == ranking->myIndex)
            own = &row;
    }
    // AddPlayer may have left the list set to the player's own kind of row, so the plain one is
    // chosen again for the free places. With 3 players and a size of 10, seven waiting rows
    // follow.
    m_players->SetRow(m_row);
    for (int place = static_cast<int>(ranking->players.size()); place < ranking->size; place++)
        m_players->AddRow<LeaderboardItem>().SetPlayerName(m_localization->GetString("popup.leaderboard.waitingforplayer"));
    // The player's own row is revealed last, when the list has its full length.
    if (own)
        m_players->Reveal(own->GetObject());
}

LeaderboardItem& PopupLeaderboard::AddPlayer(const EventRankingInfo& ranking, std::size_t index)
{
    const PlayerInLeaderboard& player = ranking.players[index];
    // If myIndex matches no entry, no row is treated as the player's own and nothing is revealed
    // later.
    const bool isOwn = static_cast<int>(index) == ranking.myIndex;
    m_players->SetRow(isOwn ? m_ownRow : m_row);
    auto& row = m_players->AddRow<LeaderboardItem>();
    // The server may not have heard of the newest name yet.
    const PlayerProfile& profile = m_networkManager->GetConnection().GetProfile();
    row.SetPlayerName(isOwn ? profile.nickname : player.name);
    row.SetPlayerAvatar(m_avatarConfig->GetImage(isOwn ? profile.avatar : player.avatar));
    row.SetPosition(player.rank);
    row.SetTrophyAmount(player.score);
    row.SetTrophyIcon(m_eventState->GetEventType() == CalendarEventType::StarTournament ? m_starTournamentTrophy : m_endOfContentTrophy);
    const std::vector<std::vector<BundleItem>>& rewards = m_eventState->GetRewards();
    // Rewards are stored from index 0, so rank 2 gets rewards[1], and ranks beyond the list get
    // none. Rank 0 would pass the comparison with the size and make place - 1 wrap around, so it
    // is ruled out separately.
    if (const auto place = static_cast<std::size_t>(player.rank); player.rank >= 1 && place <= rewards.size())
        for (const BundleItem& reward : rewards[place - 1])
            row.AddReward(reward);
    return row;
}

void PopupLeaderboard::OpenChooseNamePopup()
{
    // The name screen is requested from the closing callback, so the two popups don't compete for
    // the screen.
    Close({*this, [this] { m_screens->Show(ChooseNameScreen()); }});
}

}
