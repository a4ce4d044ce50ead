#pragma once
#include "engine/core/Name.h"
#include "gridview/decorators/DestroyOnDamageDecorator.h"

namespace zarn {

// Chewing gum on a tile. It is an object of its own that stands below the tile's view.
class BubbleGumDecorator : public DestroyOnDamageDecorator {
public:
    void AdaptToTileObject(TileObjectView& view);

private:
    void DestroyIfPresent(TileObjectView& view) override;

    engine::TemplateName m_bubbleGumExplosion;
    BOOST_DESCRIBE_CLASS(BubbleGumDecorator, (DestroyOnDamageDecorator), (), (), (m_bubbleGumExplosion))
};

}
