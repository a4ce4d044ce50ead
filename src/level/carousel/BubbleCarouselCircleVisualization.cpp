/*
 * Passes one color to the circle's image and its particles, and picks the particle picture by
 * whether the shot is special. The image keeps its own alpha, while the particles are given the
 * color's alpha too.
 */
#include "level/carousel/BubbleCarouselCircleVisualization.h"
#include "engine/draw/Particles.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"

using namespace engine;

namespace zarn {

static const ComponentType<BubbleCarouselCircleVisualization> TYPE;

void BubbleCarouselCircleVisualization::SetColor(const Color& circleColor)
{
    m_circleRenderer->SetColor({circleColor.r, circleColor.g, circleColor.b, m_circleRenderer->GetAlpha()});
    m_circleParticles->SetColor(circleColor);
}

void BubbleCarouselCircleVisualization::SetSpecial(bool isSpecial)
{
    m_circleParticles->SetPicture(isSpecial ? m_boosterParticle : m_regularParticle);
}

}
