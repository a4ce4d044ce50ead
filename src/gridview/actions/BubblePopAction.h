/*
 * Declares a burst that happens once and then lasts for a set time, with m_hasBurst keeping later
 * updates from repeating it.
 */
#pragma once
#include "gridview/GridObjectAction.h"

namespace zarn {

// A tile bursts where it is.
class BubblePopAction : public GridObjectAction {
public:
    explicit BubblePopAction(TileObjectView& view);

    void Update(float seconds) override;

private:
    void OnComplete() override;
    void Burst(TileObjectView& view);

    float m_duration;
    float m_elapsed = 0;
    bool m_hasBurst = false;
};

}
