#pragma once
#include <memory>
#include <string>
#include <string_view>

namespace engine {
class SceneObject;
}

namespace zarn {

// What comes along with an event for which an AudioScript has an action.
struct EventArgs {
    virtual ~EventArgs() = default;
};

// Everything that is heard is asked for here, by the name of an event such as "sfx/ui/ui_select".
class IAudioWrapper {
public:
    virtual ~IAudioWrapper() = default;

    // The sound belongs to the object, by which it can be stopped later; without one, to the game as a whole. Delays are in real seconds.
    virtual void PostEvent(std::string_view eventName, engine::SceneObject* source = nullptr, float delay = 0) = 0;
    virtual void PostEventArgs(std::string_view eventName, std::shared_ptr<EventArgs> arguments, float delay = 0) = 0;
    // These end softly by themselves, whatever the time to fade.
    virtual void PauseEvent(std::string_view eventName, int fadeOutTime, engine::SceneObject* source) = 0;
    virtual void StopEvent(std::string_view eventName, engine::SceneObject* source, int fadeOutTime = 0) = 0;
    virtual void ResumeEvent(std::string_view eventName, int fadeOutTime, engine::SceneObject* source) = 0;

    // Banks, states and game parameters do not exist here: these only say so in the log.
    virtual void LoadBank(std::string_view bankName) = 0;
    virtual void UnLoadBank(std::string_view bankName) = 0;
    virtual void ClearBanks() = 0;
    virtual void SwitchState(std::string_view groupName, std::string_view stateName, engine::SceneObject* source) = 0;
    virtual void SetParameter(std::string_view parameterName, float value) = 0;

    // A preset makes some kinds of sound quieter as long as it is there: so many real seconds, or with 0 until it is removed.
    virtual void AddMiddlewarePreset(std::string_view presetName, float duration = 0) = 0;
    virtual void RemoveMiddlewarePreset(std::string_view presetName) = 0;

    // There is one piece of music at a time. The same once more goes on where it is.
    virtual void PlayMiddlewareMusic(std::string_view eventName) = 0;
    // Empty while there is none.
    virtual const std::string& GetMiddlewareMusic() const = 0;
    virtual void StopMiddlewareMusic() = 0;
    virtual void PauseMiddlewareMusic() = 0;
    virtual void ResumeMiddlewareMusic() = 0;
    virtual void SetMiddlewareMusicSwitch(std::string_view switchName) = 0;

    // The events "MUSIC" and "SFX" stand for all music and all other sounds; their "Volume" goes from 0 to 1.
    virtual void SetMiddlewareParameter(std::string_view eventName, std::string_view parameterName, float value) = 0;

    // There is one ambience at a time, too; the same once more changes nothing.
    virtual void PlayMiddlewareAmbience(std::string_view eventName) = 0;
    virtual void StopMiddlewareAmbience() = 0;

    // These belong to another way of making music: they only say so in the log.
    virtual void RunMusicActionPreset(std::string_view presetName, bool ignoreThemeMismatch) = 0;
    virtual void SetMusicLevel(int level, std::string_view transitionName, std::string_view themeName) = 0;
    virtual void PlayMusicStinger(std::string_view stingerName, int level) = 0;
};

}
