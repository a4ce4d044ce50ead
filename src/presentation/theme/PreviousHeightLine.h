#pragma once
#include "engine/scene/Component.h"

namespace zarn {

class CustomLineRenderer;

// Marks how high the player came the last time, and fades when the player comes there again.
class PreviousHeightLine : public engine::Component {
public:
    // The height was passed; content may call it.
    void OnEventRaised();
    void FadeAndDie();

private:
    engine::Ref<CustomLineRenderer> m_lineRenderer;
    BOOST_DESCRIBE_CLASS(PreviousHeightLine, (Component), (), (), (m_lineRenderer, OnEventRaised))

    bool m_dying = false;
};

}
