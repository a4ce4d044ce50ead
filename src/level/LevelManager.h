#pragma once
#include "engine/scene/SceneObject.h"
#include "foundation/FSM.h"
#include "foundation/GameRandom.h"
#include "foundation/definitions/PowerUp.h"
#include "foundation/signals/LevelMeta.h"
#include "level/LevelEnd.h"
#include "level/LevelStart.h"
#include "puzzle/playfield/IGameEvents.h"
#include <memory>
#include <optional>
#include <set>

namespace zarn {

class Bot;
class CatapultView;
class GameHud;
class GameManager;
class GridInput;
class GridView;
class LevelLoader;
class PopupManager;
class QuestManager;
class Scenes;
class Variables;
class ZarnGameLogic;
struct BotSetup;
struct GameStateObject;
struct Level;
struct LevelCharacters;
enum class LevelTutorialType;

// Leads a level from the moment its scene stands until the player leaves it: it loads the level, lets the rules take each turn further
// while the grid stands still, and decides what comes when the turns are over.
class LevelManager : public engine::Component, public IGameEvents {
public:
    LevelManager();
    ~LevelManager() override;

    // The rules of the level that is played. There are none before the level is loaded.
    bool HasLogic() const { return m_logic != nullptr; }
    ZarnGameLogic& GetLogic() const { return *m_logic; }
    GridInput& GetGridInput() const { return *m_gridInput; }
    // "Transition", "StartDialog", "PlayerMove", "GameMove" and so on.
    std::string_view GetState() const { return m_fsm.GetCurrentStateName(); }

    // The player has made a move, and the rules go on.
    void OnPlayerInputDone() { m_fsm.ProcessEvent(FSM_EVENT_CONTINUE); }
    // The level is won, and what follows is only celebration.
    bool IsLevelFinished() const;
    // A lesson gives away what it teaches.
    bool HasInfiniteAmountOfPowerup(PowerUp powerUp) const { return m_infinitePowerUpTypesThisLevel.contains(powerUp); }
    // Shows how many turns are left.
    void UpdateMovesCount();
    void OnPauseRequested();
    // For tools that photograph levels: the same level in another chapter's scenery.
    void SetBackgroundTheme(int theme);

    // For the lesson about charges that are bought.
    bool AreInstantChargesFree() const { return m_freeInstantCharges; }
    bool GetForceInstantChargeUse() const { return m_forceInstantChargeUse; }
    void SetForceInstantChargeUse(bool force) { m_forceInstantChargeUse = force; }

    // What came of a state that somebody else carries out.
    enum Event { FSM_EVENT_CONTINUE = 1, FSM_EVENT_CONTINUE_WITH_MORE_TURNS = 2, FSM_EVENT_ACCEPT_GAME_END = 3, FSM_EVENT_GAME_OVER = 4 };
    void Answer(Event event) { m_fsm.ProcessEvent(event); }
    bool IsBotAiming() const;

private:
    void Inject(engine::Container& container) override;
    void OnStarted() override;
    void OnLateUpdate() override;
    void OnDestroyed() override;

    // What the rules tell.
    void Disposed(TileObject& t) override;
    void TurnStarted() override { UpdateMovesCount(); }
    void TurnEnded() override;
    void GameFailed() override { UpdateMovesCount(); }

    void ConnectStates();
    void PlayTurn();
    bool EndIfWonBetweenTurns();
    void OnLevelTutorialActivated(LevelTutorialType type);
    void OnBotActivated(const BotSetup& setup);
    void ResumeLevel();
    void OfferToQuit();
    void QuitLevel();

    engine::Routine CoStart();
    void SetupLevel(const Level& level);
    int GetWinStreakReward() const;
    void SetupVariables();
    void ListenToLevel();

    engine::Ref<CatapultView> m_catapult;
    BOOST_DESCRIBE_CLASS(LevelManager, (Component), (), (), (m_catapult, OnPauseRequested))

    // None in a build for players.
    Bot* m_bot = nullptr;
    GameHud* m_gameHud = nullptr;
    GameManager* m_gameManager = nullptr;
    GameStateObject* m_gameStateObject = nullptr;
    GridInput* m_gridInput = nullptr;
    GridView* m_gridView = nullptr;
    LevelLoader* m_levelLoader = nullptr;
    PopupManager* m_popupManager = nullptr;
    QuestManager* m_questManager = nullptr;
    Scenes* m_scenes = nullptr;
    Variables* m_variables = nullptr;
    engine::Container* m_services = nullptr;

    GameRandom m_random{0};
    std::unique_ptr<Level> m_level;
    std::unique_ptr<ZarnGameLogic> m_logic;
    std::set<PowerUp> m_infinitePowerUpTypesThisLevel;
    bool m_initialized = false;
    bool m_wantCheatWin = false;
    bool m_wantCheatLose = false;
    bool m_freeInstantCharges = false;
    bool m_forceInstantChargeUse = false;

    LevelStart m_start{*this};
    LevelEnd m_end{*this};

    FSM m_fsm;
    FSM::State m_transition;
    FSM::State m_startDialog;
    FSM::State m_playerMove;
    FSM::State m_gameMove;
    FSM::State m_outOfTurns;
    FSM::State m_decideWinOrFailure{"DecideWinOrFailure"};
    FSM::State m_winningState;
    FSM::State m_cutscene;
    FSM::State m_levelCompleted;
    FSM::State m_levelCompletedNoCutscene;
    FSM::State m_levelFailed;
};

}
