/*
 * Keeps a label in step with two integers, which come either through the setters or from game
 * variables compared at every late update. Polling goes through the same setters, so both ways end
 * in Show, and an unchanged value costs only a comparison.
 */
#include "ui/widgets/ValuesToText.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Text.h"
#include "services/ILocalization.h"
#include "services/LocalizedNumbers.h"

using namespace engine;

namespace zarn {

static const ComponentType<ValuesToText> TYPE;

void ValuesToText::Inject(Container& container)
{
    // Show dereferences this, so injection has to come before the first text is built.
    container.Get(m_localization);
    if (!m_variable1.IsEmpty())
        m_source1 = &container.Get<Variables>().GetInt(m_variable1);
    if (!m_variable2.IsEmpty())
        m_source2 = &container.Get<Variables>().GetInt(m_variable2);
}

void ValuesToText::SetValue1(int value)
{
    m_value1 = value;
    Show();
}

void ValuesToText::SetValue2(int value)
{
    m_value2 = value;
    Show();
}

void ValuesToText::SetFormatString(std::string format)
{
    m_formatString = std::move(format);
    Show();
}

void ValuesToText::OnLateUpdate()
{
    // Without a variable's name, the source points at the widget's own value and never differs
    // from it.
    if (*m_source1 != m_value1)
        SetValue1(*m_source1);
    if (*m_source2 != m_value2)
        SetValue2(*m_source2);
}

void ValuesToText::Show() { GetObject().Get<Text>()->SetText(LocalizeNumbers(*m_localization, FormatText(m_formatString, m_value1, m_value2))); }

}
