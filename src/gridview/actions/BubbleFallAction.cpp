/*
 * Moves a tile's view along a quadratic curve from where it is to the drain height, turning it on
 * the way, and disposes of it at the end. OnStart draws the curve, duration and rotation at random
 * once; Update only evaluates them, so the path is fixed from the start.
 */
#include "gridview/actions/BubbleFallAction.h"
#include "gridview/GridView.h"
#include "gridview/TileObjectView.h"
#include "presentation/effects/GameFxPools.h"
#include "puzzle/playfield/GameGrid.h"
#include "puzzle/playfield/TileObject.h"
#include <cmath>

using namespace engine;

namespace zarn {

BubbleFallAction::BubbleFallAction(TileObjectView& view, float drainY)
    : GridObjectAction(&view)
    , m_drainY(drainY)
{
}

void BubbleFallAction::OnStart()
{
    TileObjectView* view = GetView();
    if (!view)
        return;
    Random& random = GetGridView().GetRuntime().GetRandom();
    const float aside = random.Range(-3.0F, 3.0F);
    m_from = view->GetObject().GetWorldPosition();
    m_control = m_from + Vec2{aside, random.Range(1.0F, 4.0F)};
    // With twice the aside of the control point, x advances evenly as from.x + 2 * aside * way,
    // while y first rises and then falls.
    m_to = {m_from.x + 2 * aside, m_drainY};
    m_duration = random.Range(0.7F, 1.4F);
    // From 350 degrees to a drawn 10, the remainder is 20 and not -340, so the turn ends at 370.
    m_fromRotation = view->GetObject().GetRotation();
    // The shorter way round.
    m_toRotation = m_fromRotation + std::remainder(random.Range(-40.0F, 40.0F) - m_fromRotation, 360.0F);

    GetGridView().PostAudioEvent("sfx/gameplay/bubble_fall");
    view->OnDisconnected();
    GetGridView().GetFxPools().SpawnScoreSprite(view->GetTileObject()->GetScore(), m_from);
    if (view->GetConfig().spawnDestroyEffectWhenFalling)
        view->SpawnDestroyEffect(TileObjectView::DestroyEffectStyle::None);
}

void BubbleFallAction::Update(float seconds)
{
    m_elapsed += seconds;
    TileObjectView* view = GetView();
    if (!view || m_elapsed >= m_duration)
        return Complete();
    const float way = m_elapsed / m_duration;
    view->GetObject().SetWorldPosition(TurnBackAtSides(Lerp(Lerp(m_from, m_control, way), Lerp(m_control, m_to, way), way)));
    view->GetObject().SetRotation(Lerp(m_fromRotation, m_toRotation, way));
}

// Shots turn there, too. In a wide window one sees what is behind them.
Vec2 BubbleFallAction::TurnBackAtSides(Vec2 place) const
{
    // Folds x like a mirror into the range from left to left + width. With a width of 10, a place
    // 11 to the right of left lands at 9, and one 2 to the left of it lands 2 to the right.
    const float left = GetGridView().GetGlobalSpaceOffset().x;
    const float width = GridUtils::HexToCoord({GetGridView().GetGameGrid().GetWidth() - 1, 0}).x;
    return {left + std::abs(std::remainder(place.x - left, 2 * width)), place.y};
}

void BubbleFallAction::OnComplete()
{
    if (TileObjectView* view = GetView())
        view->HandleDisposed();
}

}
