#pragma once
#include "engine/core/Geometry.h"
#include "engine/scene/Component.h"
#include <vector>

namespace engine {
class Image;
}

namespace zarn {

// Gives things of one kind different tints, so that no two beside each other look the same.
class MaterialColorDecorator : public engine::Component {
public:
    struct ColorPair {
        engine::Colour colour1 = {};
        engine::Colour colour2 = {};
    };

private:
    void OnEnabled() override;

    engine::Ref<engine::Image> m_renderer;
    // What lies on it or in it, and takes the second colour.
    engine::Ref<engine::Image> m_secondRenderer;
    std::vector<ColorPair> m_colourPool;
    BOOST_DESCRIBE_CLASS(MaterialColorDecorator, (Component), (), (), (m_renderer, m_secondRenderer, m_colourPool))
};
BOOST_DESCRIBE_STRUCT(MaterialColorDecorator::ColorPair, (), (colour1, colour2))

}
