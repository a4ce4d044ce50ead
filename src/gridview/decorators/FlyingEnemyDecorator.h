/*
 * Extends the animated tile with clips for the start, middle and end of a flight, and with a
 * relocation action of its own. Hits, waking and idles stay with the base class.
 */
#pragma once
#include "gridview/decorators/AnimationDecorator.h"

namespace zarn {

// An enemy that takes off, flies to its new cell and lands there.
class FlyingEnemyDecorator : public AnimationDecorator {
public:
    // Replaces the base's choice by direction, and with it the rule that a running hit clip is not
    // cut short.
    void OnStartRelocation(TileObjectView& view, IntVec2 start, IntVec2 destination) override;
    void OnEndRelocation(TileObjectView& view) override;
    std::unique_ptr<GridObjectAction> CreateRelocationAction(TileObjectView& target, IntVec2 from, IntVec2 to) override;

private:
    engine::ClipName m_beginFlyingAnimation;
    engine::ClipName m_flyingAnimation;
    engine::ClipName m_endFlyingAnimation;
    engine::ClipName m_beginFlyingAnimationHit;
    engine::ClipName m_flyingAnimationHit;
    engine::ClipName m_endFlyingAnimationHit;
    BOOST_DESCRIBE_CLASS(FlyingEnemyDecorator, (AnimationDecorator), (), (),
        (m_beginFlyingAnimation, m_flyingAnimation, m_endFlyingAnimation, m_beginFlyingAnimationHit, m_flyingAnimationHit, m_endFlyingAnimationHit))
};

}
