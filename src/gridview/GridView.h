#pragma once
#include "engine/scene/SceneObject.h"
#include "foundation/FSM.h"
#include "foundation/definitions/CharacterType.h"
#include "gridview/TurnRecorder.h"
#include "gridview/WobblingWaves.h"
#include "gridview/wires/WireRedraw.h"
#include "puzzle/playfield/IGridView.h"
#include <map>
#include <optional>

namespace zarn {

class BackgroundScroller;
class GameCamera;
class GameFxPools;
class GameGrid;
class IGridEffects;
class LevelViews;
class MovesCounter;
class Playfield;
class PortalSwitching;
class ScreenBounds;
class TileObjectView;
class TileObjectViewFactory;
enum class AnimatedlyGainableType;
struct GameData;
struct Level;

// Shows the grid of a level, and every turn on it. The rules play a whole turn within one frame; what they tell becomes a timeline of
// actions that are shown over the next frames, and only then may play go on.
//
// Rows grow downwards and play begins at the bottom, so only the lowest rows have views at first; more are made above them as the level
// is cleared. The lowest row that holds the level stands on a line above the catapult.
class GridView : public engine::Component, public IGridView {
public:
    struct Character {
        CharacterType type = CharacterType::None;
        int level = 0;
    };
    // The level to show, which lasts until the next one.
    struct Setup {
        Playfield& playfield;
        const Level& level;
        // Counts from 1, within its chapter if it has one.
        int levelNumber = 1;
        // The one who shoots.
        Character left = {};
        Character right = {};
        // Comes to stand under the line; there may be none.
        engine::SceneObject* catapult = nullptr;
    };

    GridView();
    ~GridView() override;

    // In this order: while the level loads, before its start dialog if there is one, when that opens, and when it closes.
    // The grid hears of turns when its recorder is added to the playfield's events, as the last one.
    void SetupVisualization(const Setup& setup);
    void PrimeIntro();
    void PlayIntro() { m_fsm.ProcessEvent(CONTINUE); }
    void WinStreakActivation();

    // Everything has been shown, and the player can go on. Never before the end of the intro.
    bool IsIdle() const { return m_fsm.IsCurrent(&m_idle); }
    bool AreBlockingActionsRunning() const { return !IsIdle(); }
    // "Start", "Intro", "Idle" or "RunActions".
    std::string_view GetState() const { return m_fsm.GetCurrentStateName(); }
    // A turn has been shown. Dispatched just before the grid is idle, for what must be settled before the next one.
    engine::Signal<>& GetTurnShown() { return m_turnShown; }

    // The game's time stands still, and the level is blurred. Afterwards time goes on as fast as before.
    void OnGamePaused();
    void OnGameUnpaused();

    // Adds to what the grid has to show, and begins to show it unless that goes on already.
    void AddAction(std::unique_ptr<GridObjectAction> action);
    void RunActionsStart();
    TurnRecorder& GetRecorder() { return m_recorder; }
    // What the recorder does at the end of a turn: it climbs to a row, if the grid is to scroll, and lets all be shown.
    std::optional<int> Climb();
    void OnTurnRecorded() { m_fsm.ProcessEvent(TURN_ENDED); }

    // Portals work only while all of their group can be seen, and none does while the hammer waits for its target.
    void ActivateOrDeactivatePortalsWhereNeeded() override;
    void DisablePortals();

    // None when the object has no view, or when it is gone.
    static TileObjectView* GetView(const TileObject& t);
    // Those of objects that are in play.
    const std::vector<engine::Ref<TileObjectView>>& GetTileObjectViews() const;
    // For a bubble that waits in the catapult.
    TileObjectView& CreateDetachedTileObjectView(TileObjectType t, engine::SceneObject& parent);
    // A booster's shot looks different when it is borrowed.
    void ShowShooter(const TileObjectView& view) const;
    TileObjectViewFactory& GetViewFactory() const;
    LevelViews& GetViews() const { return *m_views; }
    const WobblingConfig& GetWobblingConfig() const { return *m_wobblingConfig; }
    WobblingWaves GetWaves() const;

