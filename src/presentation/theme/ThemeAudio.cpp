/*
 * Starts the ambience when the transition to the game has finished, and stops it at the victory
 * animation.
 */
#include "presentation/theme/ThemeAudio.h"
#include "audio/IAudioWrapper.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "puzzle/LevelSignals.h"

using namespace engine;

namespace zarn {

static const ComponentType<ThemeAudio> TYPE;

void ThemeAudio::Inject(Container& container) { container.Get(m_audio); }

void ThemeAudio::OnCreated()
{
    Listen<GameSignals::TransitionToGameFinished>([this] { FadeIn(); });
    Listen<GameSignals::GameVictoryAnimation>([this] { FadeOut(); });
}

void ThemeAudio::FadeIn() { m_audio->PlayMiddlewareAmbience(m_ambienceEventName); }
// OnDestroyed calls this as well, so a lost level's ambience ends with its scenery, and a won
// one's is stopped twice.
void ThemeAudio::FadeOut() { m_audio->StopMiddlewareAmbience(); }

}
