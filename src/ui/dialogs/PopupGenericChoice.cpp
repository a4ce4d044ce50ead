#include "ui/dialogs/PopupGenericChoice.h"
#include "engine/draw/Text.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Input.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupGenericChoice> TYPE;

void PopupGenericChoice::Inject(Container& container)
{
    Popup::Inject(container);
    m_input = &container.Get<Input>();
}

void PopupGenericChoice::Open(Properties properties)
{
    SetProperties(std::move(properties));
    Open();
}

void PopupGenericChoice::DebugOpen() { Open({.title = "Title", .message = "Message", .buttonLabel = "OK"}); }

void PopupGenericChoice::UpdateView()
{
    m_isAccepted = false;
    m_title->SetText(m_properties.title);
    m_message->SetText(m_properties.message);
    m_buttonLabel->SetText(m_properties.buttonLabel.value_or("OK"));
}

void PopupGenericChoice::OnAddedToHierarchy()
{
    if (!m_properties.deviceBackButtonTriggersCancel)
        return;
    m_input->ListenToBack(*this, [this] {
        Close();
        return true;
    });
}

void PopupGenericChoice::OnAccepted()
{
    if (!IsOpened())
        return;
    m_isAccepted = true;
    Close();
    PlaySound("sfx/ui/ui_select");
}

void PopupGenericChoice::OnExitClosing()
{
    SubscribeOnExitClosing(m_isAccepted ? m_properties.onAccepted : m_properties.onClosed);
    Popup::OnExitClosing();
}

}
