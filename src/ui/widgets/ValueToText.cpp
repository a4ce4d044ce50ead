#include "ui/widgets/ValueToText.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace zarn {

static const ComponentType<ValueToText> TYPE;

void ValueToText::Inject(Container& container)
{
    if (!m_variable.IsEmpty())
        m_source = &container.Get<Variables>().GetInt(m_variable);
}

void ValueToText::SetValue(int value)
{
    m_value = value;
    Show();
}

void ValueToText::SetFormat(std::string format)
{
    m_formatString = std::move(format);
    Show();
}

void ValueToText::OnLateUpdate()
{
    if (m_source && *m_source != m_value)
        SetValue(*m_source);
}

void ValueToText::Show()
{
    GetObject().Get<Text>()->SetText(m_formatString.empty() ? std::to_string(m_value) : FormatText(m_formatString, m_value));
    Changed.Dispatch();
}

}
