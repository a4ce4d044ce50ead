/*
 * Hands the number of the chosen layer, such as 2 for FlyOverGrid, once to what is drawn on the
 * same object; without such a component nothing happens.
 */
#include "ui/scene/SortingLayerSetter.h"
#include "engine/draw/ILayered.h"
#include "engine/scene/ComponentType.h"

namespace zarn {

static const engine::ComponentType<SortingLayerSetter> TYPE;

void SortingLayerSetter::OnStarted()
{
    if (engine::ILayered* drawn = GetObject().Get<engine::ILayered>())
        drawn->SetLayer(static_cast<int>(m_sortingLayerName));
}

}
