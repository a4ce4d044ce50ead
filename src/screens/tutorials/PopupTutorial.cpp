/*
 * Shows one message in a popup; the text is set before the popup opens.
 */
#include "screens/tutorials/PopupTutorial.h"
#include "engine/ui/Text.h"
#include "services/ILocalization.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupTutorial> TYPE;

void PopupTutorial::Open(std::string_view message)
{
    SetMessage(message);
    Open();
}

void PopupTutorial::SetMessage(std::string_view message) { m_message->SetText(message); }

void PopupTutorial::OnBackButtonPress()
{
    // If the flag is set, this press only clears it and the popup stays; the next press closes it.
    if (!std::exchange(m_isWaitingForTap, false))
        Close();
}

void PopupTutorial::DebugOpen() { Open(m_localization->GetString("tutorial.charupgrade.msg1")); }

}
