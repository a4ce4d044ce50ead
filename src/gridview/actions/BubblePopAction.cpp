/*
 * Bursts a tile's view on the first update that finds one, waits until its duration is over and
 * then disposes of it.
 */
#include "gridview/actions/BubblePopAction.h"
#include "engine/scene/ClipPlayer.h"
#include "gridview/GridView.h"
#include "gridview/TileObjectView.h"
#include "presentation/effects/GameFxPools.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/playfield/TileObject.h"

namespace zarn {

// It is gone before its shards have spread.
static constexpr float DURATION = 0.1F;

// A view with a dispose animation stays for the time its config gives, so that the clip can be
// seen; others go after the short DURATION.
BubblePopAction::BubblePopAction(TileObjectView& view)
    : GridObjectAction(&view)
    , m_duration(view.GetConfig().HasDisposeAnimation() ? view.GetConfig().disposeDuration : DURATION)
{
}

void BubblePopAction::Update(float seconds)
{
    // The exchange is reached only with a view, so the burst is not used up without one and never
    // repeats. It comes before the time check, so even a first step longer than the duration shows
    // it.
    if (TileObjectView* view = GetView(); view && !std::exchange(m_hasBurst, true))
        Burst(*view);
    m_elapsed += seconds;
    if (m_elapsed >= m_duration)
        Complete();
}

void BubblePopAction::Burst(TileObjectView& view)
{
    view.SpawnDestroyEffect(TileObjectView::DestroyEffectStyle::None);
    const TileObjectViewConfig& config = view.GetConfig();
    if (config.cameraShakeWhenDestroyed)
        GetGridView().Dispatch<GameSignals::CameraShake>(config.cameraShakeMagnitude);
    if (config.HasDisposeAnimation() && view.GetAnimation())
        view.GetAnimation()->Play(config.disposeAnimationName);
    GetGridView().GetFxPools().SpawnScoreSprite(view.GetTileObject()->GetScore(), view.GetObject().GetWorldPosition());
}

void BubblePopAction::OnComplete()
{
    if (TileObjectView* view = GetView())
        view->HandleDisposed();
}

}
