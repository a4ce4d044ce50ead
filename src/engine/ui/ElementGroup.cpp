#include "engine/ui/ElementGroup.h"
#include "engine/draw/Painter.h"
#include "engine/scene/ComponentType.h"

namespace engine {

static const ComponentType<ElementGroup> TYPE;

void ElementGroup::OnBeginDraw(Painter& painter) { painter.PushFade(m_alpha); }

void ElementGroup::OnDrawnChildren(Painter& painter) { painter.PopFade(); }

}
