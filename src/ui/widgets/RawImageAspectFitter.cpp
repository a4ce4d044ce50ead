/*
 * On each update, fits the shown part of an image to the proportions of its element.
 */
#include "ui/widgets/RawImageAspectFitter.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"

using namespace engine;

namespace zarn {

static const ComponentType<RawImageAspectFitter> TYPE;

void RawImageAspectFitter::OnUpdate()
{
    Image* image = GetObject().Get<Image>();
    const Element* element = GetObject().Get<Element>();
    const Vec2 size = element ? element->GetRect().GetSize() : Vec2();
    if (!image || size.x <= 0)
        return;
    Rect part = image->GetPart();
    // Width and min.y stay, only the height follows: an element of 200 by 100 with a part 1 wide
    // gets a part 0.5 high.
    part.max.y = part.min.y + size.y / size.x * part.GetSize().x;
    image->SetPart(part);
}

}
