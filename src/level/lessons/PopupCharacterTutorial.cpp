/*
 * Fills a tutorial window with the picture and text configured for one character and one stage of
 * its charge. UpdateView looks the lesson up and pauses the grid input, and OnDisabled resumes it.
 * Without a lesson nothing is paused, and the popup closes once it has opened.
 */
#include "level/lessons/PopupCharacterTutorial.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "level/GridInput.h"
#include "level/LevelManager.h"
#include "meta/tutorials/TutorialViewConfig.h"
#include "puzzle/LevelSignals.h"
#include "services/ILocalization.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/levels/GameStateObject.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupCharacterTutorial> TYPE;

void PopupCharacterTutorial::Inject(Container& container)
{
    PopupGenericTutorial::Inject(container);
    container.Get(m_analytics, m_gameState, m_config);
}

void PopupCharacterTutorial::DebugOpen()
{
    SetProperties({.character = CharacterType::TirloKavu});
    Open();
}

void PopupCharacterTutorial::UpdateView()
{
    PopupGenericTutorial::UpdateView();
    const TutorialViewConfig::PopupConfig* lesson = m_config->GetPopupConfig(m_props.character, IsCharged());
    m_hasLesson = lesson != nullptr;
    // Closing is left to OnEnterOpened, which reads m_hasLesson.
    if (!m_hasLesson)
        return;
    m_image->SetPicture(lesson->image);
    m_text->SetText(m_localization->GetString(lesson->localizationKey));
    // Without a level there is no input to pause, and the window still shows its lesson.
    if (!m_gameState->levelManager)
        return;
    m_pausedInput = &m_gameState->levelManager->GetGridInput();
    m_pausedInput->SetPaused(true);
}

// Some explain themselves.
void PopupCharacterTutorial::OnEnterOpened()
{
    if (!m_hasLesson)
        Close();
}

void PopupCharacterTutorial::OnDisabled()
{
    // Empty when UpdateView paused nothing.
    if (m_pausedInput)
        m_pausedInput->SetPaused(false);
}

void PopupCharacterTutorial::OnTutorialShown()
{
    // The charged case comes first, since the next test would match it too.
    if (m_props.character == CharacterType::TirloKavu && IsCharged())
        m_analytics->TutorialStepStart(16, "kavu_charge_tutorial_pop_up");
    else if (m_props.character == CharacterType::TirloKavu)
        m_analytics->TutorialStepStart(15, "kavu_power_tutorial_pop_up");
    // For these two the window alone is not enough: the arrow is requested as well once they are
    // charged.
    if (IsCharged() && (m_props.character == CharacterType::GrobTolk || m_props.character == CharacterType::GrobVorrik))
        Dispatch<GameSignals::ShowGrobBoosterTutorialArrow>();
}

}
