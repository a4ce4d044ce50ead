#pragma once
#include "gridview/ITileObjectViewDecorator.h"
#include "gridview/TileObjectView.h"

namespace zarn {

// A wheel, whose arrows show which way it turns.
class RotatingWheelTileObjectView : public TileObjectView, public ITileObjectViewDecorator {
public:
    void OnParentSpawned(TileObjectView& view) override;

private:
    // Lies under the cells around it, so it is there only on a grid.
    engine::Ref<engine::SceneObject> m_rim;
    BOOST_DESCRIBE_CLASS(RotatingWheelTileObjectView, (TileObjectView), (), (), (m_rim))
};

}
