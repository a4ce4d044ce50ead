/*
 * Shows the reached win streak tier on a progress widget and, while the event runs, writes the
 * time left on each update; once it has expired, the event state decides whether the end popup
 * opens.
 */
#include "screens/events/PopupStreakWelcome.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Text.h"
#include "meta/events/WinStreakEventState.h"
#include "services/LocalizedTime.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/StreakProgressWidget.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupStreakWelcome> WELCOME;
static const ComponentType<PopupStreakEnd> END;

void PopupStreakWelcome::UpdateView()
{
    // A popup without an event state shows tier 0.
    const int tier = m_props.winStreakEventState ? m_props.winStreakEventState->GetPersistentCurrentWinStreakTier() : 0;
    m_progress->Setup(tier, tier);
}

void PopupStreakWelcome::OnUpdate()
{
    if (!m_props.winStreakEventState)
        return;
    // ShowEndNotification is asked only after expiry.
    if (!m_props.winStreakEventState->IsExpired())
        m_timer->SetText(LocalizeTime(*m_localization, m_props.winStreakEventState->GetFormattedRemainingTime()));
    else if (m_props.winStreakEventState->ShowEndNotification())
        m_popupManager->GetPopup<PopupStreakEnd>().Open();
}

}
