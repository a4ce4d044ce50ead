#pragma once
#include "gridview/actions/TweenAction.h"

namespace zarn {

// The grid comes down until this row stands on the bottom line, and the scenery with it.
class GridViewScrollAction : public TweenAction {
public:
    explicit GridViewScrollAction(int firstEmptyRow);

private:
    void OnStart() override;
    void OnComplete() override;

    int m_firstEmptyRow;
};

}
