#include "audio/AudioSettings.h"
#include "audio/AudioSignals.h"
#include "audio/IAudioWrapper.h"
#include "engine/core/Preferences.h"
#include "engine/scene/Container.h"

using namespace engine;

namespace zarn {

namespace {

const std::string MUSIC_KEY = "MUSIC_VOLUME";
const std::string SOUNDS_KEY = "SFX_VOLUME";
constexpr const char* MUSIC_EVENT = "MUSIC";
constexpr const char* SOUNDS_EVENT = "SFX";
constexpr const char* VOLUME = "Volume";

}

void AudioSettings::Inject(Container& container) { container.Get(m_preferences, m_audio); }

float AudioSettings::GetMusicVolume() const { return m_preferences->GetFloat(MUSIC_KEY, 1); }
float AudioSettings::GetSoundsVolume() const { return m_preferences->GetFloat(SOUNDS_KEY, 1); }

void AudioSettings::SetMusic(bool enabled) { Set(MUSIC_KEY, MUSIC_EVENT, enabled); }
void AudioSettings::SetSounds(bool enabled) { Set(SOUNDS_KEY, SOUNDS_EVENT, enabled); }

void AudioSettings::Set(const std::string& key, const char* event, bool enabled)
{
    const float volume = enabled ? 1.0F : 0.0F;
    m_preferences->SetFloat(key, volume);
    Dispatch<GameSignals::AudioSettingsChanged>();
    m_audio->SetMiddlewareParameter(event, VOLUME, volume);
}

void AudioSettings::MuteMusic() { m_audio->SetMiddlewareParameter(MUSIC_EVENT, VOLUME, 0); }
void AudioSettings::MuteSFX() { m_audio->SetMiddlewareParameter(SOUNDS_EVENT, VOLUME, 0); }
void AudioSettings::RestoreMusic() { m_audio->SetMiddlewareParameter(MUSIC_EVENT, VOLUME, GetMusicVolume()); }
void AudioSettings::RestoreSFX() { m_audio->SetMiddlewareParameter(SOUNDS_EVENT, VOLUME, GetSoundsVolume()); }

void AudioSettings::MuteGameAudio()
{
    MuteMusic();
    MuteSFX();
}

void AudioSettings::RestoreGameAudio()
{
    RestoreMusic();
    RestoreSFX();
}

}
