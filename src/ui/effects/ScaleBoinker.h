#pragma once
#include "engine/scene/Component.h"

namespace zarn {

// Gives its object a short punch that draws the eye. Content calls Boink.
class ScaleBoinker : public engine::Component {
public:
    // Nothing happens while the last one is still felt.
    void Boink();
    bool IsInProgress() const { return m_boinking.IsRunning(); }

private:
    float m_duration = 0.5F;
    float m_maxScale = 2;
    BOOST_DESCRIBE_CLASS(ScaleBoinker, (Component), (), (), (m_duration, m_maxScale, Boink))

    engine::Tween m_boinking;
};

}
