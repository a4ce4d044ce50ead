#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Text;
}

namespace zarn {

class CustomLineRenderer;

// Marks a height that earns experience. Once the player has passed it, it says how much, fades, and pays.
class HeightMilestoneLine : public engine::Component {
public:
    void Setup(int height, int xpReward);
    void FadeAndDie();

private:
    void OnCreated() override;
    void OnMilestoneExceeded(int height);

    engine::Ref<CustomLineRenderer> m_lineRenderer;
    // Hidden until then.
    engine::Ref<engine::Text> m_scoreText;
    BOOST_DESCRIBE_CLASS(HeightMilestoneLine, (Component), (), (), (m_lineRenderer, m_scoreText))

    bool m_dying = false;
    int m_myHeight = 0;
    int m_myReward = 0;
};

}
