#pragma once
#include "engine/scene/Component.h"
#include "gridview/ITileObjectViewDecorator.h"

namespace zarn {

// Something around a tile that the first blow takes away, and its fall or end too.
class DestroyOnDamageDecorator : public engine::Component, public ITileObjectViewDecorator {
public:
    void OnObjectHit(TileObjectView& view) override { DestroyIfPresent(view); }
    void OnSpawnDamageEffect(TileObjectView& view) override { DestroyIfPresent(view); }
    void OnParentDisconnected(TileObjectView& view) override { DestroyIfPresent(view); }
    void OnSpawnDestroyEffect(TileObjectView& view) override { DestroyIfPresent(view); }

protected:
    virtual void DestroyIfPresent(TileObjectView& view) = 0;

    BOOST_DESCRIBE_CLASS(DestroyOnDamageDecorator, (Component), (), (), ())
};

}
