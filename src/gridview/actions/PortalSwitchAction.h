/*
 * Declares one resizing action and two fixed uses of it, which differ only in their scale and
 * time.
 */
#pragma once
#include "gridview/actions/TweenAction.h"

namespace zarn {

// A portal opens or closes: its view grows or shrinks.
class PortalSwitchAction : public TweenAction {
protected:
    // The scale is the final one and not a factor on the view's normal scale: 1 for open, 0 for
    // closed.
    PortalSwitchAction(TileObjectView& view, float scale, float seconds);

private:
    void OnStart() override;

    float m_scale;
    float m_seconds;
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
