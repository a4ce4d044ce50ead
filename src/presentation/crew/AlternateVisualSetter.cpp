/*
 * Activates one of two styled objects and deactivates the other, so a call never leaves both
 * showing.
 */
#include "presentation/crew/AlternateVisualSetter.h"
#include "engine/scene/ComponentType.h"

namespace zarn {

static const engine::ComponentType<AlternateVisualSetter> TYPE;

void AlternateVisualSetter::SetAlternate(bool useAlternate)
{
    m_alternateStyle->SetActive(useAlternate);
    m_defaultStyle->SetActive(!useAlternate);
}

}
