#include "audio/MiddlewareAudioWrapper.h"
#include "audio/AudioEventArgs.h"
#include "audio/AudioScriptHandler.h"
#include "audio/AudioWrapper.h"
#include "engine/audio/Mixer.h"
#include "engine/scene/ComponentType.h"

using namespace engine;

namespace zarn {

static const ComponentType<MiddlewareAudioWrapper> TYPE;

namespace {

constexpr const char* NO_BANKS = "Banks, states and game parameters belong to another way of playing sounds and are not available.";
constexpr const char* NO_MUSIC_LEVELS = "This operation needs another music engine, which is not in use";

}

void MiddlewareAudioWrapper::Inject(Container& container) { container.Get(m_mixer); }

void MiddlewareAudioWrapper::OnCreated()
{
    m_scriptHandler = &GetObject().Get<AudioScriptHandler>("");
    m_scriptHandler->Init();
    AudioWrapper::SetInstance(*this);
    m_isInitiated = true;
}

void MiddlewareAudioWrapper::OnDestroyed()
{
    m_isInitiated = false;
    AudioWrapper::Forget(*this);
}

bool MiddlewareAudioWrapper::CanPost() const { return m_isInitiated && GetObject().IsActive(); }

const SceneObject* MiddlewareAudioWrapper::GetOwner(const SceneObject* source) const { return source ? source : &GetObject(); }

void MiddlewareAudioWrapper::PostEvent(std::string_view eventName, SceneObject* source, float delay)
{
    if (!CanPost())
        return;
    const auto arguments = std::make_shared<AudioEventArgs>(source ? source : &GetObject());
    arguments->mappedEventName = eventName;
    // A bubble that bursts is gone before its delayed sound comes; the sound is heard all the same.
    PostAfter(delay, [this, arguments] { PostNow(arguments->mappedEventName, arguments.get(), GetOwner(arguments->sourceObject.Get())); });
}

void MiddlewareAudioWrapper::PostEventArgs(std::string_view eventName, std::shared_ptr<EventArgs> arguments, float delay)
{
    if (!CanPost())
        return;
    if (auto* known = dynamic_cast<AudioEventArgs*>(arguments.get()))
        known->mappedEventName = eventName;
    else
        LogWarning("Event arguments sent through the audio wrapper should inherit AudioEventArgs or they may not contain all relevant data.");
    PostAfter(delay, [this, name = std::string(eventName), arguments] { PostNow(name, arguments.get(), nullptr); });
}

void MiddlewareAudioWrapper::PostAfter(float delay, std::function<void()> post)
{
    if (delay > 0)
        AfterReal(delay, std::move(post));
    else
        post();
}

void MiddlewareAudioWrapper::PostNow(const std::string& eventName, EventArgs* arguments, const SceneObject* source)
{
    const AudioScriptHandler::Actions& actions = m_scriptHandler->GetMappedActions();
    if (const auto action = actions.find(eventName); action != actions.end())
        action->second(*arguments);
    else if (source)
        m_mixer->Play(eventName, source);
    else
        LogWarning("No mapped method found for custom audio event" + eventName);
}

void MiddlewareAudioWrapper::PauseEvent(std::string_view eventName, int, SceneObject* source) { m_mixer->Pause(eventName, GetOwner(source)); }
void MiddlewareAudioWrapper::StopEvent(std::string_view eventName, SceneObject* source, int) { m_mixer->Stop(eventName, GetOwner(source)); }
void MiddlewareAudioWrapper::ResumeEvent(std::string_view eventName, int, SceneObject* source) { m_mixer->Resume(eventName, GetOwner(source)); }

void MiddlewareAudioWrapper::LoadBank(std::string_view) { LogWarning(NO_BANKS); }
void MiddlewareAudioWrapper::UnLoadBank(std::string_view) { LogWarning(NO_BANKS); }
void MiddlewareAudioWrapper::ClearBanks() { LogWarning(NO_BANKS); }
void MiddlewareAudioWrapper::SwitchState(std::string_view, std::string_view, SceneObject*) { LogWarning(NO_BANKS); }
void MiddlewareAudioWrapper::SetParameter(std::string_view, float) { LogWarning(NO_BANKS); }

void MiddlewareAudioWrapper::AddMiddlewarePreset(std::string_view presetName, float duration)
{
    if (!m_isInitiated)
        return;
    if (!m_mixer->GetDesk().AddPreset(presetName))
        LogWarning("there is no mixer preset " + std::string(presetName));
    else if (duration > 0)
        AfterReal(duration, [this, name = std::string(presetName)] { RemoveMiddlewarePreset(name); });
}

void MiddlewareAudioWrapper::RemoveMiddlewarePreset(std::string_view presetName)
{
    if (m_isInitiated)
        m_mixer->GetDesk().RemovePreset(presetName);
}

void MiddlewareAudioWrapper::PlayMiddlewareMusic(std::string_view eventName)
{
    if (!m_isInitiated)
        return;
    // What has come to its end begins again.
    if (eventName == m_music && m_mixer->IsPlaying(m_music, &GetObject())) {
        ResumeMiddlewareMusic();
        return;
    }
    StopMiddlewareMusic();
    m_music = eventName;
    m_mixer->Play(m_music, &GetObject());
}

void MiddlewareAudioWrapper::StopMiddlewareMusic()
{
    if (!m_isInitiated || m_music.empty())
        return;
    m_mixer->Stop(m_music, &GetObject());
    m_music.clear();
}

void MiddlewareAudioWrapper::PauseMiddlewareMusic()
{
    if (m_isInitiated && !m_music.empty())
        m_mixer->Pause(m_music, &GetObject());
}

void MiddlewareAudioWrapper::ResumeMiddlewareMusic()
{
    if (m_isInitiated && !m_music.empty())
        m_mixer->Resume(m_music, &GetObject());
}

void MiddlewareAudioWrapper::SetMiddlewareMusicSwitch(std::string_view switchName)
{
    if (m_isInitiated && !m_music.empty())
        m_mixer->Switch(m_music, &GetObject(), switchName);
}

void MiddlewareAudioWrapper::SetMiddlewareParameter(std::string_view eventName, std::string_view parameterName, float value)
{
    if (parameterName != "Volume" || !m_mixer->SetVolumeOfAll(eventName, value))
        LogWarning("the sound " + std::string(eventName) + " has no parameter " + std::string(parameterName));
}

void MiddlewareAudioWrapper::PlayMiddlewareAmbience(std::string_view eventName)
{
    if (!m_isInitiated || eventName == m_ambience)
        return;
    StopMiddlewareAmbience();
    m_ambience = eventName;
    m_mixer->Play(m_ambience, &GetObject());
}

void MiddlewareAudioWrapper::StopMiddlewareAmbience()
{
    if (!m_isInitiated || m_ambience.empty())
        return;
    m_mixer->Stop(m_ambience, &GetObject());
    m_ambience.clear();
}

void MiddlewareAudioWrapper::RunMusicActionPreset(std::string_view, bool) { LogWarning(NO_MUSIC_LEVELS); }
void MiddlewareAudioWrapper::SetMusicLevel(int, std::string_view, std::string_view) { LogWarning(NO_MUSIC_LEVELS); }
void MiddlewareAudioWrapper::PlayMusicStinger(std::string_view, int) { LogWarning(NO_MUSIC_LEVELS); }

}
