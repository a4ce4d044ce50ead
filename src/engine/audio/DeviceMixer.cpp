#include "engine/audio/DeviceMixer.h"
#include "engine/audio/Voice.h"
#include <SDL.h>

namespace engine {

namespace {

// About a hundredth of a second: a sound comes at once, and slow devices still keep up.
constexpr int FRAMES_AT_ONCE = 512;

}

DeviceMixer::DeviceMixer(Runtime& runtime, const std::string& folder)
    : Mixer(runtime, folder)
    , m_pausing(runtime.GetSignals().Get<GamePaused>().Listen([this] { SetRunning(false); }))
    , m_resuming(runtime.GetSignals().Get<GameResumed>().Listen([this] { SetRunning(true); }))
{
    SDL_AudioSpec wanted{};
    wanted.freq = Voice::RATE;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = FRAMES_AT_ONCE;
    wanted.userdata = this;
    wanted.callback = [](void* self, Uint8* bytes, int size) {
        auto& mixer = *static_cast<DeviceMixer*>(self);
        const int frames = size / static_cast<int>(2 * sizeof(float));
        mixer.Mix(reinterpret_cast<float*>(bytes), frames);
        mixer.m_frames += frames;
    };
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0)
        m_device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (m_device == 0) {
        const std::string reason = SDL_GetError();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        throw SoundDeviceError("the game stays silent: " + reason);
    }
    m_library.BeginUnpacking();
    SetRunning(true);
}

DeviceMixer::~DeviceMixer()
{
    SDL_CloseAudioDevice(m_device);
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

double DeviceMixer::GetTime() const { return static_cast<double>(m_frames) / Voice::RATE; }

void DeviceMixer::OnPlay(std::string_view, Voice& voice) { voice.Open(); }

void DeviceMixer::SetRunning(bool isRunning) { SDL_PauseAudioDevice(m_device, !isRunning); }

}
