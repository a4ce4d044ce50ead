#pragma once
#include "engine/audio/MixingDesk.h"
#include "engine/audio/SoundLibrary.h"
#include "engine/core/Runtime.h"

namespace engine {

class Voice;

struct PlayOptions {
    // Seconds into the sound; a negative offset waits before the beginning.
    double offset = 0;
    // The moment on the mixer's clock at which it stands there, if not now: sounds with the same moment are together to the sample.
    std::optional<double> moment{};
    float volume = 1;
    float pitch = 1;
    // Not called when it is stopped.
    std::function<void()> onFinished{};
};

// Plays the sounds that events.json lists, by the names of their events. Each belongs to a source, or to none; what is said about an
// event and a source is said to all that plays of it there. When a source is gone, its sounds end by themselves; loops stop.
class Mixer : public Object {
public:
    // The device's loudspeaker if there is one and somebody may hear it.
    static std::unique_ptr<Mixer> Open(Runtime& runtime, const std::string& folder, bool isSilent);
    ~Mixer() override;

    // The audio clock: seconds that were heard until now. It knows no time scale, and goes in small steps.
    virtual double GetTime() const = 0;

    // Many at the same moment are one sound, a little louder: a large group of bubbles that burst is no blast.
    void Play(std::string_view event, const Object* source = nullptr, PlayOptions options = {});
    void Stop(std::string_view event, const Object* source = nullptr);
    void StopAll();
    void Pause(std::string_view event, const Object* source = nullptr);
    void Resume(std::string_view event, const Object* source = nullptr);
    // Goes on with the take whose file has this name.
    void Switch(std::string_view event, const Object* source, std::string_view take);
    bool IsPlaying(std::string_view event, const Object* source = nullptr) const;
    // How loud it is at this moment, from 0 to 2: both sides together.
    float GetLevel(std::string_view event, const Object* source = nullptr) const;

    void SetVolume(std::string_view event, const Object* source, float volume);
    // Also how fast it plays; at 0 it stands still.
    void SetPitch(std::string_view event, const Object* source, float pitch);
    // From -1, left, to 1, right.
    void SetPan(std::string_view event, const Object* source, float pan);

    // All music, "MUSIC", or all other sounds, "SFX". False for any other name.
    bool SetVolumeOfAll(std::string_view kind, float volume);
    MixingDesk& GetDesk() { return m_desk; }
    // Everything that can be played.
    std::vector<std::string> ListEvents() const { return m_library.ListEvents(); }

protected:
    Mixer(Runtime& runtime, const std::string& folder);

    // A new voice is about to join the others.
    virtual void OnPlay(std::string_view event, Voice& voice) = 0;
    // Left and right in turn. Any thread may call this.
    void Mix(float* stereo, int frames);
    void Skip(double seconds);

    SoundLibrary m_library;

private:
    struct Kind {
        const char* name = nullptr;
        // The player's own, and with the desk's.
        float volume = 1;
        float target = 1;
        float current = 1;
    };
    struct Playing {
        std::string event;
        const Object* source = nullptr;
        // With whose life it stops: that of a loop's source, otherwise the mixer's.
        Life owner;
        std::unique_ptr<Voice> voice;
        std::size_t kind = 0;
        float gain = 1;
        float pitch = 1;
        // On the clock of the frames.
        double startedAt = 0;
        // How much louder it is for all that have joined it.
        float crowd = 1;
        std::function<void()> onFinished;
    };
    // Where the takes of an event have come to.
    struct Turn {
        std::size_t take = 0;
        double time = 0;
    };

    // False when there is none that it could be heard with.
    bool Join(std::string_view name, const SoundEvent& event, const PlayOptions& options);
    const std::string& ChooseTake(std::string_view name, const SoundEvent& event);
    void Begin(std::string_view name, const SoundEvent& event, const std::string& take, const Object* source, PlayOptions options);
    // When the next one begins, after so many seconds.
    void StopOldest(std::string_view name, int voices, double wait);
    template <class Call> void ForEach(std::string_view event, const Object* source, Call call);
    void Tick();

    Random m_random;
    const Clock& m_clock;
    MixingDesk m_desk;
    std::map<std::string, Turn, std::less<>> m_turns;
    // The thread that mixes reads what the game changes.
    mutable std::mutex m_mutex;
    std::array<Kind, 2> m_kinds{Kind{"MUSIC"}, Kind{"SFX"}};
    // In the order of beginning.
    std::vector<Playing> m_playing;
    Connection m_ticking;
};

}
