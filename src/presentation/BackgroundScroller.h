#pragma once
#include "engine/scene/Component.h"

namespace engine {
class ClipPlayer;
}

namespace zarn {

// Moves the scenery behind a level: its clip "SCROLL" leads from the bottom of the level to the top, and stands still where the player is.
class BackgroundScroller : public engine::Component {
public:
    // From 0 at the bottom to 1 at the top.
    float GetNormalizedLevelScroll() const { return m_normalizedLevelScroll; }
    void SetNormalizedLevelScroll(float scroll);

private:
    void OnEnabled() override { SetNormalizedLevelScroll(m_normalizedLevelScroll); }

    engine::Ref<engine::ClipPlayer> m_animation;
    BOOST_DESCRIBE_CLASS(BackgroundScroller, (Component), (), (), (m_animation))

    float m_normalizedLevelScroll = 0;
};

}
