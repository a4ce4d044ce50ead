#pragma once
#include "gridview/GridObjectAction.h"
#include "puzzle/tiles/TileObjectType.h"

namespace zarn {

// A tile takes another color before it bursts: a view of that color lies in its place for a while.
class RecoloredAction : public GridObjectAction {
public:
    RecoloredAction(TileObjectView* view, TileObjectType changeToType);

    void Update(float seconds) override;

private:
    void OnStart() override;
    void OnComplete() override;
    void ShowNewColor(TileObjectView& former);

    TileObjectType m_changeToType;
    engine::Ref<TileObjectView> m_recolored;
    float m_elapsed = 0;
};

}
