#pragma once
#include "gridview/GridObjectAction.h"
#include "puzzle/playfield/ShotPath.h"
#include <vector>

namespace zarn {

struct ZarnScoringConfig;
enum class ShotLaunchReason;

// A bubble flies along its path. Whatever it met on its way shows that when the bubble comes by: rubber springs, portals swallow it and
// give it back, bands snap.
class BubbleShotAction : public GridObjectAction {
public:
    BubbleShotAction(TileObjectView& view, const ShotPath& path, const ZarnScoringConfig& scoring, ShotLaunchReason reason);

    ShotLaunchReason GetReason() const { return m_reason; }
    float GetFlightTime() const { return m_flightTime; }
    // For a bubble that lands together with another one.
    void SetFlightTime(float seconds);

    void Update(float seconds) override;

protected:
    void OnStart() override;
    void OnComplete() override;
    virtual void FirePathEvent(const PathPoint& point);

private:
    struct PathActionPoint {
        PathPoint point;
        // For the player, beside it.
        int eventScore = 0;
        // When the bubble comes there: a share of the flight, from 0 to 1.
        float time = 0;
    };

    // Where the bubble is at a time from 0 to 1. It may fire the event of the next point that it has passed.
    engine::Vec2 EvalPath(float time);
    void FireNextEvent();
    void ShowAt(engine::Vec2 place);

    void HitSurface(const PathPoint& point);
    void BounceRubber(TileObjectView& rubber);
    void GoThroughPortal(const PathPoint& point, bool isEntering);
    void ShowEventScore(engine::Vec2 place) const;

    ShotLaunchReason m_reason;
    std::vector<PathActionPoint> m_path;
    float m_flightTime = 0;
    float m_elapsed = 0;
    // The points whose events have been fired. At most one more in a frame, so that the player sees each.
    std::size_t m_fired = 0;
};

}
