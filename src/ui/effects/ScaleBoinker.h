#pragma once
#include "engine/core/Signal.h"
#include "engine/scene/Component.h"

namespace zarn {

class ValueToText;

// Gives its object a short punch that draws the eye. Content calls Boink, or names a number to answer whenever that rises.
class ScaleBoinker : public engine::Component {
public:
    // Nothing happens while the last one is still felt.
    void Boink();
    bool IsInProgress() const { return m_boinking.IsRunning(); }

private:
    void OnCreated() override;
    void OnNumberChanged();

    float m_duration = 0.5F;
    float m_maxScale = 2;
    engine::OptionalRef<ValueToText> m_number;
    BOOST_DESCRIBE_CLASS(ScaleBoinker, (Component), (), (), (m_duration, m_maxScale, m_number, Boink))

    engine::Tween m_boinking;
    engine::Connection m_numberChanged;
    int m_lastNumber = 0;
};

}
