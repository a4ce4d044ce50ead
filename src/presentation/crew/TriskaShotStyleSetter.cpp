/*
 * Each call switches one of the two objects on and the other off.
 */
#include "presentation/crew/TriskaShotStyleSetter.h"
#include "engine/scene/ComponentType.h"

namespace zarn {

static const engine::ComponentType<TriskaShotStyleSetter> TYPE;

void TriskaShotStyleSetter::Show(bool isTriplet)
{
    m_triplet->SetActive(isTriplet);
    m_singular->SetActive(!isTriplet);
}

}
