#include "ui/effects/ScaleBoinker.h"
#include "engine/scene/ComponentType.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<ScaleBoinker> TYPE;

void ScaleBoinker::Boink()
{
    if (IsInProgress())
        return;
    m_boinking = Change(0.0F, 1.0F, {.seconds = m_duration, .easing = Easing::Punch},
        [this](float punch) { GetObject().SetScale(Lerp(1, m_maxScale, std::clamp(punch, 0.0F, 1.0F))); });
}

}
