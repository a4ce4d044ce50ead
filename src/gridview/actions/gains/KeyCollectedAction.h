#pragma once
#include "foundation/IntVec2.h"
#include "gridview/actions/gains/GoalCollectedAction.h"
#include <optional>

namespace zarn {

class GameGrid;
class ScrollLockGoalCounter;

// A key flies to its lock, which then asks for one less.
class KeyCollectedAction : public GoalCollectedAction {
public:
    // Of a tile that counts for one of the grid's locks.
    KeyCollectedAction(TileObjectView& view, const GameGrid& grid);

private:
    void OnComplete() override;
    engine::Vec2 GetTargetLocation() const override;

    std::optional<IntVec2> m_lockCell;
    engine::Ref<ScrollLockGoalCounter> m_counter;
    int m_newCount = 0;
};

}
