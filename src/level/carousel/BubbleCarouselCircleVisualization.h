#pragma once
#include "engine/core/Name.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Image;
class Particles;
}

namespace zarn {

// The circle on which the waiting bubbles change places. It glows in the colour of the next shot, and sparkles while that is no plain bubble.
class BubbleCarouselCircleVisualization : public engine::Component {
public:
    void SetColour(const engine::Colour& circleColour);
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
