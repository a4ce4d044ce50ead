/*
 * Completes the action on the first update that finds its tween no longer running.
 */
#include "gridview/actions/TweenAction.h"

namespace zarn {

void TweenAction::Update(float)
{
    if (!m_tween.IsRunning())
        Complete();
}

}
