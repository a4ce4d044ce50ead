#include "gridview/GridObjectAction.h"
#include "gridview/TileObjectView.h"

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
    m_isCompleted = true;
    OnComplete();
}

}
