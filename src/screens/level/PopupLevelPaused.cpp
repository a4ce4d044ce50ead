/*
 * Shows what quitting the level would cost and passes on the player's choice. Open stores the
 * stakes and both callbacks before it opens the popup, since UpdateView and the tap handlers read
 * them. Quitting also resets the win streak; continuing leaves it alone.
 */
#include "screens/level/PopupLevelPaused.h"
#include "engine/scene/ComponentType.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/inventory/ZarnInventory.h"
#include "screens/level/LossesWidget.h"
#include "services/levels/GameStateObject.h"
#include "ui/widgets/StreakProgressWidget.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupLevelPaused> TYPE;

void PopupLevelPaused::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_calendarEvents, m_gameStateObject, m_inventory);
}

void PopupLevelPaused::Open(const Properties& properties, Callback<> onQuit, Callback<> onContinue)
{
    m_props = properties;
    m_onQuit = std::move(onQuit);
    m_onContinue = std::move(onContinue);
    Open();
}

void PopupLevelPaused::UpdateView()
{
    // Has to come first, because ShowLosses asks whether the streak container is active.
    ShowStreak();
    ShowLosses();
}

void PopupLevelPaused::ShowStreak()
{
    const bool isAtStake = m_calendarEvents->IsWinStreakEventActive() && m_props.currentWinStreakTier > 0;
    m_streakContainer->SetActive(isAtStake);
    if (!isAtStake)
        return;
    // The tier that winning the level would bring.
    const int tier = std::min(m_props.currentWinStreakTier + 1, WinStreakEventState::MAX_WINSTREAK_TIER);
    // A tier already at the maximum stays there instead of going one beyond it.
    m_streakWidget->Setup(tier, tier);
}

void PopupLevelPaused::ShowLosses()
{
    // Levels of events cost none.
    const int hearts = m_gameStateObject->isSagaLevel && !m_inventory->IsUnlimitedLivesActive() ? 1 : 0;
    const int reached = m_gameStateObject->currentStarsOrTrophiesThisLevel;
    // A streak alone keeps the container visible, even with 0 hearts and 0 stars to lose.
    m_lossesContainer->SetActive(hearts + reached > 0 || m_streakContainer->IsActiveSelf());
    // The same count fills one of two places: 2 reached gives 0 and 2 in an EOC level, 2 and 0
    // otherwise.
    m_lossWidget->SetUp(hearts, m_props.isEOCLevel ? 0 : reached, m_props.isEOCLevel ? reached : 0);
}

void PopupLevelPaused::OnQuitLevel()
{
    if (!IsOpened())
        return;
    // Done before closing, so onQuit finds the tier already reset.
    if (m_calendarEvents->IsWinStreakEventActive())
        m_calendarEvents->GetCurrentWinStreakEvent()->ResetWinStreakTier();
    Close(m_onQuit);
    PlaySound("sfx/ui/ui_back");
}

void PopupLevelPaused::OnContinueGame()
{
    if (!IsOpened())
        return;
    Close(m_onContinue);
    PlaySound("sfx/ui/ui_select");
}

}
