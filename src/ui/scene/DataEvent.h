#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include "engine/scene/NamedCall.h"
#include <map>

namespace zarn {

struct DataEventName : engine::Name {
    using Name::Name;
};

// Events that content names, so that designers can decide what answers them: `events.Get(LEVEL_WON).Dispatch()`. It is a service.
class DataEvents {
public:
    engine::Signal<>& Get(DataEventName name) { return m_events[name]; }

private:
    std::map<DataEventName, engine::Signal<>> m_events;
};

// Answers such an event as long as it runs:
//
//     "DataEventListener": {"event": "LEVEL_WON", "response": ["Confetti:Play", "Title:Show"]}
class DataEventListener : public engine::Component {
    void Inject(engine::Container& container) override;
    void OnEnabled() override;
    void OnDisabled() override { m_listening = {}; }

    DataEventName m_event;
    std::vector<engine::NamedCall> m_response;
    BOOST_DESCRIBE_CLASS(DataEventListener, (Component), (), (), (m_event, m_response))

    engine::Signal<>* m_raised = nullptr;
    engine::Connection m_listening;
};

}
