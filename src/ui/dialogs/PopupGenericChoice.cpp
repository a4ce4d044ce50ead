/*
 * Shows a question and remembers in m_isAccepted how it was answered, so that OnExitClosing can
 * choose the one callback to run.
 */
#include "ui/dialogs/PopupGenericChoice.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Text.h"
#include "services/ILocalization.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupGenericChoice> TYPE;

void PopupGenericChoice::DebugOpen() { Open({.title = "Title", .message = "Message", .buttonLabel = "OK"}); }

void PopupGenericChoice::UpdateView()
{
    m_hearsBackKey = m_props.deviceBackButtonTriggersCancel;
    // Otherwise an acceptance from an earlier question would still count for this one.
    m_isAccepted = false;
    m_title->SetText(m_props.title);
    m_message->SetText(m_props.message);
    m_buttonLabel->SetText(m_props.buttonLabel.value_or(m_localization->GetString("generic.popup.ok")));
}

void PopupGenericChoice::OnAccepted()
{
    // A tap that comes when the popup is not open changes nothing.
    if (!IsOpened())
        return;
    m_isAccepted = true;
    Close();
    PlaySound("sfx/ui/ui_select");
}

void PopupGenericChoice::OnExitClosing()
{
    SubscribeOnExitClosing(m_isAccepted ? m_props.onAccepted : m_props.onClosed);
    Popup::OnExitClosing();
}

}
