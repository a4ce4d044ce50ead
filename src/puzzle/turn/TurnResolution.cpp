#include "engine/core/SignalHub.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/goals/ScrollLockProgress.h"
#include "puzzle/grid/GameMath.h"
#include "puzzle/objects/blocks/RubberWireTileObject.h"
#include "puzzle/objects/blocks/ScrollLockTileObject.h"
#include "puzzle/playfield/IGridView.h"
#include "puzzle/tiles/ExplosionPattern.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "puzzle/turn/GameLogic.h"
#include "puzzle/turn/PlayerShot.h"
#include <algorithm>

namespace zarn {

namespace {

// As often can something fall because something else has fallen.
constexpr int MAX_FALLS_PER_TURN = 20;
// Without locks, what hangs in the air below everything else leaves as the level scrolls on. The first rows never scroll.
constexpr int ROWS_THAT_STAY = 11;

}

void GameLogic::SendOffBubbles()
{
    for (const LaunchedBubble& bubble : m_launchedBubbles) {
        bubble.tileObject->Launch(*this, *bubble.path);
        SetLastLaunchedBubble(bubble.tileObject);
    }
    m_launchedBubbles.clear();
}

void GameLogic::UpdatePathObjects()
{
    for (const ShotPathResult& result : m_shot.GetResults())
        for (const PathPoint& point : result.path.GetPathPoints())
            ApplyPathPoint(point);
    m_shot.Reset();
}

void GameLogic::ApplyPathPoint(const PathPoint& point)
{
    TileObject* t = point.collisionObject;
    if (point.pathEvent == PathEvent::Bounce && !t)
        t = point.indirectCollisionObject;
    if (!t)
        return;

    switch (point.pathEvent) {
    case PathEvent::DealDamagePassing:
        t->ApplyDamage(GetLastLaunchedBubble(), *this, m_damagePerTirloShot);
        break;
    case PathEvent::DealSecondaryTirloExplosion: {
        const std::vector<IntVec2> cells = ExplosionPattern::GetPattern(t->GetTilePos(), GetBoosterShotValues().booster1ExplosionStyleSecondary);
        for (TileObject* hit : GetGrid().GetTileObjectsAtPositions(cells))
            hit->ApplyDamage(GetLastLaunchedBubble(), *this, m_damagePerTirloShot);
        break;
    }
    case PathEvent::CollectItem:
        t->Dispose(*this, DisposeReasons::Popped);
        break;
    case PathEvent::SnapRubberWire:
        if (auto* wire = dynamic_cast<RubberWireTileObject*>(t))
            wire->RemoveWire(*this);
        break;
    case PathEvent::Bounce:
        if (IsRubberTile(t->GetTileObjectType()))
            t->Dispose(*this, DisposeReasons::Bounce);
        break;
    default:
        break;
    }
}

bool GameLogic::UpdateObjects()
{
    m_match.Clear();
    IntVec2 center = GridUtils::InvalidPos;
    // Boosters act in their own way; only Brukk's also matches like a bubble.
    TileObject* placed = GetLastLaunchedBubble();
    if (placed && (!IsBooster(placed->GetTileObjectType()) || placed->GetTileObjectType() == TileObjectType::BrukkBooster)) {
        FindMatch(*placed);
        center = placed->GetTilePos();
    }
    ReportShot();
    DisposeMatch(center);
    ApplyDamageEvents();
    return !UpdatePostCascade();
}

void GameLogic::FindMatch(TileObject& placed)
{
    const IntVec2 pos = placed.GetTilePos();
    const bool hasLanded = GetGrid().IsValidLocation(pos) && placed.GetObjectCollidedWith();
    if (hasLanded)
        m_matchLogic->FindMatchingBubbles(pos, placed.GetTileObjectType(), m_match);
    m_match.Add(placed);
    if (hasLanded)
        m_matchLogic->CheckTileObjectDamageToNeighbours(placed, m_damageEvents);

    if (placed.GetModifier() == Modifiers::KaldoBooster) {
        const BoosterShotValues& values = GetBoosterShotValues();
        for (TileObject* t : GetGrid().GetTileObjectsAtPositions(values.GetExplosionPattern(pos, Modifiers::KaldoBooster)))
            t->ApplyDamage(&placed, *this, values.booster2ExplosionDamage);
    }
    if (placed.GetTileObjectType() == TileObjectType::RainbowBubble)
        GetSignals().Get<GameSignals::RainbowBoosterCompleted>().Dispatch();
    placed.ForgetObjectCollidedWith();
}

void GameLogic::ReportShot()
{
    engine::Vec2 center;
    if (!m_match.empty()) {
        engine::Vec2 sum;
        for (const TileObject* t : m_match)
            if (t->GetHealth() <= 1)
                sum += engine::Vec2{static_cast<float>(t->GetTileX()), static_cast<float>(t->GetTileY())};
        const engine::Vec2 cell = sum / static_cast<float>(m_match.size());
        center = GridUtils::HexToCoord({GameMath::RoundToInt(cell.x), GameMath::RoundToInt(cell.y)}) + GetGridView().GetGlobalSpaceOffset();
    }
    GetSignals().Get<GameSignals::PlayerShotResultCalculated>().Dispatch(
        {.shotIndex = m_winCondition->GetTurnsUsed(), .matchedItems = static_cast<int>(m_match.size()), .centerOfItems = center});
}

void GameLogic::DisposeMatch(IntVec2 center)
{
    for (TileObject* t : m_match) {
        t->SetDistanceFromDamageSource(GridUtils::Distance(t->GetTilePos(), center));
        if (t->GetHealth() > 1)
            t->ApplyDamage(GetLastLaunchedBubble(), *this, 1);
        else
            t->Dispose(*this, DisposeReasons::Matched);
    }
}

void GameLogic::ApplyDamageEvents()
{
    for (const DamageEvent& event : m_damageEvents) {
        event.target->SetDistanceFromDamageSource(1);
        // Explosions may have done more already, which must not be given back.
        const int damage = std::max(event.target->GetHealth() - event.remainingHealth, 0);
        event.target->ApplyDamage(GetLastLaunchedBubble(), *this, damage);
    }
    m_damageEvents.clear();
}

bool GameLogic::UpdatePostCascade()
{
    bool hasStirred = false;
    for (TileObject* t : GetGrid().GetTileObjects())
        if (t->IsAlive() && t->UpdatePostCascade(*this))
            hasStirred = true;
    return hasStirred;
}

void GameLogic::RoundEnd()
{
    // What an open lock no longer holds falls as well, and may open the next one.
    do
        while (RemoveDisconnectedAndFloatingObjects() && m_updatesThisTurn < MAX_FALLS_PER_TURN)
            m_updatesThisTurn++;
    while (OpenScrollLocks());
    GetGrid().Cleanup();
    UpdateAvailableBubbleTypes();
    SetState(State::Idle);
}

bool GameLogic::RemoveDisconnectedAndFloatingObjects()
{
    m_fallingObjects.clear();
    m_matchLogic->FindDisconnectedObjects(m_fallingObjects, std::min(GetCurrentScrollLockBorderLineY(), m_highestLineY));
    for (TileObject* t : m_fallingObjects)
        t->Dispose(*this, DisposeReasons::Disconnected);
    UpdateLinesClearedCount();
    if (GetGrid().GetScrollLocks().empty())
        DisconnectRows(std::max(m_highestLineY + 1, ROWS_THAT_STAY), m_highestOccupiedY);
    return !m_fallingObjects.empty();
}

void GameLogic::DisconnectRows(int startY, int endY)
{
    for (int y = startY; y <= endY; y++)
        for (int x = 0; x < GetGrid().GetRowWidth(y); x++) {
            TileObject* t = GetGrid().GetTileObjectAtPosition({x, y});
            if (!t || t->IsDisposed())
                continue;
            if (t->GetTileObjectType() == TileObjectType::FloatingCollectible)
                GetGridView().OnCollectibleDropped(*t);
            t->Dispose(*this, DisposeReasons::Disconnected);
        }
}

// What a wheel has carried above its lock can only be hit when the lock is open. It is still to be done then.
bool GameLogic::HasGoalInReach(const ScrollLockProgress& lock) const
{
    return std::ranges::any_of(GetGrid().GetTileObjects(),
        [&lock](const TileObject* t) { return t->IsAlive() && lock.IsMatchingGoalType(*t) && t->GetTileY() >= lock.GetStartY(); });
}

bool GameLogic::OpenScrollLocks()
{
    bool hasOpened = false;
    TileObject* lowest = GetGrid().GetBottomMostScrollLock();
    for (; lowest; lowest = GetGrid().GetBottomMostScrollLock()) {
        // A lock without a goal must not stop the level for good.
        const ScrollLockProgress* progress = lowest->AsScrollLock()->GetProgress();
        if (progress && HasGoalInReach(*progress))
            break;
        lowest->Dispose(*this, DisposeReasons::Cleared);
        if (progress)
            DisconnectRows(progress->GetStartY(), progress->GetEndY());
        hasOpened = true;
    }
    UpdateLinesClearedCount();
    return hasOpened;
}

void GameLogic::UpdateLinesClearedCount()
{
    int lowestLine = 0;
    m_highestOccupiedY = 0;
    for (const TileObject* t : GetGrid().GetTileObjects()) {
        if (t->IsDisposed())
            continue;
        m_highestOccupiedY = std::max(m_highestOccupiedY, t->GetTileY());
        if (KeepsLevelFromProgressing(t->GetTileObjectType()))
            lowestLine = std::max(lowestLine, t->GetTileY());
    }
    SetLinesCleared(GetLinesCleared() + m_highestLineY - lowestLine);
    m_highestLineY = lowestLine;
}

void GameLogic::UpdateAvailableBubbleTypes()
{
    GetGrid().UpdateColorCount(GetCurrentScrollLockBorderLineY());
    m_catapultFeeder.SetMatchableColours(GetGrid().GetCountsOfColouredBubblesBelowScrollLock());
}

void GameLogic::RemoveAllObjectsAtLevelEnd()
{
    // The player sees all of them go, also those above the screen.
    GetGridView().CreateAllLines();
    for (TileObject* t : GetGrid().GetTileObjects())
        t->Dispose(*this, DisposeReasons::LevelFinished);
}

}
