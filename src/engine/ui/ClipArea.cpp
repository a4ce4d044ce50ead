/*
 * Pushes the element's world rectangle as a clip before the children are drawn and pops it after
 * them; the object must have an Element.
 */
#include "engine/ui/ClipArea.h"
#include "engine/draw/Painter.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Element.h"

namespace engine {

static const ComponentType<ClipArea> TYPE;

void ClipArea::OnDraw(Painter& painter) { painter.PushClip(GetObject().Get<Element>()->GetWorldRect()); }

void ClipArea::OnDrawnChildren(Painter& painter) { painter.PopClip(); }

}
