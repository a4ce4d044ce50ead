/*
 * Opens with one of three introductions, chosen by the state, which is stored before opening
 * because UpdateView reads it.
 */
#include "screens/tutorials/PopupPinataTutorial.h"
#include "engine/ui/Text.h"
#include "services/ILocalization.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupPinataTutorial> TYPE;

void PopupPinataTutorial::Open(State state)
{
    m_state = state;
    Open();
}

void PopupPinataTutorial::UpdateView()
{
    // The state's number is the index, so the order here must match State.
    constexpr const char* TEXTS[]{"popup.pinatatutorial.intro", "popup.pinataforcepurchase.intro", "popup.pinatatutorialend.intro"};
    m_text->SetText(m_localization->GetString(TEXTS[static_cast<int>(m_state)]));
    m_tapToContinueText->SetText(m_localization->GetString("popup.pinatatutorial.first.tap"));
}

}
