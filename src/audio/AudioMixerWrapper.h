#pragma once
#include "engine/scene/Component.h"
#include <string>
#include <vector>

namespace engine {
class Mixer;
class MixingDesk;
}

namespace zarn {

// Lets audio scripts turn the knobs of the mixing desks by name. An empty mixer name is the first desk. What does not exist is only
// reported in the log.
class AudioMixerWrapper : public engine::Component {
public:
    // Looks again which desks there are.
    void Init();

    // The value goes there in so many seconds of game time.
    void SetParameter(const std::string& parameterName, float targetValue, float transitionTime) { SetParameter(parameterName, targetValue, {}, transitionTime); }
    void SetParameter(const std::string& parameterName, float targetValue, const std::string& mixerName, float transitionTime);
    float GetParameter(const std::string& parameterName, const std::string& mixerName = {}) const;
    // The snapshots have it again.
    void ClearParameter(const std::string& parameterName, const std::string& mixerName = {});
    void ClearAllParameters();

    void TransitionToSnapshot(const std::string& snapshotName, float transitionTime) { TransitionToSnapshot(snapshotName, {}, transitionTime); }
    void TransitionToSnapshot(const std::string& snapshotName, const std::string& mixerName, float transitionTime);
    void TransitionToSnapshots(const std::vector<std::string>& snapshotNames, const std::vector<float>& weights, float transitionTime)
    {
        TransitionToSnapshots(snapshotNames, weights, {}, transitionTime);
    }
    void TransitionToSnapshots(
        const std::vector<std::string>& snapshotNames, const std::vector<float>& weights, const std::string& mixerName, float transitionTime);

protected:
    void Inject(engine::Container& container) override;
    void OnUpdate() override;

private:
    // A number that was set here, and where it is on its way.
    struct TouchedParameter {
        std::string parameterName;
        engine::MixingDesk* mixer = nullptr;
        float lastSetValue = 0;
        float newSetValue = 0;
        float currentValue = 0;
        float transitionTime = 0;
        float lerpValue = 0;

        void SetValue(float targetValue, float seconds);
        void Step(float seconds);
    };

    // None, and a warning that ends with the consequence, when there is no such desk.
    engine::MixingDesk* GetMixerByName(const std::string& name, const char* consequence) const;

    BOOST_DESCRIBE_CLASS(AudioMixerWrapper, (engine::Component), (), (), ())

    engine::Mixer* m_sounds = nullptr;
    std::vector<engine::MixingDesk*> m_mixers;
    std::vector<TouchedParameter> m_touched;
};

}
