/*
 * Flies a collected key to the lock it counts for and updates that lock's counter when it lands.
 * The constructor looks the lock up once and keeps its cell, its counter if it has a view, and the
 * count to show. The flight and the landing work from these stored values alone.
 */
#include "gridview/actions/gains/KeyCollectedAction.h"
#include "engine/core/Log.h"
#include "engine/ui/Text.h"
#include "foundation/signals/AnimatedlyGainableType.h"
#include "gridview/GridView.h"
#include "gridview/TileObjectView.h"
#include "gridview/views/ScrollLockGoalCounter.h"
#include "puzzle/goals/ScrollLockProgress.h"
#include "puzzle/objects/blocks/ScrollLockTileObject.h"
#include "puzzle/playfield/GameGrid.h"

using namespace engine;

namespace zarn {

KeyCollectedAction::KeyCollectedAction(TileObjectView& view, const GameGrid& grid)
    : GoalCollectedAction(view, AnimatedlyGainableType::ScrollLockKey)
{
    TileObject* lock = grid.FindScrollLock(view.GetTileObject()->GetLockId());
    if (!lock) {
        LogError("Tile object " + view.GetObject().GetName() + " is not a lock goal");
        return;
    }
    m_lockCell = lock->GetTilePos();
    // One that lies far above the screen has no view yet.
    if (const TileObjectView* lockView = GridView::GetView(*lock))
        m_counter = lockView->GetObject().Get<ScrollLockGoalCounter>();
    // Others of this turn may count on before this one arrives.
    if (const ScrollLockProgress* progress = lock->AsScrollLock()->GetProgress())
        m_newCount = progress->GetCurrentCollected();
}

// The counter decides where the key goes. Without one, the cell's place within the grid is shifted
// by the grid's offset in the world, and a key without a lock flies to the origin.
Vec2 KeyCollectedAction::GetTargetLocation() const
{
    if (m_counter)
        return m_counter->GetTargetLocation();
    return m_lockCell ? TileObjectView::GetTileObjectViewPosition(*m_lockCell) + GetGridView().GetGlobalSpaceOffset() : Vec2();
}

void KeyCollectedAction::OnComplete()
{
    if (TileObjectView* view = GetView())
        view->SpawnDestroyEffect(TileObjectView::DestroyEffectStyle::Collected);
    GoalCollectedAction::OnComplete();
    if (m_counter)
        m_counter->SetCount(m_newCount);
}

}
