/*
 * Renews the remaining time and the player's standing with each update, so both follow the event
 * state without a signal. The win streak variant replaces just the standing.
 */
#include "screens/map/EventEntryButton.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/ui/Text.h"
#include "meta/events/WinStreakEventState.h"
#include "services/ILocalization.h"
#include "services/LocalizedTime.h"
#include "services/config/GameConfig.h"

using namespace engine;

namespace zarn {

static const ComponentType<EventEntryButton> ENTRY;
static const ComponentType<MainHubWinStreakInfo> WIN_STREAK;

void EventEntryButton::Inject(Container& container) { container.Get(m_gameConfig, m_localization); }

void EventEntryButton::OnUpdate()
{
    // RefreshRank uses the state unchecked and relies on this test.
    if (!m_eventState)
        return;
    m_timerText->SetText(LocalizeTime(*m_localization, m_eventState->GetFormattedRemainingTime()));
    RefreshRank();
}

void EventEntryButton::RefreshRank()
{
    const int rank = m_eventState->GetRank();
    // Rank 3 shows as #3. Without a rank the launch text stands in, and with neither the text is
    // hidden.
    m_rankText->GetObject().SetActive(rank > 0 || !m_launchText.empty());
    if (rank > 0)
        m_rankText->SetText("#" + std::to_string(rank));
    else if (!m_launchText.empty())
        m_rankText->SetText(m_localization->GetString(m_launchText));
}

void MainHubWinStreakInfo::RefreshRank()
{
    const int tier = static_cast<const WinStreakEventState&>(*GetEventState()).GetPersistentCurrentWinStreakTier();
    const std::vector<int>& rewards = m_gameConfig->GetWinStreakRewards();
    // Tiers count from 1 and the list from 0: tier 2 reads entry 1, while tier 0 shows x0.
    m_rankText->SetText("x" + std::to_string(tier > 0 ? rewards.at(static_cast<std::size_t>(tier - 1)) : 0));
}

}
