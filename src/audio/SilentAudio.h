/*
 * Takes the calls of the audio interface and does nothing with them, so code that plays sounds can
 * go through the same interface when there is no sound to make. The overrides keep nothing of what
 * they are given; the one question among them, which music is playing, gets an empty name.
 */
#pragma once
#include "audio/IAudioWrapper.h"

namespace zarn {

// Stands where nothing can be heard yet, or any more.
class SilentAudio : public IAudioWrapper {
public:
    void PostEvent(std::string_view, engine::SceneObject*, float) override { }
    void PostEventArgs(std::string_view, std::shared_ptr<EventArgs>, float) override { }
    void PauseEvent(std::string_view, int, engine::SceneObject*) override { }
    void StopEvent(std::string_view, engine::SceneObject*, int) override { }
    void ResumeEvent(std::string_view, int, engine::SceneObject*) override { }
    void LoadBank(std::string_view) override { }
    void UnLoadBank(std::string_view) override { }
    void ClearBanks() override { }
    void SwitchState(std::string_view, std::string_view, engine::SceneObject*) override { }
    void SetParameter(std::string_view, float) override { }
    void AddMiddlewarePreset(std::string_view, float) override { }
    void RemoveMiddlewarePreset(std::string_view) override { }
    void PlayMiddlewareMusic(std::string_view) override { }
    // The reference has to outlive the call, so this returns a member and not a temporary. The
    // name stays empty whatever PlayMiddlewareMusic was given.
    const std::string& GetMiddlewareMusic() const override { return m_noMusic; }
    void StopMiddlewareMusic() override { }
    void PauseMiddlewareMusic() override { }
    void ResumeMiddlewareMusic() override { }
    void SetMiddlewareMusicSwitch(std::string_view) override { }
    void SetMiddlewareParameter(std::string_view, std::string_view, float) override { }
    void PlayMiddlewareAmbience(std::string_view) override { }
    void StopMiddlewareAmbience() override { }
    void RunMusicActionPreset(std::string_view, bool) override { }
    void SetMusicLevel(int, std::string_view, std::string_view) override { }
    void PlayMusicStinger(std::string_view, int) override { }

private:
    std::string m_noMusic;
};

}
