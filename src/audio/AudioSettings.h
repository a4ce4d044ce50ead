#pragma once
#include "audio/AudioSignals.h"
#include "engine/scene/Service.h"
#include "services/ads/IGameAudio.h"
#include <string>

namespace engine {
class Container;
class Preferences;
}

namespace zarn {

class IAudioWrapper;

// Whether this device plays music and sounds, whoever plays on it. A service of the application.
class AudioSettings : public engine::Service, public IGameAudio {
public:
    using Service::Service;
    void Inject(engine::Container& container);

    // From 0 to 1; both are on until the player switches them off.
    float GetMusicVolume() const;
    float GetSoundsVolume() const;
    bool IsMusicEnabled() const { return GetMusicVolume() > 0; }
    bool IsSoundsEnabled() const { return GetSoundsVolume() > 0; }

    // These are remembered, heard at once and told to all who listen to GameSignals::AudioSettingsChanged.
    void SetMusic(bool enabled);
    void SetSounds(bool enabled);
    void ToggleMusic() { SetMusic(!IsMusicEnabled()); }
    void ToggleSounds() { SetSounds(!IsSoundsEnabled()); }

    // For as long as something else is to be heard, such as an advertisement: the settings stay as they are.
    void MuteMusic();
    void MuteSFX();
    void RestoreMusic();
    void RestoreSFX();
    void MuteGameAudio() override;
    void RestoreGameAudio() override;

private:
    void Set(const std::string& key, const char* event, bool enabled);

    engine::Preferences* m_preferences = nullptr;
    IAudioWrapper* m_audio = nullptr;
};

}
