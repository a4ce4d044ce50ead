#pragma once
#include "engine/core/Tween.h"
#include "gridview/GridObjectAction.h"

namespace zarn {

// Begins a tween when it starts, and lasts as long as that.
class TweenAction : public GridObjectAction {
public:
    using GridObjectAction::GridObjectAction;

    void Update(float seconds) override;
    void Destroy() override { m_tween.Cancel(); }

protected:
    void LastAsLongAs(engine::Tween tween) { m_tween = tween; }

private:
    engine::Tween m_tween;
};

}
