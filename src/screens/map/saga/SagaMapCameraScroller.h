#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Input;
class View;
}

namespace zarn {

// Moves the level's camera up and down over a large map: under the finger, on by itself after a flick, and to places by request.
class SagaMapCameraScroller : public engine::Component {
public:
    // The player may scroll from the beginning up to here.
    void Init(float maxYPosition);
    void SetCameraBordersY(float min, float max);
    void SetIsUserControllable(bool isUserControllable) { m_isUserControllable = isUserControllable; }
    // Once in a frame, by the map, unless something lies over it.
    void UpdateScroll();

    void JumpToTarget(engine::Vec2 position);
    void MoveToTarget(engine::Vec2 position, float seconds) { MoveToPosition(position, seconds, true); }
    // The player has no control on the way, and gets it back in the end or not.
    void MoveToPosition(engine::Vec2 position, float seconds, bool unlockWhenDone);
    void MoveToPositionXY(float startX, float startY, float targetX, float targetY, float seconds);
    bool IsMoving() const { return m_isMoving; }

    engine::Vec2 GetInitialPosition() const { return m_initialPosition; }
    void SetInitialPosition(engine::Vec2 position);
    int GetTargetRunningLevelNumber() const { return m_targetRunningLevelNumber; }
    void SetTargetRunningLevelNumber(int level) { m_targetRunningLevelNumber = level; }

    engine::Vec2 GetCameraMapStartPosition() const { return m_initialPosition; }
    engine::Vec2 GetCameraMapEndPosition() const { return {}; }
    // Levels have no places of their own yet, so all are seen from the beginning, and nothing leads to them.
    engine::Vec2 GetCameraPositionForLevel(int) const { return m_initialPosition; }
    void JumpToLevel(int) { }
    void MoveToLevel(int, float) { }

private:
    void Inject(engine::Container& container) override;
    void OnFixedUpdate() override;

    void BeginSweep();
    void EndSweep();
    void Drag();
    engine::Vec2 GetPosition() const;
    void SetPosition(engine::Vec2 position);
    engine::Routine CoMove(engine::Vec2 position, float seconds, bool unlockWhenDone);

    // A longer sweep is no flick.
    float m_sweepMaxTime = 0.25F;
    float m_sweepForceCoefficient = 0.01F;
    // The share of the speed that is lost in a second.
    float m_drag = 2;
    float m_yAxisLimitMin = 0;
    float m_yAxisLimitMax = 0;
    BOOST_DESCRIBE_CLASS(
        SagaMapCameraScroller, (Component), (), (), (m_sweepMaxTime, m_sweepForceCoefficient, m_drag, m_yAxisLimitMin, m_yAxisLimitMax))

    const engine::Input* m_input = nullptr;
    engine::View* m_view = nullptr;

    engine::Vec2 m_initialPosition;
    int m_targetRunningLevelNumber = 0;
    bool m_isUserControllable = true;
    bool m_isMoving = false;
    float m_speed = 0;
    bool m_isSweeping = false;
    double m_sweepStartTime = 0;
    engine::Vec2 m_sweepStart;
    engine::Vec2 m_cameraAtSweepStart;
};

}
