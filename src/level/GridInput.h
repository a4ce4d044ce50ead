#pragma once
#include "engine/core/Name.h"
#include "engine/scene/SceneObject.h"
#include "foundation/FSM.h"
#include "level/BoosterLoader.h"
#include "level/previews/ShotPreviews.h"
#include "level/touch/InputState.h"
#include "puzzle/grid/GridUtils.h"
#include "puzzle/tiles/TileObjectType.h"
#include <memory>

namespace engine {
class Templates;
}

namespace zarn {

class Bot;
class BubbleCarousel;
class CarouselLogic;
class CatapultView;
class GameHud;
class GameViewEffects;
class GridHighlighting;
class GridView;
class LevelManager;
class ZarnGameLogic;
struct GameStateObject;
enum class CharacterType;
enum class CharacterPosition;

// Turns touches into the player's moves: a finger above the catapult aims, one that pulls back below it shoots the other way, and a tap on
// the waiting bubbles swaps them. It also brings power-ups and the characters' boosters to the catapult. It stands where shots begin.
//
// Every move goes the same way: wait until the turn before it has been shown, feed the catapult, load what the characters have charged,
// let the player aim, shoot.
class GridInput : public engine::Component {
public:
    GridInput();
    ~GridInput() override;

    // Once in a level, when its rules are there.
    void FirstTimeSetup();
    bool IsInitialized() const { return m_carouselLogic != nullptr; }
    // The player's next move begins.
    void StartInput();

    bool IsPaused() const { return m_isPaused; }
    void SetPaused(bool paused) { m_isPaused = paused; }
    // "WaitForEngine", "WaitForView", "ReadyForInput" and so on.
    std::string_view GetState() const { return m_fsm.GetCurrentStateName(); }
    bool IsReadyForInput() const { return m_fsm.IsCurrent(&m_readyForInput); }

    // What a finger does at this place of the world, and when it lets go there. False when nothing can be shot there now.
    void Aim(engine::Vec2 point);
    bool Shoot(engine::Vec2 point);
    void SwapBubbles() { m_fsm.ProcessEvent(FSM_EVENT_SWAP_BUBBLE); }
    TileObjectType GetActiveShotType() const;

    GridView& GetGridView() const { return *m_gridView; }
    BubbleCarousel& GetCarousel() const { return *m_bubbleCarousel; }
    CarouselLogic& GetCarouselLogic() const { return *m_carouselLogic; }
    InputState& GetInputState() const { return *m_inputState; }

    // How a trembling finger's last positions become one; in seconds.
    float GetTimeWindow() const { return m_inputAveragingWindow; }
    void SetTimeWindow(float seconds) { m_inputAveragingWindow = seconds; }
    float GetDiscardWindow() const { return m_inputDiscardWindow; }
    void SetDiscardWindow(float seconds) { m_inputDiscardWindow = seconds; }
    InputAverage GetAverage() const { return m_inputAverage; }
    void SetAverage(InputAverage average) { m_inputAverage = average; }
    const std::vector<SensitivityCurve>& GetSensitivityCurves() const { return m_sensitivityCurves; }

    ShotPreviews& GetPreviews() { return m_previews; }

    // What comes of something that another class carries out.
    enum Event {
        FSM_EVENT_CONTINUE = 1,
        FSM_EVENT_READY_FOR_INPUT,
        FSM_EVENT_SWAP_BUBBLE,
        FSM_EVENT_INPUT_DONE,
        FSM_EVENT_ADD_RAINBOW_BUBBLE,
        FSM_EVENT_INIT_RAINBOW_BUBBLE,
        FSM_EVENT_LAUNCH_AUTO_BOOSTER,
        FSM_EVENT_INIT_INSTANT_BOOSTER,
        FSM_EVENT_POWER_UP_CANCELED,
        FSM_EVENT_BORROWED_BOOSTER_FIRED,
    };
    void Answer(Event event) { m_fsm.ProcessEvent(event); }
    void TriggerContinueEvent();
    ZarnGameLogic& GetLogic() const;

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnUpdate() override;

    void ConnectStates();
    void ListenToLevel();
    void AddPreviewHandlers();

    void FeedInNewBubble();
    void OnEnterInput();
    void OnExitInput();
    void UpdateShotPathCalculator();

    void OnEnterInputRegular();
    void OnUpdateInputRegular();
    void OnEnterInputHammer();
    void OnUpdateInputHammer();
    void UpdateBotAiming();
    InputState::Result ReadTouch();
    void OnTouchReleased(engine::Vec2 point);
    void StopAiming();
    void CalculateShot(engine::Vec2 point);
    bool LaunchBubble();

    void DoShot();
    void ShootBubble();
    void HitWithHammer();

    void ActivateHammer();
    void ActivateRainbow();
    void OnRainbowLoaded();
    void CancelConsumableBooster();
    void ActivateAdditionalSlot();

    engine::Ref<BubbleCarousel> m_bubbleCarousel;
    engine::TemplateName m_aimLine;
    // Comes to it for the rainbow bubble.
    engine::TemplateName m_rainbowAimLine;
    engine::TemplateName m_umbekPreviewAsset;
    // The first one holds unless the settings name another.
    std::vector<SensitivityCurve> m_sensitivityCurves;
    BOOST_DESCRIBE_CLASS(GridInput, (Component), (), (), (m_bubbleCarousel, m_aimLine, m_rainbowAimLine, m_umbekPreviewAsset, m_sensitivityCurves))

    engine::Container* m_services = nullptr;
    engine::Templates* m_templates = nullptr;
    GridView* m_gridView = nullptr;
    LevelManager* m_levelManager = nullptr;
    GridHighlighting* m_gridHighlighting = nullptr;
    CatapultView* m_catapultView = nullptr;
    GameHud* m_gameHud = nullptr;
    GameViewEffects* m_gameViewEffects = nullptr;
    GameStateObject* m_gameStateObject = nullptr;
    // None in a build for players.
    Bot* m_bot = nullptr;

    std::unique_ptr<InputState> m_inputState;
    std::unique_ptr<CarouselLogic> m_carouselLogic;
    BoosterLoader m_boosters{*this};
    ShotPreviews m_previews;
    float m_inputDiscardWindow = 0.03F;
    float m_inputAveragingWindow = 0.09F;
    InputAverage m_inputAverage = InputAverage::Median;

    bool m_isPaused = false;
    // The hammer waits for its target.
    bool m_hammerAimingActive = false;
    IntVec2 m_hammerHitHex = GridUtils::InvalidPos;
    // In real time.
    double m_aimingStartTime = 0;
    InputAction m_lastInputAction = InputAction::None;
    // Of the shot that is calculated, if there is one.
    std::optional<engine::Vec2> m_prevInputPos;
    int m_prevCollisionRevision = 0;

    // How touches are read while the player may act.
    FSM m_fsmProcessInput;
    FSM::State m_regularInput;
    FSM::State m_hammerInput;
    FSM::State m_botInput;

    FSM m_fsm;
    FSM::State m_waitForEngine{"WaitForEngine"};
    FSM::State m_waitForView{"WaitForView"};
    FSM::State m_feedInNewBubble;
    FSM::State m_loadChargingBooster;
    FSM::State m_readyForInput;
    FSM::State m_doShot;
    FSM::State m_swappingBubble;
    FSM::State m_waitForRainbowBubble;
    FSM::State m_addingRainbowBubble;
    FSM::State m_launchAutoBooster;
    FSM::State m_instantCharge;
    FSM::State m_paused{"Paused"};
    FSM::State m_debugUI{"DebugUI"};
    FSM::State m_finished{"Finished"};
};

}