    // A post of a beam or a band has come, moved or gone.
    void OnGroupModified(int groupId) { m_wireRedraw.OnGroupModified(groupId); }
    // A tile bursts, and those around feel it.
    void OnDestroyEffectSpawned(const TileObject& t) const;

    const GameGrid& GetGameGrid() const;
    Playfield& GetPlayfield() const { return *m_playfield; }
    const GameData& GetGameData() const;
    const ScreenBounds& GetScreenBounds() const { return *m_screenBounds; }
    // The points and lights that rise from the grid.
    GameFxPools& GetFxPools() const { return *m_fxPools; }
    // None where a grid is only looked at.
    IGridEffects* FindEffects() const;
    void PostAudioEvent(std::string_view event) const;
    // Where in the world the counter is now, to which things fly that are gained. Who shows the counters names them; until then it is where
    // they usually are.
    engine::Vec2 GetCollectTarget(AnimatedlyGainableType type) const;
    void SetCollectTarget(AnimatedlyGainableType type, const engine::SceneObject& counter) { m_collectTargets[type].counter = &counter; }
    // As it was given at setup.
    engine::SceneObject* GetCatapult() const { return m_catapult.Get(); }
    const Character& GetLeftCharacter() const { return m_left; }
    const Character& GetRightCharacter() const { return m_right; }

    // The highest row that a tile or its group reaches.
    int GetTopRowOfGroup(const TileObject& t) const;
    // The row that stands on the bottom line.
    int GetFirstEmptyRow() const { return m_firstEmptyRow; }
    float GetGridBottomLineTargetY() const { return m_gridBottomLineTargetY; }
    // Where the grid stands when this row is on the bottom line.
    float GetPositionYForRow(int row) const;
    // All that these two cells and the ones between them cover, within the grid.
    static engine::Rect GetTileBlockArea(IntVec2 fromHex, IntVec2 toHex);
    // From the top down to the row on the bottom line, and down to the last one.
    engine::Rect GetActiveArea() const { return GetAreaDownTo(m_firstEmptyRow); }
    engine::Rect GetOccupiedArea() const;
    // Where bubbles can fly, within the grid: from the lowest closed lock down to the bottom of the screen.
    engine::Rect GetPlayArea() const;

    // In rows.
    int GetHeightClimbed() const { return m_heightClimbed; }
    int GetMaximumScrollHeight() const { return m_maximumScrollHeight; }
    // How far the scenery has moved, from 0 at the bottom to 1; and how far it should have, after what has been climbed.
    float GetNormalizedScroll() const;
    // The scenery can be exchanged at any time.
    void SetBackground(BackgroundScroller& background);
    void SetNormalizedScroll(float scroll);
    float GetNewNormalizedScroll() const;

    // For taking pictures of a level. There is no border before the level is set up.
    engine::SceneObject* GetBorder() const { return m_border.Get(); }
    void SetCameraScrollDisabled(bool isDisabled) { m_isCameraScrollDisabled = isDisabled; }
    void SetBackgroundScrollDisabled(bool isDisabled) { m_isBackgroundScrollDisabled = isDisabled; }
    void SetTirloChargingEffectDisabled(bool isDisabled) { m_isTirloChargingEffectDisabled = isDisabled; }
    void SetGrobChargingEffectDisabled(bool isDisabled) { m_isGrobChargingEffectDisabled = isDisabled; }
    bool IsTirloChargingEffectDisabled() const { return m_isTirloChargingEffectDisabled; }
    bool IsGrobChargingEffectDisabled() const { return m_isGrobChargingEffectDisabled; }

