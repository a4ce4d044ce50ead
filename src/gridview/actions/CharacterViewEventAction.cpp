/*
 * Passes its event on as a signal and completes in the same call, so the reaction it sets off is
 * not waited for.
 */
#include "gridview/actions/CharacterViewEventAction.h"
#include "gridview/GridView.h"
#include "gridview/TileObjectView.h"
#include "puzzle/LevelSignals.h"

namespace zarn {

CharacterViewEventAction::CharacterViewEventAction(CharacterViewEvent viewEvent)
    : GridObjectAction(nullptr)
    , m_viewEvent(viewEvent)
{
}

void CharacterViewEventAction::OnStart()
{
    GetGridView().Dispatch<GameSignals::CharacterAction>(m_viewEvent);
    Complete();
}

}
