#include "ui/widgets/ValuesToText.h"
#include "engine/core/TextFormatter.h"
#include "engine/draw/Text.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"

using namespace engine;

namespace zarn {

static const ComponentType<ValuesToText> TYPE;

void ValuesToText::Inject(Container& container)
{
    if (!m_variable1.IsEmpty())
        m_source1 = &container.Get<Variables>().GetInt(m_variable1);
    if (!m_variable2.IsEmpty())
        m_source2 = &container.Get<Variables>().GetInt(m_variable2);
}

void ValuesToText::SetValues(int value1, int value2)
{
    m_value1 = value1;
    m_value2 = value2;
    Show();
}

void ValuesToText::SetFormat(std::string format)
{
    m_formatString = std::move(format);
    Show();
}

void ValuesToText::OnUpdate()
{
    if (*m_source1 != m_value1 || *m_source2 != m_value2)
        SetValues(*m_source1, *m_source2);
}

void ValuesToText::Show() { GetObject().Get<Text>()->SetText(FormatText(m_formatString, m_value1, m_value2)); }

}
