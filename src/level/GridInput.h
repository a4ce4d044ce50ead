#pragma once
#include "engine/scene/SceneObject.h"
#include "foundation/FSM.h"
#include "puzzle/tiles/TileObjectType.h"
#include <array>

namespace engine {
class Input;
class View;
}

namespace zarn {

class GridView;
class LevelManager;

// Turns touches into the player's moves: a finger above the catapult aims, and where it lets go, the bubble flies. A tap on the catapult
// swaps its two bubbles. It stands where shots begin.
class GridInput : public engine::Component {
public:
    GridInput();

    // Once in a level, when its rules are there.
    void FirstTimeSetup();
    // The player's next move begins.
    void StartInput() { m_fsm.ProcessEvent(FSM_EVENT_READY_FOR_INPUT); }

    bool IsPaused() const { return m_isPaused; }
    void SetPaused(bool paused) { m_isPaused = paused; }

    // What happens when the finger is at this place of the world, and when it lets go there. False when nothing can be shot there.
    void Aim(engine::Vec2 point);
    bool Shoot(engine::Vec2 point);
    void SwapBubbles();
    TileObjectType GetActiveShotType() const { return m_shotTypes[0]; }
    bool IsReadyForInput() const { return m_fsm.IsCurrent(&m_readyForInput); }

private:
    enum Event { FSM_EVENT_READY_FOR_INPUT = 2, FSM_EVENT_INPUT_DONE = 4 };

    void Inject(engine::Container& container) override;
    void OnUpdate() override { m_fsm.Update(); }
    void OnDraw(engine::Painter& painter) override;

    void FeedInNewBubble();
    void ConfigureShots();
    void ReadTouch();
    void DoShot();
    void ShowBubbles();

    // Where the bubbles lie that come next.
    engine::Ref<engine::SceneObject> m_cup;
    engine::Ref<engine::SceneObject> m_next;
    BOOST_DESCRIBE_CLASS(GridInput, (Component), (), (), (m_cup, m_next))

    engine::Input* m_input = nullptr;
    engine::View* m_view = nullptr;
    GridView* m_gridView = nullptr;
    LevelManager* m_levelManager = nullptr;
    std::array<TileObjectType, 2> m_shotTypes{};
    bool m_isPaused = false;
    bool m_isAiming = false;

    FSM m_fsm;
    FSM::State m_waitForEngine{"WaitForEngine"};
    FSM::State m_waitForView{"WaitForView"};
    FSM::State m_readyForInput;
    FSM::State m_doShot;
};

}
