#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Text;
}

namespace zarn {

// What leaving a level costs the player.
class LossesWidget : public engine::Component {
public:
    // What is not above 0 is not shown.
    void SetUp(int hearts, int stars, int trophies);

private:
    struct Loss {
        engine::Ref<engine::SceneObject> icon;
        engine::Ref<engine::Text> count;
        BOOST_DESCRIBE_CLASS(Loss, (), (icon, count), (), ())
    };

    static void Show(const Loss& loss, int count);

    Loss m_hearts;
    Loss m_stars;
    Loss m_trophies;
    BOOST_DESCRIBE_CLASS(LossesWidget, (Component), (), (), (m_hearts, m_stars, m_trophies))
};

}
