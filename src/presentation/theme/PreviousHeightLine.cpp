/*
 * Fades its line for 1.5 seconds once the event is raised, then destroys its object.
 */
#include "presentation/theme/PreviousHeightLine.h"
#include "engine/scene/ComponentType.h"
#include "presentation/CustomLineRenderer.h"

using namespace engine;

namespace zarn {

static const ComponentType<PreviousHeightLine> TYPE;

void PreviousHeightLine::OnEventRaised()
{
    // The event may come again during the fade; only the first starts it.
    if (!m_dying)
        FadeAndDie();
}

void PreviousHeightLine::FadeAndDie()
{
    m_dying = true;
    FadeTo(*m_lineRenderer, 0, {.seconds = 1.5F, .onDone = [this] { GetObject().Destroy(); }});
}

}
