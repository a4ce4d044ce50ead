#include "gridview/decorators/BubbleGumDecorator.h"
#include "engine/scene/ComponentType.h"
#include "gridview/TileObjectView.h"

using namespace engine;

namespace zarn {

static const ComponentType<BubbleGumDecorator> TYPE;

void BubbleGumDecorator::AdaptToTileObject(TileObjectView& view) { view.AddDecorator(*this); }

void BubbleGumDecorator::DestroyIfPresent(TileObjectView& view)
{
    // It works until the end of the frame in which it went.
    if (GetObject().IsDestroyed())
        return;
    view.SpawnEffect(m_bubbleGumExplosion);
    GetObject().Destroy();
}

}
