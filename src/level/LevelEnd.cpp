/*
 * Takes a level from its last turn to the next screen. The level manager's states call the public
 * steps, which answer with a state machine event when a popup or sequence is over, or else leave
 * the level. Whichever winning step runs first records the victory through WriteDownVictory;
 * CompleteLevel then waits for the server, shows the results and lets LeaveWonLevel choose between
 * an ad, the next level and the map. A bot that is aiming skips the celebration and the results
 * and goes straight to its next level.
 */
#include "level/LevelEnd.h"
#include "audio/music/TavrelForZarn.h"
#include "engine/core/Log.h"
#include "engine/scene/Container.h"
#include "engine/scene/Templates.h"
#include "foundation/signals/CharacterViewEvent.h"
#include "foundation/signals/ExtraTurnSource.h"
#include "level/GridInput.h"
#include "level/LevelManager.h"
#include "level/bot/Bot.h"
#include "level/carousel/BubbleCarousel.h"
#include "level/effects/GameViewEffects.h"
#include "level/hud/GameHud.h"
#include "meta/characters/CharacterConfig.h"
#include "meta/inventory/ProgressOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "presentation/crew/CatapultView.h"
#include "presentation/cutscenes/CustomDirector.h"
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
#include "ui/dialogs/PopupLoading.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

