#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include "gridview/ITileObjectViewDecorator.h"
#include <string>
#include <vector>

namespace engine {
class ClipPlayer;
class Particles;
}

namespace zarn {

// Brings a tile to life. It sleeps until the level begins, or until the grid brings it onto the screen; then it looks around, moves, and
// shows what hurts it.
class AnimationDecorator : public engine::Component, public ITileObjectViewDecorator {
public:
    void OnSpawnDamageEffect(TileObjectView& view) override;
    void OnSpawnDestroyEffect(TileObjectView& view) override;
    void OnStartRelocation(TileObjectView& view, IntVec2 start, IntVec2 destination) override;

protected:
    void OnStarted() override;

    // One animation, if it has a name, and then the other one until something happens.
    void PlayOneShot(engine::ClipName animation, engine::ClipName idleAfter);
    bool IsHurt() const { return m_hitCount > 0; }
    engine::ClipName GetIdleAnimation() const;

private:
    void WakeUp();

    engine::Ref<engine::ClipPlayer> m_animation;
    engine::ClipName m_idleOff;
    engine::ClipName m_welcome;
    engine::ClipName m_idleOn;
    engine::ClipName m_hitAnim;
    // After the first hit, the second one and so on; the last one stays.
    std::vector<engine::ClipName> m_hitIdle;
    // By direction, from the right counter-clockwise.
    std::vector<engine::ClipName> m_moveAnimations;
    std::vector<engine::ClipName> m_hitMoveAnimations;
    // For moves that are no step to a neighbor.
    engine::ClipName m_flyAnimation;
    engine::ClipName m_destroy;
    engine::OptionalRef<engine::Particles> m_hitParticles;
    engine::OptionalRef<engine::Particles> m_destroyParticles;
    BOOST_DESCRIBE_CLASS(AnimationDecorator, (Component), (), (),
        (m_animation, m_idleOff, m_welcome, m_idleOn, m_hitAnim, m_hitIdle, m_moveAnimations, m_hitMoveAnimations, m_flyAnimation, m_destroy,
            m_hitParticles, m_destroyParticles))

    engine::ClipName m_lastIdle;
    int m_hitCount = 0;
    engine::Connection m_gameStarted;
    engine::Connection m_scrollEnded;
};

}
