/*
 * Runs one level from loading until it is left. CoStart gets the level, SetupLevel builds the
 * logic and ties it to the view, the HUD and the shared variables, and from then on OnLateUpdate
 * drives a state machine that alternates between the player's move and the game's move until the
 * level ends. The opening is delegated to m_start, the ending to m_end and the aiming to
 * m_gridInput. As a handler of the logic's events, the manager also keeps moves, score and quests
 * up to date. m_logic exists only after SetupLevel, so the state machine and the listeners start
 * after it.
 */
#include "level/LevelManager.h"
#include "audio/music/TavrelForZarn.h"
#include "engine/core/Enumeration.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/scene/Templates.h"
#include "engine/ui/Input.h"
#include "foundation/AssetUtility.h"
#include "foundation/signals/BotSetup.h"
#include "foundation/signals/LevelTutorialType.h"
#include "gridview/GridView.h"
#include "level/BoosterConfigs.h"
#include "level/GridInput.h"
#include "level/LevelVariables.h"
#include "level/authoring/EditorLevelParams.h"
#include "level/bot/Bot.h"
#include "level/hud/GameHud.h"
#include "meta/characters/CharacterDatabase.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/quests/QuestManager.h"
#include "meta/tutorials/TutorialTypeMethods.h"
#include "presentation/BackgroundScroller.h"
#include "presentation/crew/CatapultView.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/config/GameData.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/level/Level.h"
#include "puzzle/turn/ZarnGameLogic.h"
#include "screens/Scenes.h"
#include "screens/level/PopupLevelPaused.h"
#include "screens/level/PopupPauseButtons.h"
#include "services/NetworkManager.h"
#include "services/ServiceSignals.h"
#include "services/config/GameConfig.h"
#include "services/levels/GameManager.h"
#include "services/levels/LevelLoader.h"
#include "services/player/GameProgress.h"
#include "ui/popups/PopupManager.h"
#include "ui/transition/TransitionEffect.h"

using namespace engine;

