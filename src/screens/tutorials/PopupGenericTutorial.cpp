/*
 * Opens a lesson with its hint to continue hidden, and offers the way on after a wait.
 */
#include "screens/tutorials/PopupGenericTutorial.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupGenericTutorial> TYPE;

void PopupGenericTutorial::Open()
{
    Popup::Open();
    OnTutorialShown();
}

void PopupGenericTutorial::UpdateView()
{
    if (m_continueText)
        m_continueText->SetActive(false);
}

void PopupGenericTutorial::OnExitOpening()
{
    if (m_continueText)
        BeginRoutine(CoOfferToContinue());
}

Routine PopupGenericTutorial::CoOfferToContinue()
{
    co_await RealSeconds(m_waitTime);
    // The way back is freed together with the hint, so the text does not promise a tap that is
    // still suppressed.
    m_suppressBackButton = false;
    m_continueText->SetActive(true);
}

}
