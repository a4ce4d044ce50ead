/*
 * Writes a number into a Text, bare or through a format. A new value, a new format and a changed
 * variable all end in Show, which also tells the listeners.
 */
#include "ui/widgets/ValueToText.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Text.h"
#include "services/ILocalization.h"
#include "services/LocalizedNumbers.h"

using namespace engine;

namespace zarn {

static const ComponentType<ValueToText> TYPE;

void ValueToText::Inject(Container& container)
{
    container.Get(m_localization);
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
    // Without the comparison the text would be rewritten and Changed sent on every update.
    if (m_source && *m_source != m_value)
        SetValue(*m_source);
}

void ValueToText::Show()
{
    // With the format "{0}/100", the value 7 reads "7/100".
    const std::string text = m_formatString.empty() ? std::to_string(m_value) : FormatText(m_formatString, m_value);
    GetObject().Get<Text>()->SetText(LocalizeNumbers(*m_localization, text));
    Changed.Dispatch();
}

}
