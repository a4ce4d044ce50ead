/*
 * When started, casts its sorting layer to an integer and sets it on the object's Ribbon.
 */
#include "foundation/scene/SortingLayerSetter.h"
#include "engine/draw/Ribbon.h"
#include "engine/scene/ComponentType.h"

namespace zarn {

static const engine::ComponentType<SortingLayerSetter> TYPE;

void SortingLayerSetter::OnStarted() { GetObject().Get<engine::Ribbon>()->SetLayer(static_cast<int>(m_sortingLayerName)); }

}
