#pragma once
#include "audio/IAudioWrapper.h"
#include "engine/scene/Component.h"
#include <functional>
#include <map>

namespace zarn {

// Knows which events have an action of their own. Those are not played.
class AudioScriptHandler : public engine::Component {
public:
    using Actions = std::map<std::string, std::function<void(EventArgs&)>, std::less<>>;

    // Lets all scripts of its object add their actions.
    void Init();

    Actions& GetMappedActions() { return m_mappedActions; }

private:
    BOOST_DESCRIBE_CLASS(AudioScriptHandler, (engine::Component), (), (), ())

    Actions m_mappedActions;
};

}
