/*
 * Counts a displayed integer variable towards its target over several frames. OnUpdate notices a
 * new target and sets the speed, and Count moves the number until it arrives.
 */
#include "ui/effects/CounterValueAnimator.h"
#include "engine/scene/ComponentType.h"
#include <cmath>

using namespace engine;

namespace zarn {

static const ComponentType<CounterValueAnimator> TYPE;

void CounterValueAnimator::Inject(Container& container)
{
    m_shown = &container.Get<Variables>().GetInt(m_targetVariable);
    m_visualAmount = m_actualAmount = *m_shown;
}

void CounterValueAnimator::SetValueImmediately(int value)
{
    m_perSecond = 0;
    // All three must agree, or the next OnUpdate would start counting.
    m_visualAmount = m_actualAmount = *m_shown = value;
}

void CounterValueAnimator::OnUpdate()
{
    if (m_visualAmount != m_actualAmount) {
        const int way = m_actualAmount - m_visualAmount;
        // A normal change takes about a second, a large gain about two: with a threshold of 100, a
        // gain of 300 runs at 150 per second.
        m_perSecond = static_cast<float>(way > m_largeValueThreshold ? way / 2 : way);
        m_progress = std::exchange(m_visualAmount, m_actualAmount);
    }
    if (m_perSecond != 0)
        Count();
}

void CounterValueAnimator::Count()
{
    const float step = m_perSecond * GetClock().GetDelta();
    // Rounding away from zero keeps slow counts moving: a step of 0.4 becomes 1, where truncation
    // would stall at 0. The bound prevents overshooting.
    if (m_perSecond > 0)
        m_progress = std::min(m_progress + static_cast<int>(std::ceil(step)), m_visualAmount);
    else
        m_progress = std::max(m_progress + static_cast<int>(std::floor(step)), m_visualAmount);
    *m_shown = m_progress;
    if (m_progress == m_visualAmount)
        m_perSecond = 0;
}

}
