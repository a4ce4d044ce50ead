/*
 * Turns event names into voices and mixes them to stereo. Play looks the event up, lets it join
 * one that has just begun or chooses a take, and Begin puts a voice into m_playing; Tick, once per
 * frame, sets the volumes that the kinds fade to, drops voices that have ended and reports them.
 * Mix may run on the device's own thread, so m_mutex guards m_playing and m_kinds, and slow work
 * is done before it is taken.
 */
#include "engine/audio/Mixer.h"
#include "engine/audio/DeviceMixer.h"
#include "engine/audio/SilentMixer.h"
#include "engine/audio/Voice.h"
#include "engine/core/RecordCode.h"
#include <algorithm>
#include <cmath>
#include <filesystem>

template struct engine::Record<engine::MixingDesk::Plan>;

namespace engine {

namespace {

// These are indices into m_kinds and must keep its order: "MUSIC", then "SFX".
enum { MUSIC, SOUNDS };

// After so long a pause, the next hit begins a new row.
constexpr double ROW_SECONDS = 0.6;
// What begins within two frames is heard as one.
constexpr double MOMENT_SECONDS = 0.03;
// Each further one adds half a decibel, and all together at most three times that.
constexpr float LOUDER = 1.06F;
// The third that joins brings the factor to 1.19; the fourth would make it 1.26 and is held at
// 1.2.
constexpr float LOUDEST_CROWD = 1.2F;
// A whole kind of sound comes and goes in this time.
constexpr float FADE_SECONDS = 0.15F;

// Without the file the desk has no parameters and answers 1 for each kind, so only the player's
// own volumes count.
MixingDesk::Plan ReadPlan(const std::string& file)
{
    return std::filesystem::exists(file) ? Record<MixingDesk::Plan>::ReadFile(file) : MixingDesk::Plan();
}

// The name alone decides: a loop with another beginning fades with the other sounds.
bool IsMusic(std::string_view event) { return event.starts_with("music/") || event.starts_with("tavrel/"); }

// Nothing clips, however much sounds at once: what is very loud comes ever less above the knee.
float Soften(float sample)
{
    constexpr float KNEE = 0.8F;
    const float loudness = std::abs(sample);
    if (loudness <= KNEE)
        return sample;
    // The curve leaves the knee with slope 1, so there is no kink. A sample of 1.2 lies two units
    // of 0.2 above it: tanh(2) is 0.96, which gives 0.99.
    return std::copysign(KNEE + (1 - KNEE) * std::tanh((loudness - KNEE) / (1 - KNEE)), sample);
}

}

std::unique_ptr<Mixer> Mixer::Open(Runtime& runtime, const std::string& folder, bool isSilent)
{
    if (!isSilent) {
        // Only a missing device leads to the silent mixer; other exceptions reach the caller.
        try {
            return std::make_unique<DeviceMixer>(runtime, folder);
        } catch (const SoundDeviceError& error) {
            LogWarning(error.what());
        }
    }
    return std::make_unique<SilentMixer>(runtime, folder);
}

Mixer::Mixer(Runtime& runtime, const std::string& folder)
    : m_library(folder)
    , m_clock(runtime.GetClock())
    , m_desk(ReadPlan(folder + "/mixer.json"))
    , m_ticking(runtime.Listen(Phase::Services, [this] { Tick(); }))
{
}

// Defined here, where Voice is complete: the header only declares it, and a unique_ptr cannot
// delete an incomplete type.
Mixer::~Mixer() = default;

void Mixer::Play(std::string_view name, const Object* source, PlayOptions options)
{
    // A play that joins another leaves nothing of its own: its source, volume and pitch are
    // dropped, and it uses up no take.
    const SoundEvent* event = m_library.FindEvent(name);
    if (!event)
        LogWarning("there is no sound " + std::string(name));
    else if (!Join(name, *event, options))
        Begin(name, *event, ChooseTake(name, *event), source, std::move(options));
}

bool Mixer::Join(std::string_view name, const SoundEvent& event, const PlayOptions& options)
{
    // Music has its own moments, and somebody will stop a loop or waits for the end.
    if (IsMusic(name) || event.loop || options.onFinished)
        return false;
    const std::lock_guard lock(m_mutex);
    // Joining does not renew startedAt, so a steady stream cannot stretch the moment. At 60 frames
    // a second a play one frame later (17 ms) joins, one two frames later (33 ms) does not. Voices
    // that are stopping are passed over, as the new sound would end with them.
    const auto joined = std::ranges::find_if(m_playing, [&](const Playing& playing) {
        return playing.event == name && !playing.voice->isStopping && m_clock.GetRealTime() - playing.startedAt < MOMENT_SECONDS;
    });
    if (joined == m_playing.end())
        return false;
    joined->crowd = std::min(joined->crowd * LOUDER, LOUDEST_CROWD);
    return true;
}

// The event needs at least one file. The result refers into the event, not to a copy.
const std::string& Mixer::ChooseTake(std::string_view name, const SoundEvent& event)
{
    if (event.pick == TakeChoice::Only || event.files.size() == 1)
        return event.files.front();
    const double now = m_clock.GetRealTime();
    const auto found = m_turns.find(name);
    const auto count = static_cast<int>(event.files.size());
    Turn turn{.time = now};
    // Each hit renews the time, so a row lasts as long as its gaps stay short. With three takes,
    // hits at 0, 0.5, 1.0 and 1.5 seconds play takes 0, 1, 2 and 2; one at 2.2 starts again at 0.
    if (event.pick == TakeChoice::Rising) {
        if (found != m_turns.end() && now - found->second.time < ROW_SECONDS)
            turn.take = std::min(found->second.take + 1, event.files.size() - 1);
    } else if (found == m_turns.end()) {
        // Both draws rely on Range leaving out its upper end. With three takes this gives 0 to 2;
        // below, after take 2, adding 1 or 2 gives take 0 or 1.
        turn.take = static_cast<std::size_t>(m_random.Range(0, count));
    } else {
        // Any but the last one.
        turn.take = (found->second.take + static_cast<std::size_t>(m_random.Range(1, count))) % event.files.size();
    }
    // Kept by name alone, so hits from different sources climb the same row.
    m_turns.insert_or_assign(std::string(name), turn);
    return event.files[turn.take];
}

void Mixer::Begin(std::string_view name, const SoundEvent& event, const std::string& take, const Object* source, PlayOptions options)
{
    // Null when the file could not be read, which is already logged. Then nothing plays, and
    // onFinished is not called.
    const std::shared_ptr<const Sound> sound = m_library.Find(take);
    if (!sound)
        return;
    const double now = GetTime();
    // Owned by the mixer, a single sound outlives its source. The voice starts at offset plus the
    // time since the moment: at 10.5 seconds, a moment of 10 starts it half a second in, and one
    // of 11 makes it wait half a second. A gain of -6 decibels is a factor of 0.5, a pitch of 12
    // semitones a factor of 2.
    Playing playing{.event = std::string(name),
        .source = source,
        .owner = source && event.loop ? source->GetLife() : GetLife(),
        .voice = std::make_unique<Voice>(sound, event.loop, options.offset + now - options.moment.value_or(now)),
        .kind = IsMusic(name) ? MUSIC : SOUNDS,
        .gain = std::pow(10.0F, event.gain / 20),
        .pitch = event.pitch > 0 ? std::exp2(m_random.Range(-event.pitch, event.pitch) / 12) : 1,
        .startedAt = m_clock.GetRealTime(),
        .onFinished = std::move(options.onFinished)};
    playing.voice->volume = options.volume;
    playing.voice->pitch = options.pitch * playing.pitch;
    // Before the lock, so that the mixing thread does not wait while a voice is opened.
    OnPlay(name, *playing.voice);

    const std::lock_guard lock(m_mutex);
    // While it was opened, others may have gone on.
    if (const double late = GetTime() - now; late > 0)
        playing.voice->Skip(late);
    // Before the new voice is added, or it would be counted among the old ones.
    StopOldest(name, event.voices, playing.voice->GetWait());
    m_playing.push_back(std::move(playing));
}

// Makes room for one more, whatever the sources; the caller holds m_mutex.
void Mixer::StopOldest(std::string_view name, int voices, double wait)
{
    std::vector<Playing*> same;
    for (Playing& playing : m_playing)
        if (playing.event == name && !playing.voice->isStopping)
            same.push_back(&playing);
    // The oldest come first in m_playing. With 2 voices allowed and 3 playing, the first two stop,
    // and one is left beside the new one. If the new one waits, they play on until it begins, so
    // that no gap is heard.
    for (std::size_t i = 0; i + static_cast<std::size_t>(voices) <= same.size(); i++)
        if (wait > 0)
            same[i]->voice->StopAfter(wait);
        else
            same[i]->voice->isStopping = true;
}

// The lock is held during the call, so the call must not use a method that locks again. A null
// source matches only sounds without one.
template <class Call> void Mixer::ForEach(std::string_view event, const Object* source, Call call)
{
    const std::lock_guard lock(m_mutex);
    for (Playing& playing : m_playing)
        if (playing.source == source && playing.event == event)
            call(playing);
}

void Mixer::Stop(std::string_view event, const Object* source)
{
    ForEach(event, source, [](Playing& playing) {
        playing.voice->isStopping = true;
        // The entry stays until its voice has ended, and Tick would then report it as finished.
        playing.onFinished = nullptr;
    });
}

void Mixer::StopAll()
{
    const std::lock_guard lock(m_mutex);
    for (Playing& playing : m_playing) {
        playing.voice->isStopping = true;
        playing.onFinished = nullptr;
    }
}

void Mixer::Pause(std::string_view event, const Object* source)
{
    ForEach(event, source, [](Playing& playing) { playing.voice->isPaused = true; });
}

void Mixer::Resume(std::string_view event, const Object* source)
{
    ForEach(event, source, [](Playing& playing) { playing.voice->isPaused = false; });
}

void Mixer::Switch(std::string_view name, const Object* source, std::string_view take)
{
    const SoundEvent* event = m_library.FindEvent(name);
    if (!event || !IsPlaying(name, source))
        return;
    for (const std::string& file : event->files)
        if (std::filesystem::path(file).stem() == take) {
            // Stopped first, so that the new voice does not count it as playing. The new take
            // begins with default options: volume, pitch and onFinished are not carried over.
            Stop(name, source);
            Begin(name, *event, file, source, {});
            return;
        }
    LogWarning("the sound " + std::string(name) + " has no take " + std::string(take));
}

// Paused sounds count as playing. Ended ones can still be listed until the next Tick, hence the
// question to the voice.
bool Mixer::IsPlaying(std::string_view event, const Object* source) const
{
    const std::lock_guard lock(m_mutex);
    return std::ranges::any_of(m_playing, [&](const Playing& playing) {
        return playing.source == source && playing.event == event && !playing.voice->isStopping && !playing.voice->HasEnded();
    });
}

float Mixer::GetLevel(std::string_view event, const Object* source) const
{
    const std::lock_guard lock(m_mutex);
    float level = 0;
    for (const Playing& playing : m_playing)
        if (playing.source == source && playing.event == event)
            level += playing.voice->GetLevel();
    return level;
}

void Mixer::SetVolume(std::string_view event, const Object* source, float volume)
{
    // Reaches only what plays now; the next Play starts with its own volume.
    ForEach(event, source, [=](Playing& playing) { playing.voice->volume = volume; });
}

void Mixer::SetPitch(std::string_view event, const Object* source, float pitch)
{
    // Multiplied by the pitch drawn in Begin, so that each playing keeps its own variation.
    ForEach(event, source, [=](Playing& playing) { playing.voice->pitch = pitch * playing.pitch; });
}

void Mixer::SetPan(std::string_view event, const Object* source, float pan)
{
    ForEach(event, source, [=](Playing& playing) { playing.voice->pan = std::clamp(pan, -1.0F, 1.0F); });
}

bool Mixer::SetVolumeOfAll(std::string_view name, float volume)
{
    const std::lock_guard lock(m_mutex);
    for (Kind& kind : m_kinds)
        if (name == kind.name) {
            // Heard only after the next Tick has made a new target of it.
            kind.volume = volume;
            return true;
        }
    return false;
}

void Mixer::Tick()
{
    m_desk.Step(m_clock.GetRealDelta());
    // Called after the lock is released: a callback may well play the next sound, which would lock
    // the same mutex again and change the list being walked.
    std::vector<std::function<void()>> finished;
    {
        const std::lock_guard lock(m_mutex);
        for (std::size_t i = 0; Kind & kind : m_kinds) {
            // A player's volume of 0.5 and a desk value of 0.8 give 0.4.
            kind.target = kind.volume * m_desk.GetMixed(kind.name);
            // Where nothing plays there is nothing to fade: whoever has switched the music off must not hear how it begins.
            if (std::ranges::find(m_playing, i++, &Playing::kind) == m_playing.end())
                kind.current = kind.target;
        }
        std::erase_if(m_playing, [&](Playing& playing) {
            playing.voice->isStopping |= playing.owner.IsOver();
            if (playing.voice->HasEnded() && playing.onFinished)
                finished.push_back(std::move(playing.onFinished));
            return playing.voice->HasEnded();
        });
    }
    for (const std::function<void()>& call : finished)
        call();
}

void Mixer::Mix(float* stereo, int frames)
{
    std::fill(stereo, stereo + 2 * frames, 0.0F);
    const std::lock_guard lock(m_mutex);
    for (int done = 0; done < frames; done += Voice::BLOCK) {
        const int count = std::min(Voice::BLOCK, frames - done);
        // The most a kind may change in this block: from 0 to 1 takes the full 0.15 seconds, half
        // the way half of it.
        const float step = static_cast<float>(count) / (Voice::RATE * FADE_SECONDS);
        for (Kind& kind : m_kinds)
            kind.current += std::clamp(kind.target - kind.current, -step, step);
        for (Playing& playing : m_playing)
            if (!playing.voice->HasEnded())
                playing.voice->Mix(stereo + 2 * done, count, playing.gain * playing.crowd * m_kinds[playing.kind].current);
    }
    // On the sum, since voices that are quiet alone can be too loud together.
    std::transform(stereo, stereo + 2 * frames, stereo, Soften);
}

void Mixer::Skip(double seconds)
{
    const std::lock_guard lock(m_mutex);
    for (Playing& playing : m_playing)
        playing.voice->Skip(seconds);
}

}