    // What the rules ask for.
    RowRange GetVisibleRows() const override;
    engine::Vec2 GetGlobalSpaceOffset() const override { return GetObject().GetWorldPosition(); }
    bool IsShown(const TileObject& t) const override { return GetView(t) != nullptr; }
    void CreateAllLines() override;
    void OnHammered(TileObject& t) override;
    void OnCollectibleDropped(TileObject& t) override;
    void OnConveyorMoved() override;
    void OnConveyorTeleported(ConveyorPortalTileObject& conveyor) override;
    void OnTirloBoosterLoaded() override;

private:
    enum FsmEvent { CONTINUE = 1, TURN_ENDED = 2, SCROLLING_DONE = 3 };

    // Where things stand at one end of the intro.
    struct IntroPlaces {
        float grid = 0;
        float background = 0;
        float catapult = 0;
    };

    struct CollectTarget {
        engine::Vec2 usualPlace;
        engine::Ref<const engine::SceneObject> counter{};
    };

    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnUpdate() override { m_fsm.Update(); }
    void OnLateUpdate() override;
    void OnDestroyed() override;

    void CreateLevel(const Level& level);
    void PlaceLevel(int levelNumber);
    void IntroScrollLevel();
    // From 0, before it, to 1.
    void ShowIntro(float progress);
    void OnIntroEnded();
    engine::Routine CoRunActions();
    void RunActionsEnd();
    // None where there is no catapult.
    MovesCounter* FindMovesCounter() const;

    void ShowReward(TileObjectView& view);

    engine::Rect GetAreaDownTo(int row) const;

    engine::Ref<ScreenBounds> m_screenBounds;
    engine::OptionalRef<GameCamera> m_gameCamera;
    engine::OptionalRef<BackgroundScroller> m_background;
    std::shared_ptr<const WobblingConfig> m_wobblingConfig = std::make_shared<WobblingConfig>();
    // How many rows fit between the top of the screen and the bottom line.
    int m_visibleRows = 11;
    // From the bottom line down to the catapult.
    float m_catapultOffset = 4;
    // Each level begins a little higher up in its scenery than the one before.
    float m_initialScrollIncrementPerLevel = 0.02F;
    // So many rows lead through all of the scenery.
    int m_maximumScrollHeight = 200;
    BOOST_DESCRIBE_CLASS(GridView, (Component), (), (),
        (m_screenBounds, m_gameCamera, m_background, m_wobblingConfig, m_visibleRows, m_catapultOffset, m_initialScrollIncrementPerLevel,
            m_maximumScrollHeight))

    engine::Container* m_services = nullptr;
    std::unique_ptr<GameFxPools> m_fxPools;
    std::map<AnimatedlyGainableType, CollectTarget> m_collectTargets;
    // All that belongs to the present level.
    engine::Ref<engine::SceneObject> m_content;
    // Lies over the top of the level.
    engine::Ref<engine::SceneObject> m_border;
    Playfield* m_playfield = nullptr;
    std::unique_ptr<PortalSwitching> m_portals;
    engine::Ref<engine::SceneObject> m_catapult;
    Character m_left;
    Character m_right;
    std::unique_ptr<LevelViews> m_views;
    WireRedraw m_wireRedraw;
    int m_firstEmptyRow = -1;
    int m_heightClimbed = 0;
    float m_gridBottomLineTargetY = 0;
    float m_initialNormalizedLevelScroll = 0;
    bool m_isPaused = false;

    bool m_isCameraScrollDisabled = false;
    bool m_isBackgroundScrollDisabled = false;
    bool m_isTirloChargingEffectDisabled = false;
    bool m_isGrobChargingEffectDisabled = false;

    FSM m_fsm;
    FSM::State m_start{"Start"};
    FSM::State m_intro{"Intro", [this] { IntroScrollLevel(); }};
    FSM::State m_idle{"Idle"};
    FSM::State m_runActions{"RunActions", [this] { RunActionsStart(); }, [this] { RunActionsEnd(); }};
    engine::Signal<> m_turnShown;
    // Only levels with a start dialog have an intro.
    std::optional<IntroPlaces> m_introStart;
    IntroPlaces m_introEnd;

    ActionTimeline m_actions;
    TurnRecorder m_recorder{*this, m_actions};
    engine::RoutineHandle m_runningActions;
};

}
