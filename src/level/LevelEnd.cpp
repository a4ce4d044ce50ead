#include "audio/music/TavrelForZarn.h"
#include "engine/core/Log.h"
#include "engine/scene/Container.h"
#include "engine/scene/Templates.h"
#include "foundation/definitions/CharacterConfig.h"
#include "foundation/signals/CharacterViewEvent.h"
#include "foundation/signals/ExtraTurnSource.h"
#include "foundation/signals/GameSignals.h"
#include "level/LevelManager.h"
#include "presentation/crew/CatapultView.h"
#include "presentation/cutscenes/CustomDirector.h"
#include "presentation/effects/GameViewEffects.h"
#include "presentation/hud/GameHud.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include "screens/Scenes.h"
#include "screens/level/PopupLevelCompleted.h"
#include "screens/level/PopupLevelFailed.h"
#include "screens/level/PopupOutOfTurns.h"
#include "services/levels/GameManager.h"
#include "services/levels/IChapterDatabase.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

namespace zarn {

void LevelManager::OfferMoreTurns()
{
    LevelWinCondition& winCondition = m_logic->GetWinCondition();
    winCondition.GetStatistics().moreTurnsOfferCount++;
    const LevelObjective& objective = *winCondition.GetObjectives().front();
    m_popupManager->GetPopup<PopupOutOfTurns>().Open({.willPassLevel = m_logic->IsGameCompleted(),
        .goalTarget = objective.GetTarget(),
        .goalAchieved = objective.GetCurrent(),
        .giveExtraTurnsForFree = m_gameStateObject->isRealGame,
        .onRestartWithMoreTurns = {*this, [this](int count, ExtraTurnSource source) { ContinueWithMoreTurns(count, source); }},
        .onFinishLevel = {*this,
            [this] {
                m_logic->AcceptFailedGame();
                m_fsm.ProcessEvent(FSM_EVENT_ACCEPT_GAME_END);
            }},
        .levelObjectiveType = m_gameStateObject->levelObjectiveType});
}

void LevelManager::ContinueWithMoreTurns(int count, ExtraTurnSource source)
{
    m_logic->ContinueFailedGameWithNewMoves(count, source);
    m_fsm.ProcessEvent(FSM_EVENT_CONTINUE_WITH_MORE_TURNS);
    UpdateMovesCount();
    Dispatch<GameSignals::CharacterAction>(CharacterViewEvent::RestartedWithMoreTurns);
    Dispatch<GameSignals::ExtraTurnsAdded>(count, source);
}

// They tell of a shooter who is still alone.
const CutsceneConfig::CutscenePlacement* LevelManager::FindCutscene() const
{
    const CharacterConfig* shooter = m_gameStateObject->leftCharacter;
    if (!shooter || shooter->GetCharacter() != CharacterType::TirloKavu || m_gameStateObject->rightCharacter)
        return nullptr;
    return m_services->Get<CutsceneConfig>().FindCutscene(m_gameStateObject->levelNumberInChapter, m_gameStateObject->chapterNumber);
}

void LevelManager::PlayCutscene()
{
    m_winningSequence = true;
    m_gameHud->HideBottomHud();
    m_gameHud->HideTopHud();
    auto& director = m_services->Get<Templates>().Create<CustomDirector>(FindCutscene()->scene, m_catapult->GetObject());
    director.Play({*this, [this] { m_fsm.ProcessEvent(FSM_EVENT_CONTINUE); }});
}

void LevelManager::RecordVictory()
{
    m_gameManager->HandleLevelCompleted(m_logic->GetWinCondition().GetScore());
    const GameStateObject::LevelResults& results = *m_gameStateObject->results;
    LogInfo("Level completed: score=" + std::to_string(results.score) + " starRating=" + std::to_string(results.starRating)
        + " coins=" + std::to_string(results.coinsGained));
    TavrelForZarn::AnnounceGameEvent(TavrelForZarn::GameEventType::LevelCompleted);
    Dispatch<GameSignals::LevelCompleted>(m_logic->GetWinCondition());
    Dispatch<GameSignals::InventorySync>();
    m_winningSequence = false;
}

void LevelManager::CompleteLevel()
{
    RecordVictory();
    const GameStateObject::LevelResults& results = *m_gameStateObject->results;
    m_popupManager->GetPopup<PopupLevelCompleted>().Open({.onContinue = {*this, [this] { GoToNextLevel(); }},
        .scoreGained = results.score,
        .xpGained = results.xpGained,
        .coinsGained = results.coinsGained,
        .starRating = results.starRating});
}

void LevelManager::GoToNextLevel()
{
    const int sagaLevel = m_chapterDatabase->GetSagaLevelNumber(m_gameStateObject->chapterNumber, m_gameStateObject->levelNumberInChapter);
    m_gameManager->PrepareSagaLevel(sagaLevel + 1);
    m_gameManager->HandleLevelStart();
    m_scenes->GoToLevel();
}

void LevelManager::FailLevel()
{
    m_gameViewEffects->StartLosingSequence();
    m_gameManager->HandleLevelFailed();
    LogInfo("Level failed: coins=" + std::to_string(m_gameStateObject->results->coinsGained));
    Dispatch<GameSignals::LevelFailed>(m_logic->GetWinCondition());
    TavrelForZarn::AnnounceGameEvent(TavrelForZarn::GameEventType::LevelFailed);
    m_popupManager->GetPopup<PopupLevelFailed>().Open({*this, [this] { PlayAgain(); }});
}

}
