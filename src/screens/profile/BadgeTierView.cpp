/*
 * Switches a tier's marks on from the first: ordinal 2 lights marks 0 and 1 only.
 */
#include "screens/profile/BadgeTierView.h"
#include "engine/scene/ComponentType.h"

namespace zarn {

static const engine::ComponentType<BadgeTierView> TYPE;

void BadgeTierView::SetSubLevelOrdinal(int ordinal)
{
    for (int i = 0; const engine::Ref<engine::SceneObject>& mark : m_tierSubLevelIndicators)
        mark->SetActive(i++ < ordinal);
}

}
