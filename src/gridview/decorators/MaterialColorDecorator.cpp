/*
 * Each time it is enabled, picks one random pair of colors, so that both images get tints that
 * belong together.
 */
#include "gridview/decorators/MaterialColorDecorator.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"

using namespace engine;

namespace zarn {

static const ComponentType<MaterialColorDecorator> TYPE;

void MaterialColorDecorator::OnEnabled()
{
    const ColorPair& pair = GetRuntime().GetRandom().Pick(m_colorPool);
    m_renderer->SetColor(pair.color1);
    m_secondRenderer->SetColor(pair.color2);
}

}
