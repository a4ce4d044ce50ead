/*
 * Flips a button between two looks; a click sets state and looks before it dispatches, so
 * listeners already find the new state.
 */
#include "engine/ui/Toggle.h"
#include "engine/scene/ComponentType.h"

namespace engine {

static const ComponentType<Toggle> TYPE;

void Toggle::OnCreated()
{
    Button::OnCreated();
    ShowOn();
}

void Toggle::SetOn(bool on)
{
    m_isOn = on;
    ShowOn();
}

void Toggle::OnClicked()
{
    SetOn(!m_isOn);
    m_changes.Dispatch(m_isOn);
}

void Toggle::ShowOn()
{
    if (m_onLook)
        m_onLook->SetActive(m_isOn);
    if (m_offLook)
        m_offLook->SetActive(!m_isOn);
}

}
