/*
 * Brings a tile's looks up to date after damage and completes in the same call. A tile with no
 * health left gets neither the new looks nor the damage effect here.
 */
#include "gridview/actions/DamagedAction.h"
#include "gridview/TileObjectView.h"
#include "puzzle/playfield/TileObject.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"

namespace zarn {

void DamagedAction::OnStart()
{
    TileObjectView* view = GetView();
    if (view && view->GetTileObject()->GetHealth() > 0) {
        using Style = TileObjectView::DestroyEffectStyle;
        view->UpdateDamageVisuals();
        // Its coat of ice breaks in its own way.
        view->SpawnDamageEffect(IsMatchableIce(view->GetTileObject()->GetTileObjectType()) ? Style::None : Style::Normal);
    }
    Complete();
}

}
