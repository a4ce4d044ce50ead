/*
 * Works out which cells each shot result would affect and highlights them. For every result,
 * Preview gathers cells from explosions or from the tiles on the path, adds collected items, and
 * then asks the match logic what would be removed because of them. The highlights of all results
 * add up, as they are hidden just once at the start of an update, while m_affectedPositions is
 * rebuilt for each result.
 */
#include "level/previews/DamagePreviewHandler.h"
#include "level/effects/GridHighlighting.h"
#include "puzzle/grid/GridUtils.h"
#include "puzzle/playfield/TileObject.h"
#include "puzzle/shot/IShotPathCalculator.h"
#include "puzzle/tiles/ExplosionPattern.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "puzzle/turn/ZarnGameLogic.h"

namespace zarn {

void DamagePreviewHandler::UpdateShotPreview()
{
    HideAllPreviewEffects();
    const IShotPathCalculator& calculator = GetLogic().GetShotCalculator();
    // A path that hits nothing is left out, unless the calculator checks multiple targets.
    for (const ShotPathResult& result : calculator.GetOutput().GetResults())
        if (result.path.HitSomething() || calculator.CheckMultiple())
            Preview(result);
}

void DamagePreviewHandler::Preview(const ShotPathResult& result)
{
    ZarnGameLogic& logic = GetLogic();
    const IShotPathCalculator& calculator = logic.GetShotCalculator();
    const IntVec2 placed = result.path.GetHitHex();
    // Emptied per result, or the cells of one bubble would count for the next one's removals.
    m_affectedPositions.clear();
    if (calculator.UseExplosionPattern())
        AddExplosions(result, placed);
    else
        AddTilesOnPath(result);
    // These cells are only highlighted. They do not enter m_affectedPositions, so they have no
    // part in the removals worked out below.
    if (const BoosterShotValues& values = logic.GetBoosterShotValues(); values.activeModifier == Modifiers::KaldoBooster)
        HighlightLocations(values.GetExplosionPattern(placed, Modifiers::KaldoBooster));
    // Must come before the removal preview, which takes the collected cells along with the others.
    AddCollectedItems(result);
    HighlightLocations(m_affectedPositions);

    // Only a Tirlo booster shot uses the left character's damage per shot; any other bubble deals
    // 1.
    const int damage = IsTirloBooster(result.bubbleType) ? logic.GetCharacters().left.boosterConfig.DamagePerShot : 1;
    HighlightItems(logic.GetMatchLogic().PreviewObjectsToRemove(placed, result.bubbleType, damage, m_affectedPositions));
    // The landing cell is marked on its own, as it need not be among the affected ones. A path may
    // have no landing cell, hence the check.
    if (!calculator.CheckMultiple() && placed != GridUtils::InvalidPos)
        GetHighlighting().HighlightLocation(placed);
}

void DamagePreviewHandler::AddExplosions(const ShotPathResult& result, IntVec2 placed)
{
    const BoosterShotValues& values = GetLogic().GetBoosterShotValues();
    const auto add = [this](const std::vector<IntVec2>& cells) { m_affectedPositions.insert(m_affectedPositions.end(), cells.begin(), cells.end()); };
    // Secondary explosions below are added even when the landing cell lies outside the grid.
    if (GetLogic().GetGrid().IsValidLocation(placed))
        add(values.GetExplosionPattern(placed, result.bubbleType));
    // Each such point explodes around the tile it collided with, not around the landing cell, and
    // in the secondary style.
    for (const PathPoint& point : result.path.GetPathPoints())
        if (point.pathEvent == PathEvent::DealSecondaryTirloExplosion)
            add(ExplosionPattern::GetPattern(point.collisionObject->GetTilePos(), values.booster1ExplosionStyleSecondary));
}

void DamagePreviewHandler::AddTilesOnPath(const ShotPathResult& result)
{
    for (const TileObject* t : result.path.GetTilesFromShotPath()) {
        m_affectedPositions.push_back(t->GetTilePos());
        // This tile covers two cells, its own and the neighbor in its direction, so both are
        // added.
        if (t->GetTileObjectType() == TileObjectType::Rubber2x1)
            m_affectedPositions.push_back(GridUtils::HexNeighbor(t->GetTilePos(), t->GetDirection()));
    }
}

void DamagePreviewHandler::AddCollectedItems(const ShotPathResult& result)
{
    for (const PathPoint& point : result.path.GetPathPoints())
        if (point.pathEvent == PathEvent::CollectItem)
            m_affectedPositions.push_back(point.collisionObject->GetTilePos());
}

void DamagePreviewHandler::HighlightLocations(const std::vector<IntVec2>& cells)
{
    for (const IntVec2 cell : cells)
        GetHighlighting().HighlightLocation(cell);
}

}
