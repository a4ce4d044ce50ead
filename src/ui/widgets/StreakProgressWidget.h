#pragma once
#include "engine/scene/Component.h"
#include <array>

namespace engine {
class ElementGroup;
class Image;
class Text;
}

namespace zarn {

class GameConfig;

// The three tiers of a win streak with what each brings. The bar goes from one tier to another before the player's eyes.
class StreakProgressWidget : public engine::Component {
public:
    // Tiers count from 0, no streak, to 3.
    void Setup(int startWinStreak, int endWinStreak);

private:
    struct Tier {
        // What it shows; seen through as long as the streak is elsewhere.
        engine::Ref<engine::ElementGroup> item;
        engine::Ref<engine::SceneObject> background;
        engine::Ref<engine::Text> reward;
        BOOST_DESCRIBE_CLASS(Tier, (), (item, background, reward), (), ())
    };

    void Inject(engine::Container& container) override;
    void ShowProgress(float progress);
    void Highlight(const Tier& tier, bool isReached) const;

    engine::Ref<engine::Image> m_progressFill;
    engine::Ref<engine::Image> m_targetFill;
    std::array<Tier, 3> m_tiers;
    float m_semiTransparent = 0.25F;
    BOOST_DESCRIBE_CLASS(StreakProgressWidget, (Component), (), (), (m_progressFill, m_targetFill, m_tiers, m_semiTransparent))

    const GameConfig* m_gameConfig = nullptr;
    engine::Tween m_progressing;
};

}
