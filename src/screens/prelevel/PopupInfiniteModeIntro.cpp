#include "screens/prelevel/PopupInfiniteModeIntro.h"
#include "engine/draw/Text.h"
#include "engine/scene/ComponentType.h"
#include "screens/prelevel/GoalIcon.h"
#include "services/ILocalization.h"
#include "ui/widgets/StreakProgressWidget.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupInfiniteModeIntro> TYPE;

void PopupInfiniteModeIntro::Open(Properties properties)
{
    m_props = std::move(properties);
    Open();
}

void PopupInfiniteModeIntro::DebugOpen()
{
    Open({.goalConfig = {.icon = ImageName("ui/goal-defeat-beetle"), .objectiveText = "goal.defeat_enemies"}, .levelNumber = 40, .isSagaLevel = true});
}

void PopupInfiniteModeIntro::UpdateView()
{
    const GoalConfig::Goal& goal = m_props.goalConfig;
    m_titleText->SetText(m_props.isSagaLevel ? "Level " + std::to_string(m_props.levelNumber) : m_localization->GetString("popup.eoc.modename"));
    m_goalIcon->Show(goal.animatedCharacterIcon, goal.icon);
    if (goal.objectiveText.empty())
        return;
    for (Text* message : {m_messageText.Get(), m_messageTextStreak.Get()})
        message->SetText(m_localization->GetString(goal.objectiveText));
}

void PopupInfiniteModeIntro::OnEnterOpened()
{
    if (m_disappearTime > 0)
        AfterReal(m_disappearTime, [this] { Close(); });
}

void PopupInfiniteModeIntro::Close()
{
    if (IsOpened())
        PlaySound("sfx/ui/ui_select");
    Popup::Close();
}

}
