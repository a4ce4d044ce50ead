#pragma once
#include "foundation/IntVec2.h"
#include "gridview/actions/shots/BubbleShotAction.h"

namespace zarn {

// A bubble of gum covers what lies around the places where it ends or bursts. The turn waits until one has seen that.
class BubbleGumBubbleShotAction : public BubbleShotAction {
public:
    BubbleGumBubbleShotAction(TileObjectView& view, const ShotPath& path, const ZarnScoringConfig& scoring, ShotLaunchReason reason);

private:
    void FirePathEvent(const PathPoint& point) override;
    void SpawnBubbleOnItemsInPositions(const std::vector<IntVec2>& explosionPattern);
};

}
