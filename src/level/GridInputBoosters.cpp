/*
 * Shows the charging of the two characters' boosters, gets them ready and fires the right one.
 * CoChargeBoosters plays the right side's charging sequence first, then the left's; the instant
 * and cheat charges fill a booster and start the same routine. The right booster then waits for
 * its button, while the left one becomes a special bubble in the carousel. m_grobBoosterReady and
 * the carousel's loaded flag record which charge has been shown, so that a later run does not show
 * it again.
 */
#include "engine/core/Log.h"
#include "foundation/definitions/CharacterConfig.h"
#include "foundation/signals/GameSignals.h"
#include "gridview/GridView.h"
#include "level/GridInput.h"
#include "level/LevelManager.h"
#include "level/carousel/CarouselLogic.h"
#include "presentation/effects/GameViewEffects.h"
#include "puzzle/boosters/IChargingBooster.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include "services/levels/GameStateObject.h"
#include <map>

using namespace engine;

namespace zarn {

namespace {

constexpr int LEFT = 0;
constexpr int RIGHT = 1;

// TirloKavu and TirloNavra share BoosterShot1. A character outside the table, such as None when
// there is no left character, gets an error in the log and Empty.
TileObjectType GetBoosterShot(CharacterType shooter)
{
    static const std::map<CharacterType, TileObjectType> SHOTS{
        {CharacterType::TirloKavu, TileObjectType::BoosterShot1},
        {CharacterType::TirloDris, TileObjectType::BoosterShot2},
        {CharacterType::TirloUmbek, TileObjectType::BoosterShot3},
        {CharacterType::TirloQuenna, TileObjectType::BoosterShot4},
        {CharacterType::TirloTriska, TileObjectType::BoosterShot5},
        {CharacterType::TirloPirra, TileObjectType::BoosterShot6},
        {CharacterType::TirloBorum, TileObjectType::BoosterShot7},
        {CharacterType::TirloNavra, TileObjectType::BoosterShot1},
    };
    if (const auto shot = SHOTS.find(shooter); shot != SHOTS.end())
        return shot->second;
    LogError("No Booster shot to select!");
    return TileObjectType::Empty;
}

}

Routine GridInput::CoChargeBoosters()
{
    if (GetLogic().GetGrobBooster().IsReady() && !m_grobBoosterReady) {
        GetLogic().GetWinCondition().GetStatistics().grobBoosterChargeCount++;
        m_gameViewEffects->StartCharacterChargingSequence(RIGHT);
        // Both sides use the same completion query, so the right sequence has to end before the
        // left one starts.
        co_await Until([this] { return m_gameViewEffects->GetCharacterChargingCompleted(); });
        if (const CharacterConfig* grob = m_gameStateObject->rightCharacter; grob && grob->GetCharacter() == CharacterType::GrobKaldo)
            Dispatch<GameSignals::ChangeKaldoGrobFuelAmount>(grob->GetLevelConfig(m_gameStateObject->rightCharacterLevel).ShotCount);
        m_grobBoosterReady = true;
        Dispatch<GameSignals::GrobChargingSequenceReady>();
    }
    // Each path sends the continue event once: here when the left side has nothing new to show,
    // otherwise from the bubble's callback.
    if (!GetLogic().GetTirloBooster().IsLoaded() || m_carouselLogic->IsBoosterVisualLoaded()) {
        m_fsm.ProcessEvent(FSM_EVENT_CONTINUE);
        co_return;
    }
    m_gameViewEffects->StartCharacterChargingSequence(LEFT);
    co_await Until([this] { return m_gameViewEffects->GetCharacterChargingCompleted(); });
    m_carouselLogic->SetBoosterVisualLoaded(true);
    const CharacterConfig* shooter = m_gameStateObject->leftCharacter;
    m_carouselLogic->ReadySpecialBubble(
        GetBoosterShot(shooter ? shooter->GetCharacter() : CharacterType::None), [this] { m_fsm.ProcessEvent(FSM_EVENT_CONTINUE); });
}

void GridInput::InstantFullBoosterCharge(CharacterPosition positions)
{
    LevelWinCondition& winCondition = GetLogic().GetWinCondition();
    if (HasAny(positions, CharacterPosition::Left)) {
        GetLogic().GetTirloBooster().SetChargeFull();
        GetLogic().GetTirloBooster().Load();
        winCondition.AddExtraTurns(1);
        // CoChargeBoosters counts charges for the right booster only, so the left one is counted
        // here.
        winCondition.GetStatistics().tirloBoosterChargeCount++;
        winCondition.GetStatistics().tirloInstantChargeCount++;
        m_fsm.ProcessEvent(FSM_EVENT_INIT_INSTANT_BOOSTER);
    }
    if (HasAny(positions, CharacterPosition::Right)) {
        GetLogic().GetGrobBooster().Load();
        winCondition.GetStatistics().grobInstantChargeCount++;
        GetLogic().GetGrobBooster().SetChargeFull();
    }
    BeginRoutine(CoChargeBoosters());
}

// Unlike the instant charge, this only fills the charge: it adds no turn and leaves the instant
// charge statistics alone.
void GridInput::CheatFullBoosterCharge(CharacterPosition positions)
{
    if (HasAny(positions, CharacterPosition::Left))
        GetLogic().GetTirloBooster().SetChargeFull();
    if (HasAny(positions, CharacterPosition::Right))
        GetLogic().GetGrobBooster().SetChargeFull();
    BeginRoutine(CoChargeBoosters());
}

void GridInput::OnGrobBoosterButtonPressed()
{
    if (!m_grobBoosterReady)
        return;
    // A refused press leaves m_grobBoosterReady set, so the player can try again later.
    if (GetLogic().GetGrobBooster().CanShoot(GetLogic()))
        m_fsm.ProcessEvent(FSM_EVENT_LAUNCH_AUTO_BOOSTER);
    else
        Dispatch<GameSignals::GrobBoosterActivationDenied>();
}

void GridInput::LaunchAutoBooster()
{
    // While the grid still moves, the booster stays ready.
    if (m_gridView->IsIdle()) {
        m_grobBoosterReady = false;
        GetLogic().LaunchGrobBooster();
    }
    TriggerContinueEvent();
}

}
