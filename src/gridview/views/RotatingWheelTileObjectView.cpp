/*
 * Shows a wheel once its parent has been spawned: any variant other than 0 mirrors the picture,
 * and the rim is switched on.
 */
#include "gridview/views/RotatingWheelTileObjectView.h"
#include "engine/scene/ClipPlayer.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"
#include "puzzle/playfield/TileObject.h"

using namespace engine;

namespace zarn {

static const ComponentType<RotatingWheelTileObjectView> TYPE;

void RotatingWheelTileObjectView::OnParentSpawned(TileObjectView&)
{
    GetSpriteRenderer()->SetFlipped(GetTileObject()->GetVariant() != 0);
    m_rim->SetActive(true);
}

}
