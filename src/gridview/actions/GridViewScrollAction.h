#pragma once
#include "engine/core/Tween.h"
#include "gridview/GridObjectAction.h"

namespace zarn {

// The grid comes down until this row stands on the bottom line, and the scenery with it.
class GridViewScrollAction : public GridObjectAction {
public:
    explicit GridViewScrollAction(int firstEmptyRow);

    void Update(float seconds) override;
    void Destroy() override { m_scrolling.Cancel(); }

private:
    void OnStart() override;
    void OnComplete() override;

    int m_firstEmptyRow;
    engine::Tween m_scrolling;
};

}
