/*
 * Each flag is set before its hook runs, so OnStart and OnComplete run at most once, even if
 * called again from inside.
 */
#include "gridview/GridObjectAction.h"
#include "gridview/TileObjectView.h"
#include <utility>

namespace zarn {

GridObjectAction::GridObjectAction(TileObjectView* view)
    : m_view(view)
{
}

void GridObjectAction::Start()
{
    if (m_isStarted)
        return;
    m_isStarted = true;
    OnStart();
}

void GridObjectAction::Complete()
{
    if (std::exchange(m_isCompleted, true))
        return;
    OnComplete();
}

}
