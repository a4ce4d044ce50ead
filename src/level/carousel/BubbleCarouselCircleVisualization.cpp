#include "level/carousel/BubbleCarouselCircleVisualization.h"
#include "engine/draw/Particles.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"

using namespace engine;

namespace zarn {

static const ComponentType<BubbleCarouselCircleVisualization> TYPE;

void BubbleCarouselCircleVisualization::SetColor(const Colour& circleColor)
{
    m_circleRenderer->SetColour({circleColor.r, circleColor.g, circleColor.b, m_circleRenderer->GetAlpha()});
    m_circleParticles->SetColour(circleColor);
}

void BubbleCarouselCircleVisualization::SetSpecial(bool isSpecial)
{
    m_circleParticles->SetPicture(isSpecial ? m_boosterParticle : m_regularParticle);
}

}
