/*
 * Sends a collected tile's own view along with the light to the target, enlarged and drawn over
 * the grid, and disposes of it on arrival. Without a view only the light flies.
 */
#include "gridview/actions/gains/GoalCollectedAction.h"
#include "engine/draw/ILayered.h"
#include "engine/scene/ClipPlayer.h"
#include "foundation/scene/SortingLayerSetter.h"
#include "gridview/GridView.h"
#include "gridview/TileObjectView.h"
#include "presentation/effects/GameFxPools.h"
#include "puzzle/playfield/TileObject.h"

using namespace engine;

namespace zarn {

static const ClipName FLY_UP("FLY_UP");

void GoalCollectedAction::OnStart()
{
    if (TileObjectView* view = GetView()) {
        view->SpawnDestroyEffect(TileObjectView::DestroyEffectStyle::None);
        if (ClipPlayer* animation = view->GetAnimation(); animation && animation->HasClip(FLY_UP))
            animation->Play(FLY_UP);
        // The view may be drawn in several parts, and each one has its own layer to be raised.
        for (ILayered* drawn : view->GetObject().GetAllInChildren<ILayered>())
            drawn->SetLayer(static_cast<int>(SortingLayer::FlyOverGrid));
        view->ChangeSize(view->GetNormalScale() * 1.5F, {.seconds = 0.5F});
        GetGridView().GetFxPools().SpawnScoreSprite(view->GetTileObject()->GetScore(), view->GetObject().GetWorldPosition());
    }
    // Further out than what else is gained, and to the other side.
    Fly({.bend = -0.3F, .options = {.seconds = DURATION, .easing = Easing::InExpo}});
}

// The tween calls this through the base class. The arc's start was stored before the flight, so
// moving the view does not shift it.
void GoalCollectedAction::ShowAt(Vec2 place)
{
    AnimatedGainingAction::ShowAt(place);
    if (TileObjectView* view = GetView())
        view->GetObject().SetWorldPosition(place);
}

// The view is disposed of before the base signals the end of the animation and returns the light.
void GoalCollectedAction::OnComplete()
{
    if (TileObjectView* view = GetView())
        view->HandleDisposed();
    AnimatedGainingAction::OnComplete();
}

}
