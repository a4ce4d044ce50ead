#pragma once
#include "engine/scene/Component.h"
#include "engine/scene/NamedCall.h"

namespace zarn {

// Lets a clip or a button do several things at once, by number: "InvokeEvent(1)".
class EventForwarder : public engine::Component {
    void InvokeEvent(int index) const;

    std::vector<std::vector<engine::NamedCall>> m_events;
    BOOST_DESCRIBE_CLASS(EventForwarder, (Component), (), (), (m_events, InvokeEvent))
};

}
