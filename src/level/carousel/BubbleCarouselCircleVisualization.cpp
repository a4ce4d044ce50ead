#include "level/carousel/BubbleCarouselCircleVisualization.h"
#include "engine/draw/Particles.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"

using namespace engine;

namespace zarn {

static const ComponentType<BubbleCarouselCircleVisualization> TYPE;

void BubbleCarouselCircleVisualization::SetColour(const Colour& circleColour)
{
    m_circleRenderer->SetColour({circleColour.r, circleColour.g, circleColour.b, m_circleRenderer->GetAlpha()});
    m_circleParticles->SetColour(circleColour);
}

void BubbleCarouselCircleVisualization::SetSpecial(bool isSpecial)
{
    m_circleParticles->SetPicture(isSpecial ? m_boosterParticle : m_regularParticle);
}

}