namespace zarn {

static const ComponentType<LevelManager> TYPE;

// After a state's name come its callbacks for entering, leaving and updating, in that order:
// StartDialog opens the dialog and begins play when it is left, while GameMove only has PlayTurn
// as its update. The lambdas read injected members when they run, not here, where none of them is
// set yet.
LevelManager::LevelManager()
    : m_transition("Transition",
        [this] {
            if (m_gameStateObject->isRealGame)
                m_gridView->PrimeIntro();
        })
    , m_startDialog(
          "StartDialog", [this] { m_start.OpenStartDialog(); }, [this] { m_start.BeginPlay(); })
    , m_playerMove("PlayerMove", [this] { m_gridInput->StartInput(); })
    , m_gameMove("GameMove", {}, {}, [this] { PlayTurn(); })
    , m_outOfTurns("OutOfTurns", [this] { m_end.OfferMoreTurns(); })
    , m_winningState("WinningSequence", [this] { m_end.CelebrateVictory(); })
    , m_cutscene("Cutscene", [this] { m_end.PlayCutscene(); })
    , m_levelCompleted("LevelCompleted", [this] { m_end.CompleteLevel(m_gameStateObject->skipLevelEndPopups); })
    // After a cutscene the story goes on without a word about points.
    , m_levelCompletedNoCutscene("LevelCompletedNoCutscene", [this] { m_end.CompleteLevel(true); })
    , m_levelFailed("LevelFailed", [this] { m_end.FailLevel(); })
{
    ConnectStates();
}

LevelManager::~LevelManager() = default;

// Some transitions wait for an event, others test a condition. Those wrapped in whenShown also
// need an idle grid, and they ask it first, so the inner condition is not evaluated while
// something still moves.
void LevelManager::ConnectStates()
{
    // Nothing ends before the player has seen it.
    const auto whenShown = [this](auto holds) { return [this, holds] { return m_gridView->IsIdle() && holds(); }; };

    // The level would begin behind the curtain.
    m_transition.TransitionTo(&m_startDialog).When([this] { return !m_popupManager->GetTransition().IsActive(); });
    m_startDialog.TransitionTo(&m_playerMove).When(FSM_EVENT_CONTINUE);
    m_playerMove.TransitionTo(&m_gameMove).When(FSM_EVENT_CONTINUE);
    // The cheats jump straight from the player's move to the result, past the celebration and the
    // choice between winning and failing.
    m_playerMove.TransitionTo(&m_levelCompleted).When(whenShown([this] { return m_wantCheatWin; }));
    m_playerMove.TransitionTo(&m_levelFailed).When(whenShown([this] { return m_wantCheatLose; }));
    // This condition also acts: EndIfWonBetweenTurns closes a won level in the logic. The way
    // leads through GameMove because PlayTurn is what reports the end of the game.
    m_playerMove.TransitionTo(&m_gameMove).When(whenShown([this] { return EndIfWonBetweenTurns(); }));
    m_gameMove.TransitionTo(&m_playerMove).When(FSM_EVENT_CONTINUE);
    m_gameMove.TransitionTo(&m_decideWinOrFailure).When(FSM_EVENT_GAME_OVER);
    // PlayTurn sends no event when the turns run out, so this has to be a tested condition.
    m_gameMove.TransitionTo(&m_outOfTurns).When(whenShown([this] { return m_logic->IsOutOfTurns(); }));
    m_outOfTurns.TransitionTo(&m_playerMove).When(FSM_EVENT_CONTINUE_WITH_MORE_TURNS);
    m_outOfTurns.TransitionTo(&m_decideWinOrFailure).When(FSM_EVENT_ACCEPT_GAME_END);
    // A completed game with a cutscene meets this condition and the next one, so the cutscene has
    // to be listed first.
    m_decideWinOrFailure.TransitionTo(&m_cutscene).When(whenShown([this] { return m_logic->IsGameCompleted() && m_end.FindCutscene(); }));
    m_decideWinOrFailure.TransitionTo(&m_winningState).When(whenShown([this] { return m_logic->IsGameCompleted(); }));
    m_decideWinOrFailure.TransitionTo(&m_levelFailed).When(whenShown([this] { return m_logic->IsGameFailed(); }));
    m_winningState.TransitionTo(&m_levelCompleted).When(FSM_EVENT_CONTINUE);
    m_cutscene.TransitionTo(&m_levelCompletedNoCutscene).When(FSM_EVENT_CONTINUE);
}

void LevelManager::Inject(Container& container)
{
    // Both helpers keep their own pointers to the services and need them before the state machine
    // enters a state.
    m_start.Inject(container);
    m_end.Inject(container);
    m_services = &container;
    m_bot = container.Find<Bot>();
    container.Get(
        m_gameHud, m_gameManager, m_gameStateObject, m_gridInput, m_gridView, m_levelLoader, m_popupManager, m_questManager, m_scenes, m_variables);
}

void LevelManager::OnStarted()
{
    m_gameStateObject->levelManager = this;
    m_gameHud->GetObject().SetActive(false);
    BeginRoutine(CoStart());
}

Routine LevelManager::CoStart()
{
    // The frame in which the scene wakes has enough to do.
    co_await NextFrame();
    TavrelForZarn::AnnounceGameEvent(TavrelForZarn::GameEventType::LevelLoading);
    // An empty result leaves m_level null, whether it comes from the editor or the loader, and the
    // test below then sends the player back to the map.
    const auto keep = [this](std::optional<Level> level) {
        if (level)
            m_level = std::make_unique<Level>(std::move(*level));
    };
    // A level drawn in the editor takes precedence over the one named in the game state, and
    // replaces that name too.
    if (auto* drawn = m_gridView->GetObject().Get<EditorLevelParams>()) {
        m_gameStateObject->levelSequenceName = drawn->GetLevelName();
        keep(drawn->MakeLevelFromEditor());
    } else {
        Routine loading = m_levelLoader->LoadLevel(m_gameStateObject->levelSequenceName, keep);
        co_await loading;
    }
    if (!m_level) {
        // The log tells why.
        m_scenes->GoToMap();
        co_return;
    }
    if (IsBotAiming()) {
        // The limit has to be in the level before SetupLevel, which builds the logic from it.
        m_level->turns = m_bot->GetSetup().moveLimit;
        m_bot->EnterLevel(*m_gridInput);
    }
    SetupLevel(*m_level);
    // The states use m_logic and the view, so the machine starts only after the setup.
    m_fsm.Start(&m_transition);
    m_popupManager->HideStatusBarAndMapMenuBar();
    ListenToLevel();
    co_await NextFrame();
    // Until this is set, OnLateUpdate leaves the state machine alone, so no transition is tested
    // during loading or in the frame after the setup.
    m_initialized = true;
    TavrelForZarn::AnnounceGameEvent(TavrelForZarn::GameEventType::LevelStarted);
}

void LevelManager::SetupLevel(const Level& level)
{
    // The seed is the second within the current minute, from 0 to 59. A level set up at 14:05:37
    // gets 37, so two starts in the same second of a minute share a seed.
    const auto second = std::chrono::floor<std::chrono::seconds>(GetClock().GetLocal()).time_since_epoch() % std::chrono::minutes(1);
    // The logic receives a reference to m_random, so the seed is set before the logic is built.
    m_random.SetSeed(static_cast<int>(second.count()));
    m_logic = std::make_unique<ZarnGameLogic>(level, m_services->Get<GameData>(),
        BoosterConfigs::GetLevelCharacters(*m_gameStateObject, m_services->Get<CharacterDatabase>()),
        Playfield::Surroundings{.random = m_random, .gridView = *m_gridView, .signals = GetRuntime().GetSignals()});
    m_logic->Setup(GetWinStreakReward());
    m_gameStateObject->levelObjectiveType = level.levelObjectiveType;
    m_gameStateObject->stars = level.stars;
    // The view reads the playfield after Setup has run. The level number is raised to at least 1,
    // so a 0 in the game state is shown as 1.
    m_gridView->SetupVisualization({.playfield = *m_logic,
        .level = level,
        .levelNumber = std::max(1, m_gameStateObject->levelNumberInChapter),
        .left = {m_logic->GetCharacters().left.type, m_gameStateObject->leftCharacterLevel},
        .right = {m_logic->GetCharacters().right.type, m_gameStateObject->rightCharacterLevel},
        .catapult = &m_catapult->GetObject()});
    // The scenery is optional; without a scroller the grid view gets no background here.
    if (auto* scenery = m_services->Find<BackgroundScroller>())
        m_gridView->SetBackground(*scenery);
    m_catapult->LoadCharacters(m_gameStateObject->leftCharacter, m_gameStateObject->rightCharacter);
    UpdateMovesCount();
    SetupVariables();
    m_gameHud->ResetToInitialState(*m_gameStateObject);
    // The rules have added themselves first.
    m_logic->GetEvents().AddHandler(*this);
    m_logic->GetEvents().AddHandler(m_gridView->GetRecorder());
    Dispatch<GameSignals::NewLevelStarted>(LevelMeta{.levelName = m_gameStateObject->levelSequenceName,
        .levelObjective = std::string(GetEnumeratorName(level.levelObjectiveType)),
        .turnCount = level.turns,
        .tirloCharacter = CharacterTypeMethods::GetId(m_logic->GetCharacters().left.type),
        .grobCharacter = CharacterTypeMethods::GetId(m_logic->GetCharacters().right.type)});
}

// How many good things the level begins with.
int LevelManager::GetWinStreakReward() const
{
    const CalendarEventManager& events = m_services->Get<CalendarEventManager>();
    // A positive cheat level replaces the tier of the event. Otherwise the tier counts only while
    // the event is active and not expired.
    int tier = m_gameStateObject->cheatWinStreakLevel;
    if (tier <= 0 && events.IsWinStreakEventActive() && !events.GetCurrentWinStreakEvent()->IsExpired())
        tier = events.GetCurrentWinStreakEvent()->GetPersistentCurrentWinStreakTier();
    const std::vector<int>& rewards = m_services->Get<GameConfig>().GetWinStreakRewards();
    // Tiers count from 1 and the last reward holds for all higher ones. With rewards {1, 2, 4},
    // tier 2 gives 2 and tier 7 gives 4; tier 0 or an empty list gives 0.
    return tier <= 0 || rewards.empty() ? 0 : rewards[std::min(static_cast<std::size_t>(tier), rewards.size()) - 1];
}

void LevelManager::SetupVariables()
{
    const bool hasRecord = m_gameStateObject->isRealGame && m_gameStateObject->isSagaLevel;
    m_variables->GetInt(LevelVariables::SCORE) = 0;
    // Only a real saga game has a stored record to beat; any other game starts from 0.
    m_variables->GetInt(LevelVariables::HIGH_SCORE) = hasRecord
        ? m_services->Get<GameProgress>().GetLevelRecord(m_gameStateObject->chapterNumber, m_gameStateObject->levelNumberInChapter).score
        : 0;
    m_variables->GetInt(LevelVariables::PREV_ROUND_HEIGHT) = 0;
    m_variables->GetInt(LevelVariables::GOALS_COLLECTED) = 0;
    // Only the first objective is tracked here, so the level needs at least one.
    m_variables->GetInt(LevelVariables::GOALS_REQUIRED) = m_logic->GetWinCondition().GetObjectives().front()->GetTarget();
    m_gameStateObject->currentStarsOrTrophiesThisLevel = 0;
}

void LevelManager::ListenToLevel()
{
    m_services->Get<Input>().ListenToBack(*this, [this] {
        OnPauseRequested();
        return true;
    });
    Listen<GameSignals::CheatWinLevel>([this] { m_wantCheatWin = true; });
    // The wish to win is cleared because both cheats are tested from the player's move, where the
    // win is listed first and would take precedence.
    Listen<GameSignals::CheatLoseLevel>([this] {
        m_wantCheatWin = false;
        m_wantCheatLose = true;
    });
    // Turns from bonus bubbles count once they were seen.
    Listen(m_gridView->GetTurnShown(), [this] {
        m_logic->GetWinCondition().ConsumeTurnBonus();
        UpdateMovesCount();
    });
    Listen<GameSignals::PlayerShotFinished>([this] { m_logic->MoverUpdateCheck(); });
    Listen<GameSignals::GridInputAllowed>([this] { m_start.ActivatePrelevelPowerUps(); });
    Listen<GameSignals::LevelTutorialActivated>([this](LevelTutorialType type) { OnLevelTutorialActivated(type); });
    Listen<GameSignals::BotActive>([this](const BotSetup& setup) { OnBotActivated(setup); });
}

void LevelManager::OnLateUpdate()
{
    if (m_initialized)
        m_fsm.Update();
}

void LevelManager::OnDestroyed()
{
    // Without a loaded level there is no logic, and no handler was added.
    if (!m_logic)
        return;
    m_logic->GetEvents().RemoveHandler(*this);
    m_logic->GetEvents().RemoveHandler(m_gridView->GetRecorder());
}

// A whole shot happens within one frame, and only while the grid stands still: so it always shows a finished turn.
void LevelManager::PlayTurn()
{
    // Nothing is lost by returning: the state is still current, and the next update tries again.
    if (!m_gridView->IsIdle())
        return;
    // The event depends on the state before and after the update. Idle both times means nothing
    // was left to play, so the player may move. Busy before and completed after means the game is
    // over. If a shot has just been played and the game goes on, no event is sent; a later call,
    // once the grid has shown the turn, finds the logic idle and hands over the move.
    const bool wasIdle = m_logic->IsIdle();
    do
        m_logic->ConditionalUpdate();
    while (m_logic->IsTurnRunning());
    if (wasIdle && m_logic->IsIdle())
        m_fsm.ProcessEvent(FSM_EVENT_CONTINUE);
    else if (!wasIdle && m_logic->IsGameCompleted())
        m_fsm.ProcessEvent(FSM_EVENT_GAME_OVER);
}

// Enemies that walk after a shot can finish each other off, while it is shown or while the player aims.
bool LevelManager::EndIfWonBetweenTurns()
{
    if (m_logic->IsGameCompleted())
        return true;
    // The logic must be idle, so that a win is not closed in the middle of a turn.
    if (!m_logic->IsIdle() || !m_logic->GetWinCondition().IsGameWon())
        return false;
    m_logic->EndWonLevel();
    return true;
}

// With the last goal, not only with the celebration: whoever bought a charge in between would get nothing for it.
bool LevelManager::IsLevelFinished() const { return m_end.IsWon() || m_logic->GetWinCondition().IsGameWon(); }

void LevelManager::UpdateMovesCount()
{
    // The variable and the signal get the same number, so call this after each change to the turns
    // to keep the two in step.
    const int turnsLeft = m_logic->GetWinCondition().GetRemainingTurnCount();
    m_variables->GetInt(LevelVariables::MOVES_COUNT) = turnsLeft;
    Dispatch<GameSignals::MovesLeftChanged>(turnsLeft);
}

void LevelManager::Disposed(TileObject& t)
{
    // Quests count each disposed tile by its type; the reason goes only into the signal.
    m_questManager->HandleTileDestroyed(t.GetTileObjectType());
    Dispatch<GameSignals::TileObjectDisposed>(t.GetTileObjectType(), t.GetDisposeReason());
}

void LevelManager::TurnEnded()
{
    UpdateMovesCount();
    int& score = m_variables->GetInt(LevelVariables::SCORE);
    int& highScore = m_variables->GetInt(LevelVariables::HIGH_SCORE);
    score = m_logic->GetWinCondition().GetScore();
    // The high score rises during play and never falls. With a record of 5000, a score of 4200
    // leaves it alone and 5600 replaces it.
    highScore = std::max(highScore, score);
    // Neither a hammer's blow nor the opponent costs a life: whoever has not shot yet can still leave for nothing.
    if (m_logic->GetWinCondition().GetTurnsUsed() > 0)
        m_gameManager->HandleTurnEnded();
}

void LevelManager::OnLevelTutorialActivated(LevelTutorialType type)
{
    if (const PowerUp powerUp = TutorialTypeMethods::GetEquivalentPowerUp(type); powerUp != PowerUp::None) {
        // The power-up is entered before the signal goes out, so that whoever reacts to it already
        // finds the new entry.
        m_infinitePowerUpTypesThisLevel.insert(powerUp);
        Dispatch<GameSignals::InventorySync>();
    }
    if (type != LevelTutorialType::InstantChargeTutorial)
        return;
    m_freeInstantCharges = true;
    m_forceInstantChargeUse = true;
}

// The test for null comes first, since there may be no bot.
bool LevelManager::IsBotAiming() const { return m_bot && m_bot->IsAiming(); }

// It gets as many turns as it was promised.
void LevelManager::OnBotActivated(const BotSetup& setup)
{
    if (!IsBotAiming())
        return;
    m_bot->EnterLevel(*m_gridInput);
    LevelWinCondition& winCondition = m_logic->GetWinCondition();
    // Adding the difference brings the count to the limit: with 12 turns left and a limit of 30,
    // 18 are added. With a limit of 10 the difference is -2.
    winCondition.AddExtraTurns(setup.moveLimit - winCondition.GetRemainingTurnCount());
    UpdateMovesCount();
}

void LevelManager::OnPauseRequested()
{
    // A pause is possible only while the player could shoot and no popup awaits an answer. At
    // other times the request is dropped, not kept for later.
    const bool mayPlayerMove = m_fsm.IsCurrent(&m_playerMove) && m_gridInput->IsReadyForInput();
    if (!mayPlayerMove || m_popupManager->IsAnswerAwaited())
        return;
    // Input and view are halted together. ResumeLevel undoes both, while QuitLevel wakes only the
    // view, because the level is being left.
    m_gridInput->SetPaused(true);
    m_gridView->OnGamePaused();
    Dispatch<GameSignals::PowerUpCanceled>();
    m_popupManager->GetPopup<PopupPauseButtons>().Open(
        {.onQuit = {*this, [this] { OfferToQuit(); }}, .onContinue = {*this, [this] { ResumeLevel(); }}});
}

void LevelManager::ResumeLevel()
{
    m_gridView->OnGameUnpaused();
    m_gridInput->SetPaused(false);
}

// With the first turn there is something to lose.
void LevelManager::OfferToQuit()
{
    // This matches TurnEnded, which reports a turn to the game manager only once one has been
    // used. Before that, leaving records no failure.
    if (m_logic->GetWinCondition().GetTurnsUsed() <= 0)
        return QuitLevel();
    const auto giveUp = [this] {
        QuitLevel();
        m_gameManager->HandleLevelFailed();
        Dispatch<GameSignals::LevelFailed>(m_logic->GetWinCondition());
        // Giving up does not pass through the LevelFailed state, so its bookkeeping is done here,
        // without the losing sequence and its popup.
        m_end.SendLevelEndAnalyticsEvent("pause_exit");
    };
    m_popupManager->GetPopup<PopupLevelPaused>().Open(
        {.isEOCLevel = m_gameManager->IsEocEventLevel(), .currentWinStreakTier = m_gameManager->GetWinStreakBeforeLevelStart()}, {*this, giveUp},
        {*this, [this] { ResumeLevel(); }});
}

void LevelManager::QuitLevel()
{
    m_services->Get<NetworkManager>().GetConnection().SendOperationQueueToServer();
    // This is announced for every quit, even before the first turn.
    TavrelForZarn::AnnounceGameEvent(TavrelForZarn::GameEventType::LevelFailed);
    m_gridView->OnGameUnpaused();
    m_scenes->GoToMap();
}

// Only the view changes; the level goes on.
void LevelManager::SetBackgroundTheme(int theme)
{
    if (m_gameStateObject->themeIndex == theme)
        return;
    m_gameStateObject->themeIndex = theme;
    SceneObject& scene = *GetObject().GetParent();
    // The old scenery goes before the new one is made, so the scene does not hold two.
    if (auto* old = scene.GetInChildren<BackgroundScroller>())
        old->GetObject().Destroy();
    const ChapterConfig::Chapter* chapter = m_gameManager->GetCurrentChapterConfig();
    if (!chapter)
        return;
    // The new scenery becomes a child of the same scene, where the next change of theme will look
    // for it.
    SceneObject& scenery = m_services->Get<Templates>().Create(AssetUtility::GetTemplate(chapter->ingameThemeTemplate), scene);
    if (auto* scroller = scenery.GetInChildren<BackgroundScroller>())
        m_gridView->SetBackground(*scroller);
}

}
