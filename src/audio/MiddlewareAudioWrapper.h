#pragma once
#include "audio/IAudioWrapper.h"
#include "engine/scene/Component.h"

namespace engine {
class Mixer;
}

namespace zarn {

class AudioScriptHandler;

// The game's sound. It stands on the audio object, which is there from the start of the application to its end; what belongs to nobody
// else is played there. While that object sleeps, what is posted is lost.
class MiddlewareAudioWrapper : public engine::Component, public IAudioWrapper {
public:
    void PostEvent(std::string_view eventName, engine::SceneObject* source = nullptr, float delay = 0) override;
    void PostEventArgs(std::string_view eventName, std::shared_ptr<EventArgs> arguments, float delay = 0) override;
    void PauseEvent(std::string_view eventName, int fadeOutTime, engine::SceneObject* source) override;
    void StopEvent(std::string_view eventName, engine::SceneObject* source, int fadeOutTime = 0) override;
    void ResumeEvent(std::string_view eventName, int fadeOutTime, engine::SceneObject* source) override;

    void LoadBank(std::string_view bankName) override;
    void UnLoadBank(std::string_view bankName) override;
    void ClearBanks() override;
    void SwitchState(std::string_view groupName, std::string_view stateName, engine::SceneObject* source) override;
    void SetParameter(std::string_view parameterName, float value) override;

    void AddMiddlewarePreset(std::string_view presetName, float duration = 0) override;
    void RemoveMiddlewarePreset(std::string_view presetName) override;

    void PlayMiddlewareMusic(std::string_view eventName) override;
    const std::string& GetMiddlewareMusic() const override { return m_music; }
    void StopMiddlewareMusic() override;
    void PauseMiddlewareMusic() override;
    void ResumeMiddlewareMusic() override;
    void SetMiddlewareMusicSwitch(std::string_view switchName) override;

    void SetMiddlewareParameter(std::string_view eventName, std::string_view parameterName, float value) override;

    void PlayMiddlewareAmbience(std::string_view eventName) override;
    void StopMiddlewareAmbience() override;

    void RunMusicActionPreset(std::string_view presetName, bool ignoreThemeMismatch) override;
    void SetMusicLevel(int level, std::string_view transitionName, std::string_view themeName) override;
    void PlayMusicStinger(std::string_view stingerName, int level) override;

protected:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnDestroyed() override;

private:
    using Arguments = std::shared_ptr<EventArgs>;

    bool CanPost() const;
    // Plays the event for the source, unless a script has an action for it. Without a source, only a script can do something.
    void PostNow(const std::string& eventName, EventArgs* arguments, const engine::SceneObject* source);
    void PostAfter(float delay, std::function<void()> post);
    const engine::SceneObject* GetOwner(const engine::SceneObject* source) const;

    BOOST_DESCRIBE_CLASS(MiddlewareAudioWrapper, (engine::Component), (), (), ())

    engine::Mixer* m_mixer = nullptr;
    AudioScriptHandler* m_scriptHandler = nullptr;
    bool m_isInitiated = false;
    std::string m_music;
    std::string m_ambience;
};

}
