/*
 * Shows the ice while the tile has full health, and on the first blow hides it with an effect and
 * a sound.
 */
#include "gridview/decorators/IceDecorator.h"
#include "audio/IAudioWrapper.h"
#include "engine/scene/ComponentType.h"
#include "gridview/TileObjectView.h"
#include "puzzle/playfield/TileObject.h"

using namespace engine;

namespace zarn {

static const ComponentType<IceDecorator> TYPE;

void IceDecorator::Inject(Container& container) { container.Get(m_audio); }

void IceDecorator::Refresh(TileObjectView& view)
{
    if (const TileObject* t = view.GetTileObject())
        m_iceObject->SetActive(t->GetHealth() == t->GetMaxHealth());
}

void IceDecorator::DestroyIfPresent(TileObjectView& view)
{
    // One blow may arrive through several events; only the first finds the ice active and plays
    // the effects.
    if (!m_iceObject->IsActive())
        return;
    m_iceObject->SetActive(false);
    view.SpawnEffect(m_icePopEffectTemplate);
    m_audio->PostEvent("sfx/materials/ice_destroyed", &GetObject());
}

}
