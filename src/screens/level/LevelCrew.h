#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Figure;
class Figures;
}

namespace zarn {

class CharacterConfig;
struct GameStateObject;

// The friends who play the level, on a screen that tells how it goes for them. One who is alone stands in the middle.
class LevelCrew : public engine::Component {
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void Show(engine::Figure& figure, const CharacterConfig* character) const;

    engine::Ref<engine::Figure> m_left;
    engine::Ref<engine::Figure> m_right;
    BOOST_DESCRIBE_CLASS(LevelCrew, (Component), (), (), (m_left, m_right))

    const GameStateObject* m_gameStateObject = nullptr;
    engine::Figures* m_figures = nullptr;
};

}
