#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Container;
}

namespace zarn {

class DebugUI;

// Two characters without a level, and a panel of buttons that tell them what has happened in it.
class CharacterTestScene : public engine::Component {
    void Inject(engine::Container& container) override;
    void OnEnabled() override;
    void OnUpdate() override;
    void OnDisabled() override;

    void Paint();

    BOOST_DESCRIBE_CLASS(CharacterTestScene, (Component), (), (), ())

    DebugUI* m_menu = nullptr;
    // Waits for the next frame.
    std::function<void()> m_pressed;
};

}
