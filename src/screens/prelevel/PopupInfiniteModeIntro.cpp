/*
 * Fills in the short announcement at the start of a level and closes it again. UpdateView takes
 * title, goal icon and objective from the properties, then ShowWinStreak picks between the normal
 * and the streak layout. Once the popup has opened, OnEnterOpened starts the timer that ends in
 * Close.
 */
#include "screens/prelevel/PopupInfiniteModeIntro.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Text.h"
#include "meta/events/CalendarEventManager.h"
#include "screens/prelevel/GoalIcon.h"
#include "services/ILocalization.h"
#include "ui/widgets/StreakProgressWidget.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupInfiniteModeIntro> TYPE;

void PopupInfiniteModeIntro::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_calendarEventManager);
}

void PopupInfiniteModeIntro::DebugOpen()
{
    Open(
        {.goalConfig = {.icon = ImageName("ui/goal-defeat-beetle"), .objectiveText = "goal.defeat_enemies"}, .levelNumber = 40, .isSagaLevel = true});
}

void PopupInfiniteModeIntro::UpdateView()
{
    const GoalConfig::Goal& goal = m_props.goalConfig;
    m_titleText->SetText(m_props.isSagaLevel ? FormatText(m_localization->GetString("popup.levelintro.levelnum"), m_props.levelNumber)
                                             : m_localization->GetString("popup.eoc.modename"));
    m_goalIcon->Show(goal.animatedCharacterIcon, goal.icon);
    ShowWinStreak();
    if (goal.objectiveText.empty())
        return;
    // Both labels get the text, so it is there whichever layout ShowWinStreak has switched on.
    for (Text* message : {m_messageText.Get(), m_messageTextStreak.Get()})
        message->SetText(m_localization->GetString(goal.objectiveText));
}

void PopupInfiniteModeIntro::ShowWinStreak()
{
    const bool isActive = m_calendarEventManager->IsWinStreakEventActive();
    m_streakModeTransform->SetActive(isActive);
    m_normalModeTransform->SetActive(!isActive);
    if (!isActive)
        return;
    // The event is asked for its tier only after the check above, as there need not be one
    // otherwise.
    const int tier = m_calendarEventManager->GetCurrentWinStreakEvent()->GetPersistentCurrentWinStreakTier();
    m_streakWidget->Setup(tier, tier);
    m_streakText->SetText(m_localization->GetString("popup.levelintro.streak"));
}

void PopupInfiniteModeIntro::OnEnterOpened()
{
    if (m_disappearTime > 0)
        AfterReal(m_disappearTime, [this] { Close(); });
}

void PopupInfiniteModeIntro::Close()
{
    // IsOpened is asked before the base class closes the popup; the sound is for one that stands
    // open, while the base Close is called either way.
    if (IsOpened())
        PlaySound("sfx/ui/ui_select");
    Popup::Close();
}

}
