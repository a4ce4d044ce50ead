/*
 * Dispatches CharacterTriggered whenever the Figure on the same object reports an event named
 * m_eventName; other names are ignored, and without a Figure it listens to nothing.
 */
#include "presentation/crew/CharacterEventListener.h"
#include "engine/draw/Figure.h"
#include "engine/scene/ComponentType.h"
#include "puzzle/LevelSignals.h"

using namespace engine;

namespace zarn {

static const ComponentType<CharacterEventListener> TYPE;

void CharacterEventListener::OnStarted()
{
    if (auto* figure = GetObject().Get<Figure>())
        Listen(figure->EventReached, [this](Name name) {
            if (name == m_eventName)
                Dispatch<GameSignals::CharacterTriggered>();
        });
}

}
