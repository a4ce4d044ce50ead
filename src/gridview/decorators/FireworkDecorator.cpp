/*
 * A hit spawns one effect through the tile's view and starts the particles that the rocket already
 * carries.
 */
#include "gridview/decorators/FireworkDecorator.h"
#include "engine/draw/Particles.h"
#include "engine/scene/ComponentType.h"
#include "gridview/TileObjectView.h"

using namespace engine;

namespace zarn {

static const ComponentType<FireworkDecorator> TYPE;

void FireworkDecorator::OnObjectHit(TileObjectView& view)
{
    view.SpawnEffect(m_hitEffect);
    m_rocketEffect->Play();
}

}
