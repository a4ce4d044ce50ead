/*
 * Runs a level turn by turn as a state machine. SetState chooses a state, and repeated calls of
 * ConditionalUpdate do one step each: TurnStart leads to ObjectUpdate, where m_resolution works
 * until it is done, and then to Idle, where the turn is paid for and the game may end. Setup has
 * to come before the first turn, and by then both boosters must be set, as must the path
 * calculator before a launch. The object also handles its own playfield's events and passes them
 * on to the win condition and the boosters.
 */
#include "puzzle/turn/GameLogic.h"
#include "engine/core/SignalHub.h"
#include "foundation/signals/ExtraTurnSource.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/boosters/IChargingBooster.h"
#include "puzzle/config/EngineConfig.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/level/LevelBuilder.h"
#include "puzzle/objects/StreakTileReplacer.h"
#include "puzzle/objects/movers/MoverTileObject.h"
#include "puzzle/objects/movers/MovingEnemyTileObject.h"
#include "puzzle/playfield/IGridView.h"
#include "puzzle/shot/IShotPathCalculator.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include "puzzle/turn/MatchLogicV3.h"
#include <algorithm>
#include <utility>

namespace zarn {

namespace {

// The empty row below the level is where enemies cannot go.
GameGrid MakeGrid(const Level& level, const EngineConfig& config)
{
    return GameGrid(level.width, level.height + 1, config.HexColliderSizeMultiplier, config.SphereCastWidthMultiplier);
}

}

// The feeder keeps a reference to the random source, which must outlive this object. The
// resolution takes *m_matchLogic, so that member has to be initialized before it.
GameLogic::GameLogic(const Level& level, const EngineConfig& config, std::unique_ptr<ITileObjectFactory> factory, const Surroundings& surroundings)
    : Playfield(MakeGrid(level, config), std::move(factory), surroundings)
    , m_level(level)
    , m_catapultFeeder(surroundings.random)
    , m_matchLogic(std::make_unique<MatchLogicV3>(*this))
    , m_resolution(*this, *m_matchLogic)
{
}

GameLogic::~GameLogic() = default;

// The grid is filled first, since the later steps work on its objects. This object becomes an
// event handler last, so nothing that happens during setup, such as the streak's replacements,
// reaches the win condition or the boosters through it.
void GameLogic::Setup(int streakAmount)
{
    LevelBuilder::SetupGrid(GetGrid(), m_level, GetTileObjectFactory());
    for (TileObject* t : GetGrid().GetTileObjects())
        t->Setup(*this);

    ConvertGoalSpawners();
    SetupBoosters();
    GetCollision().SetupColliders(GetGrid());
    SetupScrollLocks();
    m_winCondition = SetupLevelWinCondition();

    m_catapultFeeder.EnqueueBubbles(m_level.bubbleFeederSequence);
    UpdateAvailableBubbleTypes();
    m_resolution.UpdateLinesClearedCount();
    if (streakAmount > 0)
        StreakTileReplacer::ReplaceTiles(*this, streakAmount);
    GetEvents().AddHandler(*this);
}

void GameLogic::SetShotPathCalculator(std::unique_ptr<IShotPathCalculator> calculator) { m_shotPathCalculator = std::move(calculator); }

void GameLogic::SetTirloBooster(std::unique_ptr<IChargingBooster> booster, int damagePerShot)
{
    m_tirloBooster = std::move(booster);
    m_resolution.SetDamagePerTirloShot(damagePerShot);
}

void GameLogic::SetGrobBooster(std::unique_ptr<IChargingBooster> booster) { m_grobBooster = std::move(booster); }

std::vector<TileObject*> GameLogic::LaunchCurrentBubble(TileObjectType bubbleType, Modifiers modifier)
{
    m_wasTurnConsumed = true;
    if (IsBooster(bubbleType)) {
        // The extra owner keeps the booster alive if its own shot leads to SetTirloBooster, which
        // replaces the member.
        const std::shared_ptr<IChargingBooster> booster = m_tirloBooster;
        booster->Shoot(*this);
        m_wasTurnConsumed = booster->ShootingCostsATurn();
        m_winCondition->GetStatistics().tirloBoosterUseCount++;
    }

    std::vector<TileObject*> bubbles = m_resolution.PlaceBubbles(m_shotPathCalculator->GetOutput(), modifier);
    m_shotPathCalculator->OnShotFired();
    GetSignals().Get<GameSignals::LaunchingBubble>().Dispatch();
    return bubbles;
}

void GameLogic::StartTurn()
{
    // MoverUpdateCheck uses this up, so movers and enemies get at most one move for each started
    // turn.
    m_isMoveDue = true;
    m_freezeMovers = false;
    SetState(State::TurnStart);
}

bool GameLogic::StartDirectManipulation(IntVec2 hitHex)
{
    TileObject* target = GetGrid().GetTileObjectAtPosition(hitHex);
    if (!target || !IsValidDirectManipulationTarget(target->GetTileObjectType())) {
        GetSignals().Get<GameSignals::PowerUpCanceled>().Dispatch();
        return false;
    }
    m_hammerTarget = target;
    // A hammer blow is free: UpdateIdle will not charge a turn for it.
    m_wasTurnConsumed = false;
    SetLastLaunchedBubble(nullptr);
    SetState(State::DirectManipulation);
    return true;
}

void GameLogic::LaunchGrobBooster()
{
    const std::shared_ptr<IChargingBooster> booster = m_grobBooster;
    if (!booster->ShootingStartsATurn()) {
        booster->Shoot(*this);
        return;
    }
    // StartTurn clears m_freezeMovers, so the flag can only be set afterwards. The update then
    // performs the entry into TurnStart at once, so that the turn has begun before the booster
    // shoots.
    StartTurn();
    m_freezeMovers = true;
    ConditionalUpdate();
    booster->Shoot(*this);
    m_wasTurnConsumed = false;
    m_winCondition->GetStatistics().grobBoosterUseCount++;
}

void GameLogic::MoverUpdateCheck()
{
    if (!std::exchange(m_isMoveDue, false))
        return;
    // Freezing holds back the movers for this one check; enemies move all the same.
    if (!std::exchange(m_freezeMovers, false)) {
        for (MoverTileObject* mover : GetGrid().GetMoverObjects())
            if (mover->IsAlive())
                mover->UpdateMoverTargets(*this);
        GetGridView().ActivateOrDeactivatePortalsWhereNeeded();
    }
    for (MovingEnemyTileObject* enemy : GetGrid().GetMovingBlockers())
        if (enemy->IsAbleToMove())
            enemy->UpdatePostMovingEnemy(*this);
    // An enemy's move can come after the turn has ended, when no other step would look for a win.
    CompleteIfWon();
}

void GameLogic::CompleteIfWon()
{
    // A turn that has yet to end looks for itself.
    const bool hasTurnEnded = m_state == State::OutOfTurns || (m_state == State::Idle && !m_isEnterState);
    if (!hasTurnEnded || !m_winCondition->IsGameWon())
        return;
    RemoveAllObjectsAtLevelEnd();
    SetState(State::GameCompleted);
}

void GameLogic::ContinueFailedGameWithNewMoves(int addTurns, ExtraTurnSource source)
{
    // The last turn has ended already, so nothing is left to do on entering.
    m_state = State::Idle;
    m_isEnterState = false;
    m_winCondition->OnExtraTurnsBought(addTurns, source);
}

void GameLogic::AcceptFailedGame() { SetState(State::GameFailed); }

void GameLogic::AddMovesFromPowerUp(int count) { m_winCondition->OnExtraTurnsBought(count, ExtraTurnSource::ExtraTurnPowerUp); }

void GameLogic::SetState(State state)
{
    // A pending entry survives further calls before the next update, and setting the current state
    // again does not cause a new one.
    m_isEnterState = m_isEnterState || state != m_state;
    m_state = state;
}

void GameLogic::ConditionalUpdate()
{
    // The flag is cleared before the state's step runs. Cleared afterwards, it would wipe out the
    // entry that a SetState within the step asks for.
    const bool isEntering = std::exchange(m_isEnterState, false);
    switch (m_state) {
    case State::TurnStart:
        return UpdateTurnStart(isEntering);
    case State::ObjectUpdate:
        return UpdateObjectState(isEntering);
    case State::DirectManipulation:
        return UpdateDirectManipulation(isEntering);
    case State::Idle:
        return UpdateIdle(isEntering);
    case State::GameFailed:
        if (isEntering)
            GetEvents().GameFailed();
        return;
    case State::GameCompleted:
        if (isEntering)
            GetEvents().GameCompleted();
        return;
    case State::OutOfTurns:
        return;
    }
}

void GameLogic::EndWonLevel()
{
    m_wasTurnConsumed = false;
    // The state stays the same but is entered anew. In Idle this makes the next update run the end
    // of the turn again, this time without charging for it.
    m_isEnterState = true;
}

void GameLogic::UpdateTurnStart(bool isEntering)
{
    // Entry begins the turn, and the update after it moves on, so the listeners of TurnStarted are
    // done before any bubble is sent off.
    if (!isEntering)
        return SetState(State::ObjectUpdate);
    m_resolution.Begin();
    GetEvents().TurnStarted();
}

void GameLogic::UpdateObjectState(bool isEntering)
{
    if (isEntering)
        return m_resolution.SendOffBubbles();
    // Update is called once per step until it reports that nothing is left to resolve.
    if (m_resolution.Update(m_winCondition->GetTurnsUsed()))
        RoundEnd();
}

void GameLogic::RoundEnd()
{
    m_resolution.End();
    // The colors are counted after the resolution has ended, so that the next bubble fits the grid
    // as the turn leaves it.
    UpdateAvailableBubbleTypes();
    SetState(State::Idle);
}

void GameLogic::UpdateAvailableBubbleTypes()
{
    // The counts must be refreshed before they are read. Colors found only beyond the scroll lock
    // do not count as matchable.
    GetGrid().UpdateColorCount(GetCurrentScrollLockBorderLineY());
    m_catapultFeeder.SetMatchableColors(GetGrid().GetCountsOfColoredBubblesBelowScrollLock());
}

void GameLogic::RemoveAllObjectsAtLevelEnd()
{
    // The player sees all of them go, also those above the screen.
    GetGridView().CreateAllLines();
    for (TileObject* t : GetGrid().GetTileObjects())
        t->Dispose(*this, DisposeReasons::LevelFinished);
}

void GameLogic::UpdateDirectManipulation(bool isEntering)
{
    if (isEntering) {
        m_resolution.Hammer(*m_hammerTarget);
        // Listening starts before the hammer is announced, so an answer that comes at once is not
        // missed. The connection doubles as the sign that the hammer is still at work, and later
        // updates wait until it is gone.
        m_hammerCompleted = GetSignals().Get<GameSignals::HammerCompleted>().Listen([this] { OnHammerCompleted(); });
        GetSignals().Get<GameSignals::HammerBoosterTriggered>().Dispatch(GridUtils::HexToCoord(m_hammerTarget->GetTilePos()));
        return;
    }
    if (m_hammerCompleted.IsConnected())
        return;
    // Explosives are a show of their own.
    if (!IsExplosive(m_hammerTarget->GetTileObjectType()))
        GetSignals().Get<GameSignals::HammerCharacterEffect>().Dispatch();
    // This skips StartTurn, so the blow makes no move due for movers and enemies.
    SetState(State::TurnStart);
}

void GameLogic::OnHammerCompleted()
{
    m_hammerCompleted.Disconnect();
    GetGridView().OnHammered(*m_hammerTarget);
}

void GameLogic::UpdateIdle(bool isEntering)
{
    if (!isEntering)
        return;
    // The turn is charged before TurnEnded, whose handlers may load a booster and grant an extra
    // turn. Only then are the remaining turns looked at, and a win is checked first, so a last
    // shot that wins completes the game.
    if (m_wasTurnConsumed)
        m_winCondition->TurnConsumed();
    GetEvents().TurnEnded();
    if (m_winCondition->IsGameWon())
        SetState(State::GameCompleted);
    else if (m_winCondition->GetRemainingTurnCount() <= 0 && !m_winCondition->HasPendingTurnBonus())
        SetState(State::OutOfTurns);
}

void GameLogic::TurnStarted()
{
    m_winCondition->TurnStarted();
    m_tirloBooster->OnTurnStarted();
    m_grobBooster->OnTurnStarted();
}

void GameLogic::BubbleLaunched(TileObject&, const ShotPath& path, ShotLaunchReason reason) { m_winCondition->BubbleLaunched(path, reason); }

void GameLogic::Disposed(TileObject& t)
{
    m_winCondition->ObjectDisposed(t);
    m_tirloBooster->OnObjectDisposed(t);
    m_grobBooster->OnObjectDisposed(t);
}

void GameLogic::TurnEnded()
{
    m_winCondition->TurnEnded();
    m_tirloBooster->OnTurnEnded();
    m_grobBooster->OnTurnEnded();
    if (m_winCondition->IsGameWon())
        RemoveAllObjectsAtLevelEnd();
    // A booster that is still loaded from an earlier turn ends here, so each loading grants its
    // extra turn just once.
    if (!m_tirloBooster->IsReady() || m_tirloBooster->IsLoaded())
        return;
    // The booster's shot comes on top of the level's turns.
    m_tirloBooster->Load();
    GetGridView().OnTirloBoosterLoaded();
    m_winCondition->AddExtraTurns(1);
    m_winCondition->GetStatistics().tirloBoosterChargeCount++;
}

void GameLogic::GameCompleted() { m_winCondition->OnGameCompleted(); }

}
