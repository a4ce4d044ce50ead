#pragma once
#include "engine/core/Tween.h"
#include "gridview/GridObjectAction.h"

namespace zarn {

// A portal opens or closes: its view grows or shrinks.
class PortalSwitchAction : public GridObjectAction {
public:
    void Update(float seconds) override;
    void Destroy() override { m_tween.Cancel(); }

protected:
    PortalSwitchAction(TileObjectView& view, float scale, float seconds);

private:
    void OnStart() override;

    float m_scale;
    float m_seconds;
    engine::Tween m_tween;
};

class ActivatedAction : public PortalSwitchAction {
public:
    explicit ActivatedAction(TileObjectView& view)
        : PortalSwitchAction(view, 1, 0.2F)
    {
    }
};

class DeActivatedAction : public PortalSwitchAction {
public:
    explicit DeActivatedAction(TileObjectView& view)
        : PortalSwitchAction(view, 0, 0.4F)
    {
    }
};

}
