/*
 * Adds gum to a bubble's flight. FirePathEvent lets the base class show the event first, then
 * takes the explosion pattern around a secondary explosion or around the bubble's last cell and
 * dispatches SpawnBubbleGum for the tiles in it. After the final pattern the bubble itself is
 * hidden.
 */
#include "gridview/actions/shots/BubbleGumBubbleShotAction.h"
#include "gridview/GridView.h"
#include "gridview/GridViewSignals.h"
#include "gridview/TileObjectView.h"
#include "puzzle/playfield/Playfield.h"
#include "puzzle/tiles/ExplosionPattern.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"

namespace zarn {

static constexpr float SECONDS_TO_SEE_THE_GUM = 1;

BubbleGumBubbleShotAction::BubbleGumBubbleShotAction(
    TileObjectView& view, const ShotPath& path, const ZarnScoringConfig& scoring, ShotLaunchReason reason)
    : BubbleShotAction(view, path, scoring, reason)
{
    // Only the duration grows, not the flight time: with a flight of 0.8 seconds the bubble still
    // lands after 0.8, but the duration is 1.8.
    SetDuration(GetFlightTime() + SECONDS_TO_SEE_THE_GUM);
}

void BubbleGumBubbleShotAction::FirePathEvent(const PathPoint& point)
{
    BubbleShotAction::FirePathEvent(point);
    const BoosterShotValues& values = GetGridView().GetPlayfield().GetBoosterShotValues();
    if (point.pathEvent == PathEvent::DealSecondaryTirloExplosion && point.collisionObject)
        SpawnBubbleOnItemsInPositions(ExplosionPattern::GetPattern(point.collisionObject->GetTilePos(), values.booster1ExplosionStyleSecondary));
    TileObjectView* bubble = GetView();
    if (point.pathEvent != PathEvent::End || !bubble || !bubble->GetTileObject())
        return;
    const IntVec2 cell = bubble->GetTileObject()->GetTilePos();
    // A bubble that ends outside the grid has no cell to spread gum from.
    if (!GetGridView().GetGameGrid().IsValidLocation(cell))
        return;
    SpawnBubbleOnItemsInPositions(ExplosionPattern::GetPattern(cell, values.booster1ExplosionStyle));
    bubble->GetObject().SetActive(false);
}

void BubbleGumBubbleShotAction::SpawnBubbleOnItemsInPositions(const std::vector<IntVec2>& explosionPattern)
{
    for (const IntVec2 cell : explosionPattern) {
        // The rules have cleared away already what the player still sees.
        TileObject* t = GetGridView().GetGameGrid().GetStillExistingOrPreviouslyRemovedTileObjectAtPosition(cell);
        // No object and no view both mean that nothing is covered in this cell. Otherwise the view
        // has to be nearer to the cell's place than one HexSize.
        const TileObjectView* view = t ? GridView::GetView(*t) : nullptr;
        // A pest that flees to there from the explosion is still elsewhere, and would wear the gum for good.
        const bool isThere = view && Distance(view->GetObject().GetPosition(), TileObjectView::GetTileObjectViewPosition(cell)) < GridUtils::HexSize;
        if (isThere && !IsPortalType(t->GetTileObjectType()))
            GetGridView().Dispatch<GameSignals::SpawnBubbleGum>(*t);
    }
}

}
