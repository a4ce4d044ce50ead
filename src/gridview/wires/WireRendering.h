#pragma once
#include "engine/scene/Component.h"
#include "gridview/ITileObjectViewDecorator.h"

namespace zarn {

// A post that is joined to others of its group by a beam or a band. These follow it wherever it moves.
class WireRendering : public engine::Component, public ITileObjectViewDecorator {
public:
    void OnParentDespawned(TileObjectView& view) override { MarkGroup(view); }
    void OnStartRelocation(TileObjectView& view, IntVec2 start, IntVec2 destination) override;
    void OnEndRelocation(TileObjectView& view) override;

protected:
    BOOST_DESCRIBE_CLASS(WireRendering, (Component), (), (), ())

private:
    void OnUpdate() override;
    static void MarkGroup(const TileObjectView& view);

    // None while it stands still.
    engine::Ref<TileObjectView> m_movingView;
};

}
