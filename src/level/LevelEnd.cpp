#include "audio/music/TavrelForZarn.h"
#include "engine/core/Log.h"
#include "engine/scene/Container.h"
#include "engine/scene/Templates.h"
#include "foundation/definitions/CharacterConfig.h"
#include "foundation/signals/CharacterViewEvent.h"
#include "foundation/signals/ExtraTurnSource.h"
#include "level/LevelManager.h"
#include "meta/inventory/ProgressOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "presentation/crew/CatapultView.h"
#include "presentation/cutscenes/CustomDirector.h"
#include "presentation/effects/GameViewEffects.h"
#include "presentation/hud/GameHud.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include "screens/Scenes.h"
#include "screens/level/PopupLevelCompleted.h"
#include "screens/level/PopupLevelFailed.h"
#include "screens/level/PopupOutOfTurns.h"
#include "services/NetworkManager.h"
#include "services/ServiceSignals.h"
#include "services/ads/IAds.h"
#include "services/analytics/AnalyticsEvents.h"
#include "services/config/GameConfig.h"
#include "services/levels/GameManager.h"
#include "services/levels/GoalConfig.h"
#include "services/levels/IChapterDatabase.h"
#include "tools/bot/Bot.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

namespace zarn {

namespace {

// How far a new player has come at the end of the first levels, as statistics count it.
constexpr std::array END_STEPS{8, 12, 17};

}

void LevelManager::OfferMoreTurns()
{
    if (IsBotAiming() && m_bot->GetSetup().cheatMoreMoves)
        return ContinueWithMoreTurns(m_services->Get<GameConfig>().GetExtraTurnsTurnWithGemsCount(), ExtraTurnSource::None);
    if (m_gameStateObject->skipLevelEndPopups)
        return AcceptGameEnd();
    LevelWinCondition& winCondition = m_logic->GetWinCondition();
    winCondition.GetStatistics().moreTurnsOfferCount++;
    const LevelObjective& objective = *winCondition.GetObjectives().front();
    m_popupManager->GetPopup<PopupOutOfTurns>().Open({.willPassLevel = m_logic->IsGameCompleted(),
        .isEOCLevel = m_gameManager->IsEocEventLevel(),
        .currentWinStreakTier = m_gameManager->GetWinStreakBeforeLevelStart(),
        .goalTarget = objective.GetTarget(),
        .goalAchieved = objective.GetCurrent(),
        .giveExtraTurnsForFree = m_gameStateObject->isRealGame && TakeFreeTurns(),
        .onRestartWithMoreTurns = {*this, [this](int count, ExtraTurnSource source) { ContinueWithMoreTurns(count, source); }},
        .onFinishLevel = {*this, [this] { AcceptGameEnd(); }},
        .levelObjectiveType = m_gameStateObject->levelObjectiveType,
        .goalConfig = m_services->Get<GoalConfig>()[m_gameStateObject->levelObjectiveType]});
}

// In the first levels they always are. Later they are a present once, which counts as taken when it is offered.
bool LevelManager::TakeFreeTurns()
{
    if (m_gameStateObject->isSagaLevel && m_gameStateObject->levelSequenceNumber <= m_services->Get<GameConfig>().GetExtraTurnsFreeUntilLevel())
        return true;
    if (!m_services->Get<NetworkManager>().GetConnection().GetProfile().HasFreeExtra5Moves())
        return false;
    m_services->Get<ZarnInventory>().Apply<SetPlayerFlagOperation>(static_cast<int>(PlayerStateFlags::FreePlus5MovesUsed));
    return true;
}

void LevelManager::AcceptGameEnd()
{
    m_logic->AcceptFailedGame();
    m_fsm.ProcessEvent(FSM_EVENT_ACCEPT_GAME_END);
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
    SceneObject& cutscene = m_services->Get<Templates>().Create(FindCutscene()->scene, m_catapult->GetObject());
    if (auto* director = cutscene.Get<CustomDirector>())
        return director->Play({*this, [this] { m_fsm.ProcessEvent(FSM_EVENT_CONTINUE); }});
    LogError("Something went wrong, we loaded scene that should contain cutscene, but no CustomDirector was found");
    m_fsm.ProcessEvent(FSM_EVENT_CONTINUE);
}

void LevelManager::CelebrateVictory()
{
    if (IsBotAiming())
        return m_fsm.ProcessEvent(FSM_EVENT_CONTINUE);
    m_winningSequence = true;
    m_gameViewEffects->StartWinningSequence({*this, [this] { m_fsm.ProcessEvent(FSM_EVENT_CONTINUE); }});
}

void LevelManager::CompleteLevel(bool skipPopups)
{
    m_gameManager->HandleLevelCompleted(m_logic->GetWinCondition().GetScore());
    const GameStateObject::LevelResults& results = *m_gameStateObject->results;
    LogInfo("Level completed: score=" + std::to_string(results.score) + " starRating=" + std::to_string(results.starRating)
        + " coins=" + std::to_string(results.coinsGained));
    Dispatch<GameSignals::LevelCompleted>(m_logic->GetWinCondition());
    if (IsBotAiming())
        return LetBotPlayOn();
    TavrelForZarn::AnnounceGameEvent(TavrelForZarn::GameEventType::LevelCompleted);
    SendLevelEndAnalyticsEvent("completed");
    // The answer may come after the player has left.
    const Ref<LevelManager> self = this;
    m_services->Get<NetworkManager>().GetConnection().SendOperationQueueToServer([self, skipPopups] {
        if (self)
            self->OnProgressSynced(skipPopups);
    });
}

void LevelManager::LetBotPlayOn()
{
    m_bot->AddLevelData(m_analytics->GetLevelEndParameters(m_logic->GetWinCondition(), nullptr, m_logic->GetGrid(), "completed"));
    const GameManager::LevelPlace next = m_gameManager->GetLevelIndexAndChapterIndex(m_bot->NextLevel());
    GoToSagaLevel(next.chapterNumber, next.levelNumber);
}

void LevelManager::OnProgressSynced(bool skipPopups)
{
    LogInfo("OnProgressSynced");
    Dispatch<GameSignals::InventorySync>();
    m_winningSequence = false;
    if (skipPopups)
        return LeaveWonLevel();
    const GameStateObject::LevelResults& results = *m_gameStateObject->results;
    m_popupManager->GetPopup<PopupLevelCompleted>().Open({.onContinue = {*this, [this] { LeaveWonLevel(); }},
        .scoreGained = results.score,
        .xpGained = results.xpGained,
        .coinsGained = results.coinsGained,
        .starRating = results.starRating,
        .goalConfig = m_services->Get<GoalConfig>()[m_gameStateObject->levelObjectiveType],
        .eocEventMode = m_gameManager->IsEocEventLevel() && m_gameStateObject->isRealGame && !m_gameStateObject->isSagaLevel});
}

void LevelManager::LeaveWonLevel()
{
    auto& ads = m_services->Get<IAds>();
    const GameConfig& config = m_services->Get<GameConfig>();
    const int level = m_gameStateObject->levelSequenceNumber;
    const bool isFirstTime = !m_gameStateObject->results->levelPlayedBefore;
    const Callback<> goToMap{*this, [this] { m_scenes->GoToMap(); }};
    if (isFirstTime && level >= config.GetSurvey().surveyShownAfterPlayerLevel && ads.IsAdsReady(IAds::PlacementSurvey))
        ads.ShowInterstitial(IAds::PlacementSurvey, goToMap);
    else if (ads.IsAdsReady(IAds::PlacementLevelEndInterstitial))
        ads.ShowInterstitial(IAds::PlacementLevelEndInterstitial, goToMap);
    else if (isFirstTime && m_gameStateObject->isSagaLevel && level < config.GetData().data.ftueLevelCount)
        GoToNextLevel();
    else
        m_scenes->GoToMap();
}

void LevelManager::GoToNextLevel()
{
    int chapterNumber = 0;
    int levelNumber = 0;
    if (!m_chapterDatabase->GetLevelNumber(m_gameManager->GetSagaLevelNumber() + 1, chapterNumber, levelNumber))
        return m_scenes->GoToMap();
    GoToSagaLevel(chapterNumber, levelNumber);
}

void LevelManager::GoToSagaLevel(int chapterNumber, int levelNumber)
{
    m_gameManager->PrepareSagaLevel(chapterNumber, levelNumber);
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
    SendLevelEndAnalyticsEvent("failed");
    m_services->Get<NetworkManager>().GetConnection().SendOperationQueueToServer();
    if (m_gameStateObject->skipLevelEndPopups)
        return;
    m_popupManager->GetPopup<PopupLevelFailed>().Open({*this, [this] { m_scenes->GoToMap(); }});
    m_gameHud->HideBottomHud();
    m_gameHud->HideTopHud();
}

void LevelManager::SendLevelEndAnalyticsEvent(const std::string& exitScreen)
{
    const GameStateObject& state = *m_gameStateObject;
    if (const int level = state.levelSequenceNumber; level >= 1 && level <= static_cast<int>(END_STEPS.size()))
        m_analytics->TutorialStepStart(END_STEPS[static_cast<std::size_t>(level - 1)], "level_" + std::to_string(level) + "_complete");
    const LevelInfoConfig::LevelMetaData* level = state.isSagaLevel ? m_chapterDatabase->GetLevel(state.chapterNumber, state.levelNumberInChapter)
                                                                    : m_chapterDatabase->FindLevelByName(state.levelSequenceName);
    m_analytics->LevelEnd(m_logic->GetWinCondition(), level, m_logic->GetGrid(), exitScreen);
}

}
