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
        engine::Color color1 = {};
        engine::Color color2 = {};
    };

private:
    void OnEnabled() override;

    engine::Ref<engine::Image> m_renderer;
    // What lies on it or in it, and takes the second color.
    engine::Ref<engine::Image> m_secondRenderer;
    std::vector<ColorPair> m_colorPool;
    BOOST_DESCRIBE_CLASS(MaterialColorDecorator, (Component), (), (), (m_renderer, m_secondRenderer, m_colorPool))
};
BOOST_DESCRIBE_STRUCT(MaterialColorDecorator::ColorPair, (), (color1, color2))

}
