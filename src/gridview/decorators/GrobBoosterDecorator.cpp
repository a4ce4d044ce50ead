/*
 * Hangs the booster under a bubble's view and keeps one active effect at a time, so that the burst
 * effect replaces the glow.
 */
#include "gridview/decorators/GrobBoosterDecorator.h"
#include "engine/scene/ComponentType.h"
#include "gridview/TileObjectView.h"

using namespace engine;

namespace zarn {

static const ComponentType<GrobBoosterDecorator> TYPE;

void GrobBoosterDecorator::AdaptToTileObject(TileObjectView& view)
{
    GetObject().SetParent(view.GetObject());
    // Set after the new parent, so that it is the place within the bubble.
    GetObject().SetPosition({});
    view.AddDecorator(*this);
}

void GrobBoosterDecorator::SetActiveEffect(SceneObject* effect)
{
    if (m_activeEffect)
        m_activeEffect->Destroy();
    m_activeEffect = effect;
}

void GrobBoosterDecorator::OnSpawnDestroyEffect(TileObjectView& view) { SetActiveEffect(view.SpawnEffect(m_destroyEffect)); }

}
