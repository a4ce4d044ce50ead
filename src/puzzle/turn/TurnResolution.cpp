/*
 * Plays out what a shot does to the grid. PlaceBubbles creates the bubbles and SendOffBubbles
 * launches them, then Update is called until it returns true, and End drops what has come loose
 * and opens locks. Begin has to come before the first Update, because the pass counter decides
 * whether the shot's path is still to be dealt with. That counter is shared: the falls in End go
 * on counting where the passes stopped. Rows are numbered downwards, so the "highest" line is the
 * lowest one on the board.
 */
#include "puzzle/turn/TurnResolution.h"
#include "engine/core/SignalHub.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/goals/ScrollLockProgress.h"
#include "puzzle/grid/GameMath.h"
#include "puzzle/objects/blocks/RubberWireTileObject.h"
#include "puzzle/objects/blocks/ScrollLockTileObject.h"
#include "puzzle/playfield/IGridView.h"
#include "puzzle/playfield/Playfield.h"
#include "puzzle/tiles/ExplosionPattern.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "puzzle/turn/PlayerShot.h"
#include <algorithm>

namespace zarn {

namespace {

// After so many passes a turn ends even if something still stirs.
constexpr int MAX_UPDATES_PER_TURN = 21;
// As often can something fall because something else has fallen.
constexpr int MAX_FALLS_PER_TURN = 20;
// These never scroll.
constexpr int FIRST_ROWS = 11;

}

// Both row marks start at the last row, so the first UpdateLinesClearedCount credits the empty
// rows at the bottom. In a grid of 40 rows whose lowest holding row is 30, that is 39 - 30 = 9
// lines. m_grid has to stay declared before them, as they are computed from it.
TurnResolution::TurnResolution(Playfield& playfield, IMatchLogic& matchLogic)
    : m_playfield(playfield)
    , m_grid(playfield.GetGrid())
    , m_matchLogic(matchLogic)
    , m_highestLineY(m_grid.GetHeight() - 1)
    , m_highestOccupiedY(m_grid.GetHeight() - 1)
{
}

std::vector<TileObject*> TurnResolution::PlaceBubbles(const ShotPathResultCollection& shot, Modifiers modifier)
{
    std::vector<TileObject*> bubbles;
    // The copy comes before the loop because the launched bubbles keep pointers to its paths. They
    // must be sent off before m_shot is reset or replaced.
    m_shot = shot;
    for (const ShotPathResult& result : m_shot.GetResults()) {
        const TileObjectSpec spec{.type = result.bubbleType, .pos = result.path.GetHitHex(), .modifier = modifier, .layer = 1};
        TileObject& bubble = m_playfield.GetTileObjectFactory().CreateTileObject(spec, m_grid);
        m_launchedBubbles.push_back({.tileObject = &bubble, .path = &result.path});
        bubbles.push_back(&bubble);
        m_playfield.GetEvents().Created(bubble);
    }
    return bubbles;
}

void TurnResolution::SendOffBubbles()
{
    // With several bubbles, the last of the shot remains set as the launched one, and Update seeks
    // a match around that one alone.
    for (const LaunchedBubble& bubble : m_launchedBubbles) {
        bubble.tileObject->Launch(m_playfield, *bubble.path);
        m_playfield.SetLastLaunchedBubble(bubble.tileObject);
    }
    m_launchedBubbles.clear();
}

// Replaces all events queued so far. ApplyDamageEvents subtracts the remaining health of 0 from
// what the target has by then, so a target with health 3 takes 3.
void TurnResolution::Hammer(TileObject& target) { m_damageEvents.assign(1, {.target = &target, .remainingHealth = 0}); }

// The order matters: path effects come first, the match is reported while its objects are still
// undisposed, then they are disposed, and queued damage follows. The turn also ends at pass 21,
// whether or not something still stirs.
bool TurnResolution::Update(int shotIndex)
{
    if (m_updatesThisTurn == 0)
        UpdatePathObjects();
    m_updatesThisTurn++;

    m_match.Clear();
    // Stays invalid when no match is sought. m_match is empty then, so DisposeMatch measures no
    // distance from it.
    IntVec2 center = GridUtils::InvalidPos;
    // Boosters act in their own way; only Brukk's also matches like a bubble.
    TileObject* placed = m_playfield.GetLastLaunchedBubble();
    if (placed && (!IsBooster(placed->GetTileObjectType()) || placed->GetTileObjectType() == TileObjectType::BrukkBooster)) {
        FindMatch(*placed);
        center = placed->GetTilePos();
    }
    ReportShot(shotIndex);
    DisposeMatch(center);
    ApplyDamageEvents();
    return !UpdatePostCascade() || m_updatesThisTurn >= MAX_UPDATES_PER_TURN;
}

void TurnResolution::UpdatePathObjects()
{
    for (const ShotPathResult& result : m_shot.GetResults())
        for (const PathPoint& point : result.path.GetPathPoints())
            ApplyPathPoint(point);
    // Emptied so that the path strikes once per shot, even if a later turn begins without a new
    // one.
    m_shot.Reset();
}

void TurnResolution::ApplyPathPoint(const PathPoint& point)
{
    TileObject* t = point.collisionObject;
    // A bounce may have its object recorded as an indirect hit. Other events don't fall back on
    // that, and a point without an object does nothing.
    if (point.pathEvent == PathEvent::Bounce && !t)
        t = point.indirectCollisionObject;
    if (!t)
        return;

    switch (point.pathEvent) {
    case PathEvent::DealDamagePassing:
        t->ApplyDamage(m_playfield.GetLastLaunchedBubble(), m_playfield, m_damagePerTirloShot);
        break;
    case PathEvent::DealSecondaryTirloExplosion: {
        // The blast is centred on the object that was struck, not on the bubble. That object takes
        // damage here only if the pattern includes its own cell.
        const std::vector<IntVec2> cells
            = ExplosionPattern::GetPattern(t->GetTilePos(), m_playfield.GetBoosterShotValues().booster1ExplosionStyleSecondary);
        for (TileObject* hit : m_grid.GetTileObjectsAtPositions(cells))
            hit->ApplyDamage(m_playfield.GetLastLaunchedBubble(), m_playfield, m_damagePerTirloShot);
        break;
    }
    case PathEvent::CollectItem:
        t->Dispose(m_playfield, DisposeReasons::Popped);
        break;
    case PathEvent::SnapRubberWire:
        if (auto* wire = dynamic_cast<RubberWireTileObject*>(t))
            wire->RemoveWire(m_playfield);
        break;
    case PathEvent::Bounce:
        // Other things that a bubble bounces off stay where they are.
        if (IsRubberTile(t->GetTileObjectType()))
            t->Dispose(m_playfield, DisposeReasons::Bounce);
        break;
    default:
        break;
    }
}

void TurnResolution::FindMatch(TileObject& placed)
{
    const IntVec2 pos = placed.GetTilePos();
    // A bubble that lies outside the grid or has hit nothing seeks no partners and hurts no
    // neighbours.
    const bool hasLanded = m_grid.IsValidLocation(pos) && placed.GetObjectCollidedWith();
    if (hasLanded)
        m_matchLogic.FindMatchingBubbles(pos, placed.GetTileObjectType(), m_match);
    m_match.Add(placed);
    if (hasLanded)
        m_matchLogic.CheckTileObjectDamageToNeighbours(placed, m_damageEvents);

    if (placed.GetModifier() == Modifiers::KaldoBooster) {
        const BoosterShotValues& values = m_playfield.GetBoosterShotValues();
        for (TileObject* t : m_grid.GetTileObjectsAtPositions(values.GetExplosionPattern(pos, Modifiers::KaldoBooster)))
            t->ApplyDamage(&placed, m_playfield, values.booster2ExplosionDamage);
    }
    if (placed.GetTileObjectType() == TileObjectType::RainbowBubble)
        m_playfield.GetSignals().Get<GameSignals::RainbowBoosterCompleted>().Dispatch();
    // Update comes here again in later passes with the same bubble. Without its collision it no
    // longer counts as landed, so partners and neighbours are not searched for twice.
    placed.ForgetObjectCollidedWith();
}

// Sent in every pass, also without a match: then with 0 items and a default centre.
void TurnResolution::ReportShot(int shotIndex)
{
    engine::Vec2 center;
    if (!m_match.empty()) {
        engine::Vec2 sum;
        for (const TileObject* t : m_match)
            if (t->GetHealth() <= 1)
                sum += engine::Vec2{static_cast<float>(t->GetTileX()), static_cast<float>(t->GetTileY())};
        const engine::Vec2 cell = sum / static_cast<float>(m_match.size());
        center
            = GridUtils::HexToCoord({GameMath::RoundToInt(cell.x), GameMath::RoundToInt(cell.y)}) + m_playfield.GetGridView().GetGlobalSpaceOffset();
    }
    m_playfield.GetSignals().Get<GameSignals::PlayerShotResultCalculated>().Dispatch(
        {.shotIndex = shotIndex, .matchedItems = static_cast<int>(m_match.size()), .centerOfItems = center});
}

void TurnResolution::DisposeMatch(IntVec2 center)
{
    for (TileObject* t : m_match) {
        t->SetDistanceFromDamageSource(GridUtils::Distance(t->GetTilePos(), center));
        // Something with health 3 loses 1 and stays on the grid; with health 1 it is disposed of
        // as matched.
        if (t->GetHealth() > 1)
            t->ApplyDamage(m_playfield.GetLastLaunchedBubble(), m_playfield, 1);
        else
            t->Dispose(m_playfield, DisposeReasons::Matched);
    }
}

void TurnResolution::ApplyDamageEvents()
{
    // An event names the health to be left, not the damage. With health 3 and 1 to remain, the
    // damage is 2; if an explosion has already brought it to 0, 0 - 1 is raised to 0.
    for (const DamageEvent& event : m_damageEvents) {
        event.target->SetDistanceFromDamageSource(1);
        // Explosions may have done more already, which must not be given back.
        const int damage = std::max(event.target->GetHealth() - event.remainingHealth, 0);
        event.target->ApplyDamage(m_playfield.GetLastLaunchedBubble(), m_playfield, damage);
    }
    m_damageEvents.clear();
}

bool TurnResolution::UpdatePostCascade()
{
    bool hasStirred = false;
    // No early way out: each living object gets its update in this pass, even after another has
    // stirred.
    for (TileObject* t : m_grid.GetTileObjects())
        if (t->IsAlive() && t->UpdatePostCascade(m_playfield))
            hasStirred = true;
    return hasStirred;
}

// After 5 passes the inner loop counts from 5 up to 20 at most. Even with the count used up, each
// round of the outer loop still looks for falling objects once. Cleanup waits until the end, since
// the steps before it still walk the grid and skip disposed objects by their flag.
void TurnResolution::End()
{
    // What an open lock no longer holds falls as well, and may open the next one.
    do
        while (RemoveDisconnectedAndFloatingObjects() && m_updatesThisTurn < MAX_FALLS_PER_TURN)
            m_updatesThisTurn++;
    while (OpenScrollLocks());
    m_grid.Cleanup();
}

bool TurnResolution::RemoveDisconnectedAndFloatingObjects()
{
    m_fallingObjects.clear();
    m_matchLogic.FindDisconnectedObjects(m_fallingObjects, std::min(m_playfield.GetCurrentScrollLockBorderLineY(), m_highestLineY));
    for (TileObject* t : m_fallingObjects)
        t->Dispose(m_playfield, DisposeReasons::Disconnected);
    // Has to come before the rows are chosen, because it renews both row marks used below.
    UpdateLinesClearedCount();
    // What hangs in the air below everything else leaves as the level scrolls on.
    const TileObject* lock = m_grid.GetBottomMostScrollLock();
    const int rowsThatStay = lock ? lock->GetTileY() + ScrollLockTileObject::ROWS_IN_SIGHT + 1 : FIRST_ROWS;
    // Without a lock, a holding row 14 and an occupied row 18 make rows 15 to 18 fall. With the
    // holding row at 6 it begins at 11 instead. These objects don't count in the result, which
    // speaks of m_fallingObjects alone.
    DisconnectRows(std::max(m_highestLineY + 1, rowsThatStay), m_highestOccupiedY);
    return !m_fallingObjects.empty();
}

// Both ends are included, and a start beyond the end does nothing. The width is asked for row by
// row.
void TurnResolution::DisconnectRows(int startY, int endY)
{
    for (int y = startY; y <= endY; y++)
        for (int x = 0; x < m_grid.GetRowWidth(y); x++) {
            TileObject* t = m_grid.GetTileObjectAtPosition({x, y});
            if (!t || t->IsDisposed())
                continue;
            if (t->GetTileObjectType() == TileObjectType::FloatingCollectible)
                m_playfield.GetGridView().OnCollectibleDropped(*t);
            t->Dispose(m_playfield, DisposeReasons::Disconnected);
        }
}

// What a wheel has carried above its lock can only be hit when the lock is open. It is still to be done then.
bool TurnResolution::HasGoalInReach(const ScrollLockProgress& lock) const
{
    // The start row itself counts: for a lock in row 10 whose rows begin at 11, a goal in row 11
    // keeps it shut and one in row 10 does not.
    return std::ranges::any_of(m_grid.GetTileObjects(),
        [&lock](const TileObject* t) { return t->IsAlive() && lock.IsMatchingGoalType(*t) && t->GetTileY() >= lock.GetStartY(); });
}

// Opens locks from the bottom up until one still has a goal in reach. The loop relies on a
// disposed lock no longer being found as the bottom-most. True if at least one opened, even when
// the next stays shut.
bool TurnResolution::OpenScrollLocks()
{
    bool hasOpened = false;
    TileObject* lowest = m_grid.GetBottomMostScrollLock();
    for (; lowest; lowest = m_grid.GetBottomMostScrollLock()) {
        // A lock without a goal must not stop the level for good.
        const ScrollLockProgress* progress = lowest->AsScrollLock()->GetProgress();
        if (progress && HasGoalInReach(*progress))
            break;
        lowest->Dispose(m_playfield, DisposeReasons::Cleared);
        // The progress belongs to ZarnGameLogic, not to the lock, so it can still be read after
        // the lock is disposed of.
        if (progress)
            DisconnectRows(progress->GetStartY(), progress->GetEndY());
        hasOpened = true;
    }
    UpdateLinesClearedCount();
    return hasOpened;
}

void TurnResolution::UpdateLinesClearedCount()
{
    int lowestLine = 0;
    m_highestOccupiedY = 0;
    for (const TileObject* t : m_grid.GetTileObjects()) {
        if (t->IsDisposed())
            continue;
        m_highestOccupiedY = std::max(m_highestOccupiedY, t->GetTileY());
        if (KeepsLevelFromProgressing(t->GetTileObjectType()))
            lowestLine = std::max(lowestLine, t->GetTileY());
    }
    // Moving from row 20 to row 14 adds 6 lines. If something that holds the level turns up
    // further down, the difference is negative and the count goes back. With nothing left to hold
    // it, row 0 is taken.
    m_playfield.SetLinesCleared(m_playfield.GetLinesCleared() + m_highestLineY - lowestLine);
    m_highestLineY = lowestLine;
}

}
