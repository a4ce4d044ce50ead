/*
 * Throws without items as soon as it starts, and so completes in its first Update.
 */
#include "gridview/actions/shots/KaldoShotAction.h"
#include "gridview/TileObjectView.h"

namespace zarn {

KaldoShotAction::KaldoShotAction()
    : FlyingGridObjectGroupAction({}, 0)
{
    SetDuration(0);
}

void KaldoShotAction::OnStart()
{
    FlyingGridObjectGroupAction::OnStart();
    Throw();
}

}
