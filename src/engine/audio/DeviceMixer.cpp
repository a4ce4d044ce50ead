#include "engine/audio/DeviceMixer.h"
#include "engine/audio/Voice.h"
#include <SDL.h>
#include <algorithm>

namespace engine {

namespace {

// About a hundredth of a second: a sound comes at once, and slow devices still keep up.
constexpr int FRAMES_AT_ONCE = 512;
// In milliseconds. A device that has not asked for anything meanwhile stands still.
constexpr int LONGEST_WAIT = 500;

}

DeviceMixer::DeviceMixer(Runtime& runtime, const std::string& folder)
    : Mixer(runtime, folder)
    , m_pausing(runtime.GetSignals().Get<GamePaused>().Listen([this] { m_isRunning = false; }))
    , m_resuming(runtime.GetSignals().Get<GameResumed>().Listen([this] { m_isRunning = true; }))
{
    SDL_AudioSpec wanted{};
    wanted.freq = Voice::RATE;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = FRAMES_AT_ONCE;
    wanted.userdata = this;
    wanted.callback = [](void* self, Uint8* bytes, int size) {
        static_cast<DeviceMixer*>(self)->Fill(reinterpret_cast<float*>(bytes), size / static_cast<int>(2 * sizeof(float)));
    };
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0)
        m_device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (m_device == 0) {
        const std::string reason = SDL_GetError();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        throw SoundDeviceError("the game stays silent: " + reason);
    }
    m_library.BeginUnpacking();
    SDL_PauseAudioDevice(m_device, 0);
}

DeviceMixer::~DeviceMixer()
{
    m_isRunning = false;
    // A device that closes in the middle of a wave clicks.
    const unsigned asked = m_asked;
    for (int i = 0; i < LONGEST_WAIT && (m_isHeard || m_asked == asked); i++)
        SDL_Delay(1);
    // From now on SDL itself answers the device.
    SDL_PauseAudioDevice(m_device, 1);
    // To close one that stands still takes until it goes on, and the game would hang. It ends with the program.
    if (m_asked == asked)
        return;
    SDL_CloseAudioDevice(m_device);
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

double DeviceMixer::GetTime() const { return static_cast<double>(m_frames) / Voice::RATE; }

void DeviceMixer::OnPlay(std::string_view, Voice& voice) { voice.Open(); }

void DeviceMixer::Fill(float* stereo, int frames)
{
    m_asked++;
    const bool isRunning = m_isRunning;
    const bool wasHeard = m_isHeard;
    if (!isRunning && !wasHeard) {
        std::fill(stereo, stereo + 2 * frames, 0.0F);
        return;
    }
    Mix(stereo, frames);
    m_frames += frames;
    for (int i = 0; i < frames && isRunning != wasHeard; i++) {
        const float loudness = static_cast<float>(isRunning ? i : frames - 1 - i) / static_cast<float>(frames);
        stereo[2 * i] *= loudness;
        stereo[2 * i + 1] *= loudness;
    }
    m_isHeard = isRunning;
}

}
