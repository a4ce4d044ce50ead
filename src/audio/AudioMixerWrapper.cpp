#include "audio/AudioMixerWrapper.h"
#include "engine/audio/Mixer.h"
#include "engine/scene/ComponentType.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<AudioMixerWrapper> TYPE;

void AudioMixerWrapper::Inject(Container& container) { container.Get(m_sounds); }

void AudioMixerWrapper::Init() { m_mixers = {&m_sounds->GetDesk()}; }

MixingDesk* AudioMixerWrapper::GetMixerByName(const std::string& name, const char* consequence) const
{
    if (m_mixers.empty()) {
        LogWarning(std::string("There are no mixers. ") + consequence);
        return nullptr;
    }
    if (name.empty())
        return m_mixers.front();
    const auto found = std::ranges::find(m_mixers, name, &MixingDesk::GetName);
    if (found != m_mixers.end())
        return *found;
    LogWarning("There is no mixer '" + name + "'. " + consequence);
    return nullptr;
}

void AudioMixerWrapper::SetParameter(const std::string& parameterName, float targetValue, const std::string& mixerName, float transitionTime)
{
    MixingDesk* mixer = GetMixerByName(mixerName, "Could not set mixer parameter value.");
    if (!mixer)
        return;
    auto touched = std::ranges::find_if(m_touched, [&](const TouchedParameter& t) { return t.mixer == mixer && t.parameterName == parameterName; });
    if (touched == m_touched.end()) {
        const float value = mixer->Get(parameterName).value_or(0);
        touched = m_touched.insert(
            m_touched.end(), {.parameterName = parameterName, .mixer = mixer, .lastSetValue = value, .newSetValue = value, .currentValue = value});
    }
    touched->SetValue(targetValue, transitionTime);
}

void AudioMixerWrapper::TouchedParameter::SetValue(float targetValue, float seconds)
{
    newSetValue = targetValue;
    transitionTime = seconds;
    lerpValue = 0;
    lastSetValue = currentValue;
}

void AudioMixerWrapper::TouchedParameter::Step(float seconds)
{
    lerpValue = transitionTime <= 0 ? 1 : std::clamp(lerpValue + seconds / transitionTime, 0.0F, 1.0F);
    currentValue = lerpValue == 1 ? newSetValue : lastSetValue + (newSetValue - lastSetValue) * lerpValue;
    mixer->Set(parameterName, currentValue);
    if (lerpValue == 1) {
        lastSetValue = newSetValue;
        lerpValue = 0;
    }
}

void AudioMixerWrapper::OnUpdate()
{
    for (TouchedParameter& touched : m_touched)
        if (touched.lastSetValue != touched.newSetValue)
            touched.Step(GetClock().GetDelta());
}

float AudioMixerWrapper::GetParameter(const std::string& parameterName, const std::string& mixerName) const
{
    constexpr const char* CONSEQUENCE = "Could not get mixer parameter value, will return 0.";
    const MixingDesk* mixer = GetMixerByName(mixerName, CONSEQUENCE);
    if (!mixer)
        return 0;
    const std::optional<float> value = mixer->Get(parameterName);
    if (!value)
        LogWarning(CONSEQUENCE);
    return value.value_or(0);
}

void AudioMixerWrapper::ClearParameter(const std::string& parameterName, const std::string& mixerName)
{
    MixingDesk* mixer = GetMixerByName(mixerName, "Could not clear mixer parameter.");
    if (!mixer)
        return;
    mixer->Clear(parameterName);
    std::erase_if(m_touched, [&](const TouchedParameter& t) { return t.mixer == mixer && t.parameterName == parameterName; });
}

void AudioMixerWrapper::ClearAllParameters()
{
    for (const TouchedParameter& touched : m_touched)
        touched.mixer->Clear(touched.parameterName);
    m_touched.clear();
}

void AudioMixerWrapper::TransitionToSnapshot(const std::string& snapshotName, const std::string& mixerName, float transitionTime)
{
    constexpr const char* CONSEQUENCE = "Could not transition to snapshot.";
    MixingDesk* mixer = GetMixerByName(mixerName, CONSEQUENCE);
    if (mixer && mixer->HasSnapshot(snapshotName))
        mixer->MoveTo({snapshotName}, {1}, transitionTime);
    else if (mixer)
        LogWarning(CONSEQUENCE);
}

void AudioMixerWrapper::TransitionToSnapshots(
    const std::vector<std::string>& snapshotNames, const std::vector<float>& weights, const std::string& mixerName, float transitionTime)
{
    MixingDesk* mixer = GetMixerByName(mixerName, "Could not transition to snapshots.");
    if (!mixer)
        return;
    for (const std::string& name : snapshotNames)
        if (!mixer->HasSnapshot(name)) {
            LogWarning("Snapshot '" + name + "' could not be found in mixer '" + mixer->GetName() + "', transition will not be performed.");
            return;
        }
    mixer->MoveTo(snapshotNames, weights, transitionTime);
}

}
