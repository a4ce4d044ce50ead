/*
 * Sets the clock's scale to 0 and later gives back the former scale.
 */
#include "services/TimeManager.h"
#include "engine/core/Clock.h"

namespace zarn {

void TimeManager::Pause()
{
    m_timeScaleBeforePausing = m_clock.GetScale();
    m_clock.SetScale(0);
}

void TimeManager::UnPause() { m_clock.SetScale(m_timeScaleBeforePausing); }

}
