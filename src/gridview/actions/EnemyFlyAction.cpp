/*
 * Flies a view to another cell, lifted from the start of the tween until the action completes or
 * is destroyed. The constructor opens the relocation, and OnComplete ends it.
 */
#include "gridview/actions/EnemyFlyAction.h"
#include "gridview/GridView.h"
#include "gridview/TileObjectView.h"

using namespace engine;

namespace zarn {

static constexpr float UNITS_PER_SECOND = 6;

EnemyFlyAction::EnemyFlyAction(TileObjectView& view, IntVec2 from, IntVec2 to)
    : TweenAction(&view)
    , m_to(to)
{
    view.OnStartRelocation(from, to);
}

void EnemyFlyAction::OnStart()
{
    TileObjectView* view = GetView();
    if (!view)
        return Complete();
    view->SetLifted(true);
    GetGridView().PostAudioEvent("sfx/gameplay/enemy_fly");
    const Vec2 to = TileObjectView::GetTileObjectViewPosition(m_to);
    // The time grows with the distance, which keeps the average speed the same: 3 units take 0.5
    // seconds.
    const float seconds = Distance(view->GetObject().GetPosition(), to) / UNITS_PER_SECOND;
    LastAsLongAs(view->MoveTo(view->GetObject(), to, {.seconds = seconds, .easing = Easing::InOutQuad}));
}

void EnemyFlyAction::OnComplete()
{
    TileObjectView* view = GetView();
    if (!view)
        return;
    view->SetLifted(false);
    view->OnEndRelocation();
}

// A flight that is stopped early must take back the lift as well, or the view would keep it.
void EnemyFlyAction::Destroy()
{
    TweenAction::Destroy();
    if (TileObjectView* view = GetView())
        view->SetLifted(false);
}

}
