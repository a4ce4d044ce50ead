/*
 * Shows one of several level lessons in a shared window, chosen by its type. SetType finds the
 * picture in the configured windows and builds the text's key from a table, then keeps the type so
 * that OnTutorialShown can report the right analytics step. It has to run before the popup opens.
 */
#include "level/lessons/PopupWindowedLevelTutorial.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "services/ILocalization.h"
#include "services/analytics/AnalyticsEvents.h"
#include <algorithm>
#include <map>

using namespace engine;

namespace zarn {

static const ComponentType<PopupWindowedLevelTutorial> TYPE;

std::string PopupWindowedLevelTutorial::GetLocalisationKey(LevelTutorialType type)
{
    using enum LevelTutorialType;
    // Both super swap lessons share one text. A type that is missing here counts as a lesson
    // without words.
    static const std::map<LevelTutorialType, const char*> SUBJECTS{
        {AimingTutorial, "aiming"},
        {MatchingTutorial, "matching"},
        {BouncingTutorial, "bounce"},
        {BurstTutorial, "burst"},
        {SwapTutorial, "swapping"},
        {CancelTutorial, "cancel"},
        {AutoAimTutorial, "autoaim"},
        {ScoreTutorial, "score"},
        {RescueTutorial, "rescue"},
        {EnemiesTutorial, "enemies"},
        {PopAllBubblesTutorial, "popallbubbles"},
        {OpenLocksTutorial, "locks"},
        {CollectCollectiblesTutorial, "collect_collectibles"},
        {HammerTutorial, "hammer"},
        {RainbowBubbleTutorial, "rainbowbubble"},
        {SuperSwapInLevelTutorial, "superswap"},
        {SuperSwapPreLevelTutorial, "superswap"},
        {ExtraMovesPowerupTutorial, "extra_moves_powerup"},
        {SuperChargeTutorial, "super_charge"},
        {GlueTutorial, "glue"},
        {PortalTutorial, "portal"},
    };
    const auto subject = SUBJECTS.find(type);
    // HammerTutorial gives "popup.tutorial.hammer". The empty result tells the caller not to look
    // anything up.
    return subject == SUBJECTS.end() ? std::string() : std::string("popup.tutorial.") + subject->second;
}

void PopupWindowedLevelTutorial::Inject(Container& container)
{
    PopupGenericTutorial::Inject(container);
    container.Get(m_analytics);
}

void PopupWindowedLevelTutorial::DebugOpen()
{
    SetType(LevelTutorialType::HammerTutorial);
    Open();
}

void PopupWindowedLevelTutorial::SetType(LevelTutorialType type)
{
    // Kept even when no window is found below, since the analytics step depends on the type alone.
    m_type = type;
    const auto window = std::ranges::find(m_windows, type, &LevelTutorialWindow::type);
    // Switched both ways, so a picture hidden for one type comes back for the next that has a
    // window.
    m_picture->GetObject().SetActive(window != m_windows.end());
    if (window == m_windows.end())
        return;
    m_picture->SetPicture(window->picture);
    const std::string key = GetLocalisationKey(type);
    // An empty key clears the text, so words from an earlier type do not remain.
    m_text->SetText(key.empty() ? std::string() : m_localization->GetString(key));
}

void PopupWindowedLevelTutorial::OnTutorialShown()
{
    // Only these two lessons count as analytics steps here; the others are shown without a report.
    if (m_type == LevelTutorialType::SwapTutorial)
        m_analytics->TutorialStepStart(11, "swap_tutorial_pop_up");
    else if (m_type == LevelTutorialType::MatchingTutorial)
        m_analytics->TutorialStepStart(6, "match_tutorial_pop_up");
}

}