namespace zarn {

LevelEnd::LevelEnd(LevelManager& level)
    : m_level(level)
{
}

void LevelEnd::Inject(Container& container)
{
    m_services = &container;
    container.Get(m_analytics);
    // Find is used because there may be no bot. m_bot is only dereferenced after IsBotAiming has
    // returned true.
    m_bot = container.Find<Bot>();
    container.Get(m_chapterDatabase, m_gameHud, m_gameManager, m_gameStateObject, m_gameViewEffects, m_popupManager, m_scenes);
}

void LevelEnd::OfferMoreTurns()
{
    // A bot with this cheat gets its turns without a popup. This is tested before
    // skipLevelEndPopups, which would end the game instead.
    if (m_level.IsBotAiming() && m_bot->GetSetup().cheatMoreMoves)
        return ContinueWithMoreTurns(m_services->Get<GameConfig>().GetExtraTurnsTurnWithGemsCount(), ExtraTurnSource::None);
    if (m_gameStateObject->skipLevelEndPopups)
        return AcceptGameEnd();
    LevelWinCondition& winCondition = m_level.GetLogic().GetWinCondition();
    winCondition.GetStatistics().moreTurnsOfferCount++;
    // The popup shows the progress of the first objective only, so the level must have at least
    // one.
    const LevelObjective& objective = *winCondition.GetObjectives().front();
    // For the free turns, isRealGame is tested before TakeFreeTurns is called, because that call
    // can use up the player's single present. The other order would spend it in a game that is not
    // real.
    m_popupManager->GetPopup<PopupOutOfTurns>().Open({.willPassLevel = m_level.GetLogic().IsGameCompleted(),
        .isEOCLevel = m_gameManager->IsEocEventLevel(),
        .currentWinStreakTier = m_gameManager->GetWinStreakBeforeLevelStart(),
        .goalTarget = objective.GetTarget(),
        .goalAchieved = objective.GetCurrent(),
        .giveExtraTurnsForFree = m_gameStateObject->isRealGame && TakeFreeTurns(),
        .onRestartWithMoreTurns = {m_level, [this](int count, ExtraTurnSource source) { ContinueWithMoreTurns(count, source); }},
        .onFinishLevel = {m_level, [this] { AcceptGameEnd(); }},
        .levelObjectiveType = m_gameStateObject->levelObjectiveType,
        .goalConfig = m_services->Get<GoalConfig>()[m_gameStateObject->levelObjectiveType]});
}

// In the first levels they always are. Later they are a present once, which counts as taken when it is offered.
bool LevelEnd::TakeFreeTurns()
{
    // The limit is inclusive and holds for saga levels only. With a limit of 10, level 10 still
    // gets free turns, while level 11 depends on the present below.
    if (m_gameStateObject->isSagaLevel && m_gameStateObject->levelSequenceNumber <= m_services->Get<GameConfig>().GetExtraTurnsFreeUntilLevel())
        return true;
    if (!m_services->Get<NetworkManager>().GetConnection().GetProfile().HasFreeExtra5Moves())
        return false;
    m_services->Get<ZarnInventory>().Apply<SetPlayerFlagOperation>(static_cast<int>(PlayerStateFlags::FreePlus5MovesUsed));
    return true;
}

void LevelEnd::AcceptGameEnd()
{
    // The logic must close the game before the event is sent, because the next state waits until
    // the game counts as completed or failed.
    m_level.GetLogic().AcceptFailedGame();
    m_level.Answer(LevelManager::FSM_EVENT_ACCEPT_GAME_END);
}

void LevelEnd::ContinueWithMoreTurns(int count, ExtraTurnSource source)
{
    // The turns are added first: the event hands the move back to the player, and UpdateMovesCount
    // reads the remaining turns from the win condition.
    m_level.GetLogic().ContinueFailedGameWithNewMoves(count, source);
    m_level.Answer(LevelManager::FSM_EVENT_CONTINUE_WITH_MORE_TURNS);
    m_level.UpdateMovesCount();
    m_level.Dispatch<GameSignals::CharacterAction>(CharacterViewEvent::RestartedWithMoreTurns);
    m_level.Dispatch<GameSignals::ExtraTurnsAdded>(count, source);
}

// They tell of a shooter who is still alone.
const CutsceneConfig::CutscenePlacement* LevelEnd::FindCutscene() const
{
    const CharacterConfig* shooter = m_gameStateObject->leftCharacter;
    // Only TirloKavu without a partner on the right can get a cutscene. On null the level manager
    // chooses the winning sequence instead.
    if (!shooter || shooter->GetCharacter() != CharacterType::TirloKavu || m_gameStateObject->rightCharacter)
        return nullptr;
    return m_services->Get<CutsceneConfig>().FindCutscene(m_gameStateObject->levelNumberInChapter, m_gameStateObject->chapterNumber);
}

// Before it is celebrated: whoever leaves the game meanwhile has won all the same.
void LevelEnd::WriteDownVictory()
{
    // The exchange returns the old value, so only the first call gets past this line. After a
    // cutscene or celebration, the call from CompleteLevel does nothing; after a cheated win it is
    // the one that records the victory.
    if (std::exchange(m_isWon, true))
        return;
    LevelWinCondition& winCondition = m_level.GetLogic().GetWinCondition();
    m_gameManager->HandleLevelCompleted(winCondition.GetScore());
    // The results are read after HandleLevelCompleted and must exist by then.
    const GameStateObject::LevelResults& results = *m_gameStateObject->results;
    LogInfo("Level completed: score=" + std::to_string(results.score) + " starRating=" + std::to_string(results.starRating)
        + " coins=" + std::to_string(results.coinsGained));
    m_level.Dispatch<GameSignals::LevelCompleted>(winCondition);
    if (!m_level.IsBotAiming())
        SendLevelEndAnalyticsEvent("completed");
}

void LevelEnd::PlayCutscene()
{
    WriteDownVictory();
    m_gameHud->HideBottomHud();
    m_gameHud->HideTopHud();
    // FindCutscene is dereferenced without a test, because the level manager enters this state
    // only after it has returned a placement.
    SceneObject& cutscene = m_services->Get<Templates>().Create(FindCutscene()->scene, m_services->Get<CatapultView>().GetObject());
    if (auto* director = cutscene.Get<CustomDirector>())
        return director->Play({m_level, [this] { m_level.Answer(LevelManager::FSM_EVENT_CONTINUE); }});
    LogError("Something went wrong, we loaded scene that should contain cutscene, but no CustomDirector was found");
    // Without a director nobody would report the end of the cutscene, so the event is sent at once
    // and the level does not get stuck.
    m_level.Answer(LevelManager::FSM_EVENT_CONTINUE);
}

void LevelEnd::CelebrateVictory()
{
    // Nothing is recorded here for the bot; CompleteLevel does that in the next state.
    if (m_level.IsBotAiming())
        return m_level.Answer(LevelManager::FSM_EVENT_CONTINUE);
    WriteDownVictory();
    m_gameViewEffects->StartWinningSequence({m_level, [this] { m_level.Answer(LevelManager::FSM_EVENT_CONTINUE); }});
}

void LevelEnd::CompleteLevel(bool skipPopups)
{
    // Neither the bot nor a cheat celebrates.
    WriteDownVictory();
    if (m_level.IsBotAiming())
        return LetBotPlayOn();
    TavrelForZarn::AnnounceGameEvent(TavrelForZarn::GameEventType::LevelCompleted);
    // The results open only from this callback, after the wait for the server.
    WaitForServer({m_level, [this, skipPopups] { OnProgressSynced(skipPopups); }});
}

void LevelEnd::WaitForServer(Callback<> goOn)
{
    // A sign of shorter waits would only flicker.
    constexpr double NOTICEABLE = 0.3;
    // If the answer comes after 0.1 seconds, the timer is cancelled and no popup appears. If it
    // takes 2 seconds, the popup is visible for about 1.7 of them.
    Tween showing = m_level.AfterReal(NOTICEABLE, [this] {
        m_loading = &m_popupManager->GetPopup<PopupLoading>();
        m_loading->Open();
    });
    const auto end = [this, showing, goOn]() mutable {
        showing.Cancel();
        // m_loading is empty if the timer never fired. The popup is closed before goOn runs, since
        // goOn may open the results.
        if (m_loading)
            m_loading->Close();
        goOn();
    };
    GameServerConnection& server = m_services->Get<NetworkManager>().GetConnection();
    server.SendOperationQueueToServer(server.WaitBriefly({m_level, end}));
}

void LevelEnd::AddBotData(const std::string& exitScreen)
{
    ZarnGameLogic& logic = m_level.GetLogic();
    m_bot->AddLevelData(m_analytics->GetLevelEndParameters(logic.GetWinCondition(), nullptr, logic.GetGrid(), exitScreen));
}

void LevelEnd::LetBotPlayOn()
{
    // The data is collected before the next level is prepared, while the game manager still stands
    // at the level just played.
    AddBotData("completed");
    GoToSagaLevel(m_gameManager->GetLevelIndexAndChapterIndex(m_bot->NextLevel()));
}

void LevelEnd::OnProgressSynced(bool skipPopups)
{
    LogInfo("OnProgressSynced");
    m_level.Dispatch<GameSignals::InventorySync>();
    // This is the way out after a cutscene too, so a level with a story ends without the results
    // popup.
    if (skipPopups)
        return LeaveWonLevel();
    // The friends celebrate on the screen itself, in front of its night.
    m_level.GetGridInput().GetCarousel().PutAway();
    m_services->Get<CatapultView>().LeavePlatform();
    m_gameHud->HideTopHud();
    const GameStateObject::LevelResults& results = *m_gameStateObject->results;
    // The event mode needs all three conditions: an event level, a real game and a level outside
    // the saga.
    m_popupManager->GetPopup<PopupLevelCompleted>().Open({.onContinue = {m_level, [this] { LeaveWonLevel(); }},
        .scoreGained = results.score,
        .xpGained = results.xpGained,
        .coinsGained = results.coinsGained,
        .starRating = results.starRating,
        .goalConfig = m_services->Get<GoalConfig>()[m_gameStateObject->levelObjectiveType],
        .eocEventMode = m_gameManager->IsEocEventLevel() && m_gameStateObject->isRealGame && !m_gameStateObject->isSagaLevel});
}

void LevelEnd::LeaveWonLevel()
{
    auto& ads = m_services->Get<IAds>();
    const GameConfig& config = m_services->Get<GameConfig>();
    const int level = m_gameStateObject->levelSequenceNumber;
    const bool isFirstTime = !m_gameStateObject->results->levelPlayedBefore;
    const Callback<> goToMap{m_level, [this] { m_scenes->GoToMap(); }};
    // The order sets the priority: the survey, then the interstitial, then the direct way to the
    // next level. Both ads lead to the map, so a new player with an ad ready does not go straight
    // on. With an ftueLevelCount of 10, a first win in saga level 9 may lead directly to level 10,
    // but a win in level 10 leads to the map.
    if (isFirstTime && level >= config.GetSurvey().surveyShownAfterPlayerLevel && ads.IsAdsReady(IAds::PlacementSurvey))
        ads.ShowInterstitial(IAds::PlacementSurvey, goToMap);
    else if (ads.IsAdsReady(IAds::PlacementLevelEndInterstitial))
        ads.ShowInterstitial(IAds::PlacementLevelEndInterstitial, goToMap);
    else if (isFirstTime && m_gameStateObject->isSagaLevel && level < config.GetData().data.ftueLevelCount)
        GoToNextLevel();
    else
        m_scenes->GoToMap();
}

void LevelEnd::GoToNextLevel()
{
    // After the last saga level there is no place to look up, and the player returns to the map.
    if (const std::optional<LevelPlace> next = m_chapterDatabase->GetLevelNumber(m_gameManager->GetSagaLevelNumber() + 1))
        GoToSagaLevel(*next);
    else
        m_scenes->GoToMap();
}

void LevelEnd::GoToSagaLevel(LevelPlace place)
{
    // The new place is set first, so that the start is counted for it and the scene opens on it.
    m_gameManager->PrepareSagaLevel(place.chapter, place.level);
    m_gameManager->HandleLevelStart();
    m_scenes->GoToLevel();
}

void LevelEnd::FailLevel()
{
    m_gameViewEffects->StartLosingSequence();
    // This comes before the log line, which reads the coins from the results.
    m_gameManager->HandleLevelFailed();
    LogInfo("Level failed: coins=" + std::to_string(m_gameStateObject->results->coinsGained));
    m_level.Dispatch<GameSignals::LevelFailed>(m_level.GetLogic().GetWinCondition());
    if (m_level.IsBotAiming()) {
        AddBotData("failed");
        m_bot->StoreCurrentLogs();
    }
    TavrelForZarn::AnnounceGameEvent(TavrelForZarn::GameEventType::LevelFailed);
    SendLevelEndAnalyticsEvent("failed");
    // Unlike a victory, a failure does not wait for the server: the popup opens right after the
    // queue is handed over.
    m_services->Get<NetworkManager>().GetConnection().SendOperationQueueToServer();
    if (m_gameStateObject->skipLevelEndPopups)
        return;
    m_popupManager->GetPopup<PopupLevelFailed>().Open({m_level, [this] { m_scenes->GoToMap(); }});
    m_gameHud->HideBottomHud();
    m_gameHud->HideTopHud();
}

// The exit screen tells the endings apart: "completed" and "failed" come from this class,
// "pause_exit" from the level manager when the player gives up.
void LevelEnd::SendLevelEndAnalyticsEvent(const std::string& exitScreen)
{
    m_analytics->LevelStepStart(AnalyticsEvents::LevelStep::End, m_gameStateObject->levelSequenceNumber);
    m_analytics->LevelEnd(m_level.GetLogic().GetWinCondition(), m_gameManager->GetCurrentLevelMetaData(), m_level.GetLogic().GetGrid(), exitScreen);
}

}
