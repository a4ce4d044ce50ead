/*
 * Posts a component's ambience events together when it starts, after stopping the set played
 * before. That set is static, shared by all instances, and keeps each event with its object, so
 * StopAll can address the same pair that was posted.
 */
#include "audio/sources/WrappedAmbienceSource.h"
#include "audio/AudioWrapper.h"
#include "engine/scene/ComponentType.h"

using namespace engine;

namespace zarn {

static const ComponentType<WrappedAmbienceSource> TYPE;

std::vector<WrappedAmbienceSource::AudioEventNameAndObject> WrappedAmbienceSource::s_previous;

void WrappedAmbienceSource::OnStarted()
{
    std::vector<AudioEventNameAndObject> ambience;
    for (const std::string& event : m_ambienceEvents)
        ambience.push_back({event, &GetObject()});
    Play(ambience);
}

void WrappedAmbienceSource::Play(const std::vector<AudioEventNameAndObject>& ambience)
{
    // Reads s_previous, so it must run before the new list replaces it.
    StopAll();
    s_previous = ambience;
    for (const AudioEventNameAndObject& sound : ambience)
        AudioWrapper::GetInstance().PostEvent(sound.eventName, sound.object.Get());
}

void WrappedAmbienceSource::StopAll()
{
    AudioWrapper::GetInstance().StopMiddlewareAmbience();
    for (const AudioEventNameAndObject& sound : s_previous)
        AudioWrapper::GetInstance().StopEvent(sound.eventName, sound.object.Get());
}

}
