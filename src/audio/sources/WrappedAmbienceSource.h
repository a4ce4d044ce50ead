#pragma once
#include "engine/scene/SceneObject.h"

namespace zarn {

// The air of a scene: all its sounds begin together, and those of the scene before end.
class WrappedAmbienceSource : public engine::Component {
public:
    struct AudioEventNameAndObject {
        std::string eventName;
        engine::Ref<engine::SceneObject> object;
    };

    static void Play(const std::vector<AudioEventNameAndObject>& ambience);
    static void StopAll();

protected:
    void OnStarted() override;

private:
    static std::vector<AudioEventNameAndObject> s_previous;

    std::vector<std::string> m_ambienceEvents;
    BOOST_DESCRIBE_CLASS(WrappedAmbienceSource, (engine::Component), (), (), (m_ambienceEvents))
};

}
