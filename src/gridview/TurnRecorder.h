#pragma once
#include "gridview/ActionTimeline.h"
#include "puzzle/config/ObjectiveTypes.h"
#include "puzzle/playfield/IGameEvents.h"

namespace zarn {

class BubbleShotAction;
class GridView;
class TileObjectView;

// Turns what the rules tell of a turn into actions of the grid's timeline, and says when each begins.
class TurnRecorder : public IGameEvents {
public:
    TurnRecorder(GridView& gridView, ActionTimeline& timeline)
        : m_gridView(gridView)
        , m_timeline(timeline)
    {
    }

    // A new level.
    void Start(LevelObjectiveType objective);
    // All of it has been shown.
    void Clear() { m_actionContext = {}; }
    bool IsLevelComplete() const { return m_isLevelComplete; }
    // The neighbors give way just before the blow that is being shown.
    float GetContactDelay() const;
    void OnSimpleGoalTileDisposed(TileObject& t);

    void Created(TileObject& t) override;
    void Disposed(TileObject& t) override;
    void Damaged(TileObject& t) override;
    void Relocated(TileObject& mover, TileObject& t, IntVec2 from, IntVec2 to) override;
    void TurnStarted() override;
    void TurnEnded() override;
    void GameCompleted() override { m_isLevelComplete = true; }
    void BubbleLaunched(TileObject& t, const ShotPath& path, ShotLaunchReason reason) override;
    void BoosterLaunched(const std::vector<TileObject*>& items, ShotLaunchReason reason) override;
    void BoosterPlaced(TileObject& t, ShotLaunchReason reason) override;
    void MoverMoved(TileObject& t, MoveType moveType) override;
    void ComboAchieved(const Combo& combo) override;
    void Recolored(TileObject& t, TileObjectType toType) override;

private:
    // When the next things of a turn are shown, in seconds from its beginning.
    struct ActionContext {
        // Shots follow each other; all else follows the last shot.
        float currentTimeOffset = 0;
        // What nothing holds any more falls when the last tile has popped that held it. Movers wait for it too.
        float disconnectDelay = 0;
        // How much longer the grid waits before it scrolls.
        float scrollDelay = 0;
        // By then the keys have reached their locks.
        float keyGainingDelay = 0;
        // By then the open locks are gone, and the grid may scroll.
        float lockOpeningDelay = 0;
    };

    void AddActionAt(float startTime, std::unique_ptr<GridObjectAction> action);
    // What comes later in the turn waits for it.
    void AddShot(std::unique_ptr<GridObjectAction> action);
    const BubbleShotAction* FindShotAction(ShotLaunchReason reason) const;
    void WobbleAround(const TileObject& t);
    // It is collected, whatever else counts in this level.
    bool IsExplicitGoalType(const TileObject& t) const;
    // Tells when it begins.
    float AddGoalAction(TileObjectView& view);
    // Tiles far above the screen have no view yet, but count all the same: their light comes from there.
    void AddUnseenGoal(const TileObject& t);
    void AddDisposeAction(TileObjectView& view);
    void AddGains(TileObjectView& view, float startTime);
    // When movers and enemies move.
    float GetMoveTime() const;
    // It is on its way to another cell, or will be in this turn.
    bool IsFlying(const TileObjectView& view) const;
    bool IsFailedShot() const;

    GridView& m_gridView;
    ActionTimeline& m_timeline;
    LevelObjectiveType m_objective = LevelObjectiveType::None;
    bool m_isLevelComplete = false;
    ActionContext m_actionContext;
};

}
