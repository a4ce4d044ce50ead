/*
 * Plays one recording into a stereo mix, block by block, at its own pitch, side and loudness. Mix
 * counts down to a stop, has Fill bring enough frames into a window, blends neighbouring frames at
 * a fractional place, and has Move drop what was heard. Skip lets the same time pass without
 * sound. m_frame says where the window begins and m_next where reading goes on; once the window is
 * empty they may differ, and the next Fill brings them together.
 */
#include "engine/audio/Voice.h"
#include "engine/audio/SoundFile.h"
#include <algorithm>
#include <cmath>
#include <utility>

namespace engine {

Voice::Voice(std::shared_ptr<const Sound> sound, bool loops, double offset)
    : m_sound(std::move(sound))
    , m_loops(loops)
{
    // The wait is counted in frames of the output, so -0.5 gives 22050; a place in the sound is
    // counted in frames of its own rate.
    if (offset < 0)
        m_wait = static_cast<int>(std::lround(-offset * RATE));
    else
        Move(offset * m_sound->rate);
}

Voice::~Voice() = default;

void Voice::Open()
{
    if (m_sound->samples.empty())
        m_file = std::make_unique<SoundFile>(m_sound->path);
    Fill(BLOCK);
}

Voice::Loudness Voice::GetWanted(float gain) const
{
    if (IsFrozen() || isStopping)
        return {};
    // What moves to one side leaves the other, and stays as loud on its own.
    return {.left = gain * volume * std::min(1.0F, 1 - pan), .right = gain * volume * std::min(1.0F, 1 + pan)};
}

void Voice::StopAfter(double seconds)
{
    const int frames = static_cast<int>(std::lround(seconds * RATE));
    // The earlier of two stops wins, so a later call cannot put one off.
    m_framesLeft = std::min(m_framesLeft.value_or(frames), frames);
}

void Voice::CountDown(int frames)
{
    if (!m_framesLeft)
        return;
    *m_framesLeft -= frames;
    // Zero left is not yet a stop: with 512 left and blocks of 256, two blocks are heard in full
    // and the third fades.
    isStopping |= *m_framesLeft < 0;
}

void Voice::Mix(float* stereo, int frames, float gain)
{
    CountDown(frames);
    if (m_wait >= frames) {
        m_wait -= frames;
        m_hasEnded = isStopping;
        return;
    }
    // With 100 frames to wait in a block of 256, the first 200 floats stay untouched and 156
    // frames are mixed.
    stereo += 2 * m_wait;
    frames -= std::exchange(m_wait, 0);
    const Loudness wanted = GetWanted(gain);
    // The first stroke of a sound is heard in full; only what begins in its middle has to fade in.
    if (!std::exchange(m_hasBegun, true) && m_frame == 0)
        m_loudness = wanted;
    const bool isHeard = m_loudness.left + m_loudness.right + wanted.left + wanted.right > 0;
    // A voice set to pitch 0 still needs a step for the block in which it fades, so the last real
    // pitch is kept.
    if (pitch > 0)
        m_lastPitch = pitch;
    const double step = static_cast<double>(m_lastPitch) * m_sound->rate / RATE;
    if (isHeard) {
        // The blend reads the frame after the last place too. From 0.5 at step 1.5, 256 frames ask
        // for 386; the last place is 383, which reads 383 and 384.
        Fill(static_cast<int>(m_fraction + step * frames) + 2);
        const float leftStep = (wanted.left - m_loudness.left) / static_cast<float>(frames);
        const float rightStep = (wanted.right - m_loudness.right) / static_cast<float>(frames);
        const bool isPlain = step == 1 && m_fraction == 0;
        for (int i = 0; i < frames; i++) {
            const double place = m_fraction + i * step;
            const int frame = isPlain ? i : static_cast<int>(place);
            const float part = isPlain ? 0 : static_cast<float>(place - frame);
            const float* from = &m_window[static_cast<std::size_t>(frame) * 2];
            // Counting from 1 makes the last frame reach the wanted loudness exactly, where the
            // next block takes over.
            const auto at = static_cast<float>(i + 1);
            stereo[2 * i] += (from[0] + (from[2] - from[0]) * part) * (m_loudness.left + leftStep * at);
            stereo[2 * i + 1] += (from[1] + (from[3] - from[1]) * part) * (m_loudness.right + rightStep * at);
        }
        m_loudness = wanted;
    }
    // This must come before Move, which takes the measured frames out of the window.
    m_level = isHeard ? MeasureLevel(static_cast<int>(m_fraction + step * frames)) : 0;
    // A frozen voice moves on only during its fade; one that is merely silent keeps its pace.
    if (isHeard || !IsFrozen())
        Move(step * frames);
    m_hasEnded |= isStopping;
}

float Voice::MeasureLevel(int end) const
{
    constexpr int SAMPLES = 16;
    float left = 0;
    float right = 0;
    for (int frame = std::max(0, end - SAMPLES); frame < end; frame++) {
        left += std::abs(m_window[static_cast<std::size_t>(frame) * 2]);
        right += std::abs(m_window[static_cast<std::size_t>(frame) * 2 + 1]);
    }
    return (left * m_loudness.left + right * m_loudness.right) / SAMPLES;
}

void Voice::Skip(double seconds)
{
    CountDown(static_cast<int>(std::lround(seconds * RATE)));
    const double waited = std::min(seconds, static_cast<double>(m_wait) / RATE);
    // Only what is left after the wait moves the sound: of 0.5 seconds with a wait of 0.2, it gets
    // 0.3.
    m_wait -= static_cast<int>(std::lround(waited * RATE));
    if (!IsFrozen())
        Move((seconds - waited) * pitch * m_sound->rate);
    m_hasEnded |= isStopping;
}

void Voice::Move(double frames)
{
    const double place = m_fraction + frames;
    const auto whole = static_cast<std::int64_t>(place);
    // The part of a frame is carried over, so that blocks join without a jump.
    m_fraction = place - static_cast<double>(whole);
    m_frame += whole;
    // After silence the window may hold less than the way moved, and then it is just emptied.
    m_window.erase(m_window.begin(), m_window.begin() + std::min(2 * whole, static_cast<std::int64_t>(m_window.size())));
    if (m_loops)
        m_frame %= m_sound->length;
    else
        m_hasEnded |= m_frame >= m_sound->length;
}

void Voice::Fill(int frames)
{
    int filled = static_cast<int>(m_window.size() / 2);
    if (filled >= frames)
        return;
    // Frames left in the window lead straight up to m_next, so only an empty one can need a jump.
    if (filled == 0 && m_next != m_frame) {
        m_next = m_frame;
        if (m_file)
            m_file->Seek(m_next);
    }
    // The new floats are zero, which is the silence after the end.
    m_window.resize(static_cast<std::size_t>(frames) * 2);
    while (filled < frames && m_next < m_sound->length) {
        // A short loop goes round as often as needed: at a length of 100, 258 frames come as 100,
        // 100 and 58.
        const int count = static_cast<int>(std::min<std::int64_t>(frames - filled, m_sound->length - m_next));
        const std::int16_t* samples = Read(count);
        // With one channel this is 0, and both sides get the same sample.
        const int right = m_sound->channels - 1;
        float* to = &m_window[static_cast<std::size_t>(filled) * 2];
        for (int i = 0; i < count; ++i, samples += m_sound->channels) {
            to[2 * i] = static_cast<float>(samples[0]) / 32768;
            to[2 * i + 1] = static_cast<float>(samples[right]) / 32768;
        }
        filled += count;
        m_next += count;
        if (m_loops && m_next == m_sound->length) {
            m_next = 0;
            if (m_file)
                m_file->Seek(0);
        }
    }
}

const std::int16_t* Voice::Read(int frames)
{
    if (!m_file)
        return &m_sound->samples[static_cast<std::size_t>(m_next * m_sound->channels)];
    m_read.resize(static_cast<std::size_t>(frames * m_sound->channels));
    const int read = m_file->Read(m_read.data(), frames);
    // The buffer keeps old samples between calls, so what a short read leaves over is silenced.
    std::fill(m_read.begin() + read * m_sound->channels, m_read.end(), std::int16_t(0));
    return m_read.data();
}

}
