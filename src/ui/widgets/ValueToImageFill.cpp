/*
 * Binds to one variable on injection and sets the image's fill from it on every late update.
 */
#include "ui/widgets/ValueToImageFill.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"

using namespace engine;

namespace zarn {

static const ComponentType<ValueToImageFill> TYPE;

void ValueToImageFill::Inject(Container& container)
{
    // Only the address is kept, so later changes show without asking the container again.
    if (!m_variable.IsEmpty())
        m_source = &container.Get<Variables>().GetInt(m_variable);
    else if (!m_floatVariable.IsEmpty())
        m_floatSource = &container.Get<Variables>().GetFloat(m_floatVariable);
}

void ValueToImageFill::OnLateUpdate()
{
    // Both sides become floats first, as whole division would give 0 for 25 of 100 instead of
    // 0.25.
    if (m_source)
        GetObject().Get<Image>()->SetFill(static_cast<float>(*m_source) / static_cast<float>(m_maxValue));
    else if (m_floatSource)
        GetObject().Get<Image>()->SetFill(*m_floatSource / m_maxFloatValue);
}

}
