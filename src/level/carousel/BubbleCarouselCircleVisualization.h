#pragma once
#include "engine/core/Name.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Image;
class Particles;
}

namespace zarn {

// The circle on which the waiting bubbles change places. It glows in the color of the next shot, and sparkles while that is no plain bubble.
class BubbleCarouselCircleVisualization : public engine::Component {
public:
    void SetColor(const engine::Color& circleColor);
    // Whether the next shot is a booster, or a rainbow bubble.
    void SetSpecial(bool isSpecial);

private:
    engine::Ref<engine::Image> m_circleRenderer;
    engine::Ref<engine::Particles> m_circleParticles;
    engine::ImageName m_regularParticle;
    engine::ImageName m_boosterParticle;
    BOOST_DESCRIBE_CLASS(
        BubbleCarouselCircleVisualization, (Component), (), (), (m_circleRenderer, m_circleParticles, m_regularParticle, m_boosterParticle))
};

}
