#include "ui/dialogs/PopupGenericMessage.h"
#include "engine/draw/Text.h"
#include "engine/scene/ComponentType.h"
#include "services/ILocalization.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupGenericMessage> TYPE;

void PopupGenericMessage::Open(Properties properties)
{
    SetProperties(std::move(properties));
    Open();
}

void PopupGenericMessage::DebugOpen() { Open({.title = "Title", .message = "Message", .buttonLabel = "OK"}); }

void PopupGenericMessage::UpdateView()
{
    if (!m_properties)
        return;
    if (m_title)
        m_title->SetText(m_properties->title);
    m_message->SetText(m_properties->message);
    m_buttonLabel->SetText(m_properties->buttonLabel.value_or(m_localization->GetString("generic.popup.ok")));
}

void PopupGenericMessage::OnAccepted()
{
    if (!IsOpened())
        return;
    if (m_properties)
        m_properties->onAccepted();
    Close();
    PlaySound("sfx/ui/ui_select");
}

void PopupGenericMessage::OnExitClosing()
{
    // Here and not with each wish to close, of which there can be several.
    if (m_properties)
        SubscribeOnExitClosing(m_properties->onClosed);
    Popup::OnExitClosing();
}

}
