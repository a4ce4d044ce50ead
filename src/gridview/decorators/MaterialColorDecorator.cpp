#include "gridview/decorators/MaterialColorDecorator.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"

using namespace engine;

namespace zarn {

static const ComponentType<MaterialColorDecorator> TYPE;

void MaterialColorDecorator::OnEnabled()
{
    const ColorPair& pair = GetRuntime().GetRandom().Pick(m_colourPool);
    m_renderer->SetColour(pair.colour1);
    m_secondRenderer->SetColour(pair.colour2);
}

}
