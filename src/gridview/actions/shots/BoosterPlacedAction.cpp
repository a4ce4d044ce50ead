/*
 * Shows a booster's tile when it starts, lets a twentieth of a second pass, and then dispatches
 * TriggerContinueEvent, without waiting for any flight or effect.
 */
#include "gridview/actions/shots/BoosterPlacedAction.h"
#include "gridview/GridView.h"
#include "gridview/TileObjectView.h"
#include "puzzle/LevelSignals.h"

namespace zarn {

BoosterPlacedAction::BoosterPlacedAction(TileObjectView& view)
    : GridObjectAction(&view)
{
    SetDuration(0.05F);
}

void BoosterPlacedAction::OnStart()
{
    if (TileObjectView* view = GetView())
        view->GetObject().SetActive(true);
}

void BoosterPlacedAction::Update(float seconds)
{
    m_elapsed += seconds;
    if (m_elapsed >= GetDuration())
        Complete();
}

void BoosterPlacedAction::OnComplete() { GetGridView().Dispatch<GameSignals::TriggerContinueEvent>(); }

}
