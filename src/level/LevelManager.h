#pragma once
#include "engine/scene/Component.h"
#include "foundation/FSM.h"
#include "foundation/GameRandom.h"
#include "foundation/definitions/PowerUp.h"
#include "foundation/signals/LevelMeta.h"
#include "puzzle/turn/IGameEvents.h"
#include <memory>
#include <optional>
#include <set>

namespace zarn {

class GridInput;
class ZarnGameLogic;
struct Level;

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

    // The player has made a move, and the rules go on.
    void OnPlayerInputDone() { m_fsm.ProcessEvent(FSM_EVENT_CONTINUE); }
    // The level is won, and what follows is only celebration.
    bool IsLevelFinished() const { return m_winningSequence; }
    // A lesson gives away what it teaches.
    bool HasInfiniteAmountOfPowerup(PowerUp powerUp) const { return m_infinitePowerUpTypesThisLevel.contains(powerUp); }
    // Shows how many turns are left.
    void UpdateMovesCount();

    // For the lesson about charges that are bought.
    bool AreInstantChargesFree() const { return m_freeInstantCharges; }
    bool GetForceInstantChargeUse() const { return m_forceInstantChargeUse; }
    void SetForceInstantChargeUse(bool force) { m_forceInstantChargeUse = force; }

private:
    enum Event { FSM_EVENT_CONTINUE = 1, FSM_EVENT_CONTINUE_WITH_MORE_TURNS = 2, FSM_EVENT_ACCEPT_GAME_END = 3, FSM_EVENT_GAME_OVER = 4 };

    BOOST_DESCRIBE_CLASS(LevelManager, (Component), (), (), ())

    GridInput* m_gridInput = nullptr;
    FSM m_fsm;
    GameRandom m_random{0};
    std::unique_ptr<ZarnGameLogic> m_logic;
    std::set<PowerUp> m_infinitePowerUpTypesThisLevel;
    bool m_winningSequence = false;
    bool m_freeInstantCharges = false;
    bool m_forceInstantChargeUse = false;
};

}
