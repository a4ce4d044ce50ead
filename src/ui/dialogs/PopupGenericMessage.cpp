#include "ui/dialogs/PopupGenericMessage.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Text.h"
#include "services/ILocalization.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupGenericMessage> TYPE;

void PopupGenericMessage::DebugOpen() { Open({.title = "Title", .message = "Message", .buttonLabel = "OK"}); }

void PopupGenericMessage::UpdateView()
{
    // Opened without properties, it says what its template does.
    if (m_props.title.empty() && m_props.message.empty())
        return;
    if (m_title)
        m_title->SetText(m_props.title);
    m_message->SetText(m_props.message);
    m_buttonLabel->SetText(m_props.buttonLabel.value_or(m_localization->GetString("generic.popup.ok")));
}

void PopupGenericMessage::OnAccepted()
{
    if (!IsOpened())
        return;
    m_props.onAccepted();
    Close();
    PlaySound("sfx/ui/ui_select");
}

void PopupGenericMessage::OnExitClosing()
{
    // Here and not with each wish to close, of which there can be several.
    SubscribeOnExitClosing(m_props.onClosed);
    Popup::OnExitClosing();
}

}
