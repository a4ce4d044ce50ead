#include "audio/music/TavrelContext.h"
#include "audio/music/TavrelCore.h"
#include "engine/scene/ComponentType.h"

using namespace engine;

namespace zarn {

static const ComponentType<TavrelContext> TYPE;

void TavrelContext::OnEnabled()
{
    if (!m_isQuitting)
        TavrelCore::ContextStart(m_contextName);
}

void TavrelContext::OnDisabled()
{
    // The music ends with the game, not with each of its scenes.
    if (!m_isQuitting)
        TavrelCore::ContextEnd(m_contextName);
}

}
