#pragma once
#include "engine/core/Signal.h"
#include "puzzle/level/Level.h"
#include "puzzle/playfield/IGameEvents.h"
#include "puzzle/playfield/Playfield.h"
#include "puzzle/turn/CatapultFeeder.h"
#include "puzzle/turn/TurnResolution.h"

namespace zarn {

class IChargingBooster;
class IShotPathCalculator;
class LevelWinCondition;
struct EngineConfig;
enum class ExtraTurnSource;

// Plays the turns of one level. The player's moves only begin a turn; ConditionalUpdate then takes it further, a step at a time, until
// the logic waits for the player or for the screen. Everything that happens is told through the events of the playfield.
class GameLogic : public Playfield, private IGameEvents {
public:
    GameLogic(const Level& level, const EngineConfig& config, std::unique_ptr<ITileObjectFactory> factory, const Surroundings& surroundings);
    ~GameLogic() override;

    // Fills the grid. Whoever listens to the level's events is added afterwards, so that the rules hear each event first. A streak
    // of wins brings so many explosive bubbles.
    void Setup(int streakAmount = 0);

    // Puts the bubbles of the last calculated shot on the grid, still to be sent off by StartTurn.
    std::vector<TileObject*> LaunchCurrentBubble(TileObjectType bubbleType, Modifiers modifier);
    void StartTurn();
    // Hits one cell with the hammer. False when there is nothing to hit.
    bool StartDirectManipulation(IntVec2 hitHex);
    void LaunchGrobBooster();
    // One step. It does nothing while the logic waits for somebody.
    void ConditionalUpdate();
    // The player has seen the shot: wheels, conveyors and enemies move, once for each turn.
    void MoverUpdateCheck();
    // Enemies that walked have met the goal by themselves: the next steps end the level as after a turn.
    void EndWonLevel();

    bool IsIdle() const { return m_state == State::Idle; }
    bool IsDirectlyManipulating() const { return m_state == State::DirectManipulation; }
    bool IsOutOfTurns() const { return m_state == State::OutOfTurns; }
    bool IsGameFailed() const { return m_state == State::GameFailed; }
    bool IsGameCompleted() const { return m_state == State::GameCompleted; }
    // Only steps in these states depend on nobody.
    bool IsTurnRunning() const { return m_state == State::TurnStart || m_state == State::ObjectUpdate; }

    // After running out of turns.
    void ContinueFailedGameWithNewMoves(int addTurns, ExtraTurnSource source);
    void AcceptFailedGame();
    void AddMovesFromPowerUp(int count);

    const Level& GetCurrentLevel() const { return m_level; }
    LevelWinCondition& GetWinCondition() { return *m_winCondition; }
    CatapultFeeder& GetBubbleFeeder() { return m_catapultFeeder; }
    IShotPathCalculator& GetShotCalculator() { return *m_shotPathCalculator; }
    IMatchLogic& GetMatchLogic() { return *m_matchLogic; }
    IChargingBooster& GetTirloBooster() { return *m_tirloBooster; }
    IChargingBooster& GetGrobBooster() { return *m_grobBooster; }

    // Drops what nothing holds, opens a lock whose goal is met, and clears away what is gone. Every turn ends with it.
    void RoundEnd();

protected:
    // How a level is set up, in this order.
    virtual void ConvertGoalSpawners() = 0;
    virtual void SetupBoosters() = 0;
    virtual void SetupScrollLocks() = 0;
    virtual std::unique_ptr<LevelWinCondition> SetupLevelWinCondition() = 0;

    void SetShotPathCalculator(std::unique_ptr<IShotPathCalculator> calculator);
    // The damage is done to what its shots pass on their way.
    void SetTirloBooster(std::unique_ptr<IChargingBooster> booster, int damagePerShot);
    void SetGrobBooster(std::unique_ptr<IChargingBooster> booster);

private:
    enum class State {
        TurnStart,
        // Bubbles pop and explosives go off until nothing stirs any more.
        ObjectUpdate,
        // The hammer falls.
        DirectManipulation,
        // Waits for the player's next move.
        Idle,
        GameFailed,
        GameCompleted,
        // Waits for the player to take more turns or to give up.
        OutOfTurns,
    };

    // The win condition and the boosters hear of everything before the others do.
    void TurnStarted() override;
    void BubbleLaunched(TileObject& t, const ShotPath& path, ShotLaunchReason reason) override;
    void Disposed(TileObject& t) override;
    void TurnEnded() override;
    void GameCompleted() override;

    // The steps of the states. The first one after a state was set enters it.
    void UpdateTurnStart(bool isEntering);
    void UpdateObjectState(bool isEntering);
    void UpdateDirectManipulation(bool isEntering);
    void UpdateIdle(bool isEntering);
    void SetState(State state);
    // The last goal may go without a shot, by itself.
    void CompleteIfWon();
    void OnHammerCompleted();

    void UpdateAvailableBubbleTypes();
    void RemoveAllObjectsAtLevelEnd();

    Level m_level;
    CatapultFeeder m_catapultFeeder;
    std::unique_ptr<IMatchLogic> m_matchLogic;
    TurnResolution m_resolution;
    std::unique_ptr<IShotPathCalculator> m_shotPathCalculator;
    std::unique_ptr<LevelWinCondition> m_winCondition;
    // A booster may be replaced while it fires.
    std::shared_ptr<IChargingBooster> m_tirloBooster;
    std::shared_ptr<IChargingBooster> m_grobBooster;

    State m_state = State::Idle;
    bool m_isEnterState = false;
    bool m_wasTurnConsumed = false;
    // Movers and enemies have not yet moved since the last shot.
    bool m_isMoveDue = false;
    // The Grob has acted, not the player: wheels and conveyors wait.
    bool m_freezeMovers = false;

    TileObject* m_hammerTarget = nullptr;
    // Connected as long as the hammer falls.
    engine::Connection m_hammerCompleted;
};

}
