/*
 * Fills an invitation from a table keyed by event type, whose entries hold a picture and text keys
 * that are localized on display. A type without an entry leaves the view as it was.
 */
#include "screens/events/PopupEOCWelcome.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "screens/events/EventTitle.h"
#include "services/ILocalization.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupEOCWelcome> TYPE;

void PopupEOCWelcome::UpdateView()
{
    const auto found = m_invitations.find(m_props.eventType);
    if (found == m_invitations.end())
        return;
    const Invitation& invitation = found->second;
    m_title->Show(m_props.eventType);
    m_illustration->SetPicture(invitation.picture);
    m_heading->SetText(m_localization->GetString(invitation.heading));
    m_message->SetText(m_localization->GetString(invitation.message));
    m_buttonLabel->SetText(m_localization->GetString(invitation.buttonLabel));
}

void PopupEOCWelcome::OnAccepted()
{
    // Taps count only while the popup is open, so one that comes during the closing doesn't accept
    // again.
    if (!IsOpened())
        return;
    m_props.onAccepted();
    Close();
    PlaySound("sfx/ui/ui_select");
}

}
