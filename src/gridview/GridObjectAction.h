#pragma once
#include "engine/core/Object.h"

namespace zarn {

class GridView;
class TileObjectView;

// One timed animation of a turn: a bubble that pops, an enemy that flies to another cell. It goes on until it says itself that it has
// completed, which it must on every way, also when its view is gone.
class GridObjectAction : public engine::Object {
public:
    // Some actions animate no single view.
    explicit GridObjectAction(TileObjectView* view);

    // Takes the place of an earlier action of the same class for the same view.
    virtual bool OverridesExisting() const { return false; }

    // In seconds from the beginning of the turn's animation.
    float GetStartTime() const { return m_startTime; }
    void SetStartTime(float seconds) { m_startTime = seconds; }
    // How long nothing else of its kind may begin.
    float GetDuration() const { return m_exclusiveDuration; }

    void Start();
    // With the seconds of each frame between its start and its end.
    virtual void Update(float) { }
    // Only the first call counts.
    void Complete();
    // It is dropped before its end.
    virtual void Destroy() { }

    bool IsStarted() const { return m_isStarted; }
    bool IsCompleted() const { return m_isCompleted; }
    bool IsInProgress() const { return m_isStarted && !m_isCompleted; }
    // None when the view is gone.
    TileObjectView* GetView() const { return m_view.Get(); }
    // The grid on which it plays gives itself, before the start.
    void SetGridView(GridView& gridView) { m_gridView = &gridView; }

protected:
    virtual void OnStart() { }
    virtual void OnComplete() { }

    // Outlives the action, and speaks for it when its own view is gone.
    GridView& GetGridView() const { return *m_gridView; }
    void SetDuration(float seconds) { m_exclusiveDuration = seconds; }

private:
    engine::Ref<TileObjectView> m_view;
    GridView* m_gridView = nullptr;
    bool m_isStarted = false;
    bool m_isCompleted = false;
    float m_startTime = 0;
    float m_exclusiveDuration = 0;
};

}
