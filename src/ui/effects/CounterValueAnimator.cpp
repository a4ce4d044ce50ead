#include "ui/effects/CounterValueAnimator.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include <cmath>

using namespace engine;

namespace zarn {

static const ComponentType<CounterValueAnimator> TYPE;

void CounterValueAnimator::Inject(Container& container) { m_shown = &container.Get<Variables>().GetInt(m_targetVariable); }

void CounterValueAnimator::SetValueImmediately(int value)
{
    m_counting.Stop();
    m_visualAmount = m_actualAmount = *m_shown = value;
}

void CounterValueAnimator::OnUpdate()
{
    if (m_visualAmount == m_actualAmount)
        return;
    m_counting.Stop();
    m_counting = BeginRoutine(CoCount(m_visualAmount, m_actualAmount));
    m_visualAmount = m_actualAmount;
}

Routine CounterValueAnimator::CoCount(int from, int to)
{
    const int way = to - from;
    const float perSecond = static_cast<float>(way > m_largeValueThreshold ? way / 2 : way);
    for (int shown = from; shown != to;) {
        const float step = perSecond * GetClock().GetDelta();
        shown = way > 0 ? std::min(shown + static_cast<int>(std::ceil(step)), to) : std::max(shown + static_cast<int>(std::floor(step)), to);
        *m_shown = shown;
        co_await NextFrame();
    }
}

}
