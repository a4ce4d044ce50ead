/*
 * Punches the scale of its object when called, or when the linked number rises while the component
 * is running.
 */
#include "ui/effects/ScaleBoinker.h"
#include "engine/scene/ComponentType.h"
#include "ui/widgets/ValueToText.h"
#include <algorithm>
#include <utility>

using namespace engine;

namespace zarn {

static const ComponentType<ScaleBoinker> TYPE;

void ScaleBoinker::OnCreated()
{
    if (!m_number)
        return;
    m_lastNumber = m_number->GetValue();
    m_numberChanged = m_number->Changed.Listen([this] { OnNumberChanged(); });
}

void ScaleBoinker::OnNumberChanged()
{
    // Remembered after a fall too, so each change is compared with the one just before: 5, 3, 4
    // punches at the 4.
    const int before = std::exchange(m_lastNumber, m_number->GetValue());
    if (m_lastNumber > before && IsRunning())
        Boink();
}

void ScaleBoinker::Boink()
{
    if (IsInProgress())
        return;
    m_boinking = Change(0.0F, 1.0F, {.seconds = m_duration, .easing = Easing::Punch},
        [this](float punch) { GetObject().SetScale(Lerp(1, m_maxScale, std::clamp(punch, 0.0F, 1.0F))); });
}

}
