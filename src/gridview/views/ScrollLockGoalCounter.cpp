/*
 * Counts down on a scroll lock what it still needs. On start the target and the current count are
 * taken from the lock's progress; after that SetCount can only raise the count, and the chains go
 * as soon as nothing is missing.
 */
#include "gridview/views/ScrollLockGoalCounter.h"
#include "engine/core/Log.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Text.h"
#include "gridview/TileObjectView.h"
#include "puzzle/goals/ScrollLockProgress.h"
#include "puzzle/objects/blocks/ScrollLockTileObject.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<ScrollLockGoalCounter> TYPE;

void ScrollLockGoalCounter::OnStarted()
{
    const auto* lock = dynamic_cast<const ScrollLockTileObject*>(GetObject().Get<TileObjectView>()->GetTileObject());
    if (!lock)
        return;
    const ScrollLockProgress* progress = lock->GetProgress();
    if (!progress) {
        LogWarning("Invalid scroll lock " + GetObject().GetName() + " present in the grid");
        return Unlock();
    }
    ShowLocked(true);
    // The target has to be known before SetCount, which would otherwise find 0 missing and unlock
    // at once.
    m_totalCount = progress->GetCollectingTarget();
    SetCount(progress->GetCurrentCollected());
}

void ScrollLockGoalCounter::SetCount(int collected)
{
    // Of several keys at once, the last one taken may arrive first.
    m_collected = std::max(m_collected, collected);
    // With a target of 5 and 3 collected, a late call with 2 keeps the 3 and shows x2.
    const int missing = m_totalCount - m_collected;
    m_counter->SetText("x" + std::to_string(missing));
    if (missing <= 0)
        Unlock();
}

void ScrollLockGoalCounter::ShowLocked(bool isLocked)
{
    for (const Ref<SceneObject>& part : m_unlockDeactivateList)
        part->SetActive(isLocked);
}

Vec2 ScrollLockGoalCounter::GetTargetLocation() const { return m_center->GetWorldPosition(); }

}
