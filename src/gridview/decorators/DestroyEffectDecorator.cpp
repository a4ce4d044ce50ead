/*
 * When a tile is destroyed, compares its dispose reason with a list of effects, and spawns the
 * particles and posts the sound of those that match.
 */
#include "gridview/decorators/DestroyEffectDecorator.h"
#include "audio/IAudioWrapper.h"
#include "engine/scene/ComponentType.h"
#include "gridview/TileObjectView.h"
#include "puzzle/playfield/TileObject.h"

using namespace engine;

namespace zarn {

static const ComponentType<DestroyEffectDecorator> TYPE;

void DestroyEffectDecorator::Inject(Container& container) { container.Get(m_audio); }

void DestroyEffectDecorator::OnSpawnDestroyEffect(TileObjectView& view)
{
    if (!view.GetTileObject())
        return;
    // The loop does not stop at a match, so several entries with the same reason all play.
    for (const DestroyEffect& effect : m_destroyEffects) {
        if (effect.reason != view.GetTileObject()->GetDisposeReason())
            continue;
        view.SpawnEffect(effect.particleSystem);
        if (!effect.audioEvent.empty())
            m_audio->PostEvent(effect.audioEvent, &GetObject());
    }
}

}
