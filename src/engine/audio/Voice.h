#pragma once
#include "engine/audio/SoundLibrary.h"
#include <optional>

namespace engine {

class SoundFile;

// One sound being played. It changes its loudness and ends without a click, and stands still at pitch 0.
class Voice {
public:
    // Frames in a second of what comes out.
    static constexpr int RATE = 44100;
    // Loudness changes over so many frames: too fast to hear, too slow to click.
    static constexpr int BLOCK = 256;

    // Begins at an offset in seconds; a negative one is a wait before the beginning.
    Voice(std::shared_ptr<const Sound> sound, bool loops, double offset);
    ~Voice();

    // Of these, the next block has what was set last.
    float volume = 1;
    float pitch = 1;
    // From -1, left, to 1, right.
    float pan = 0;
    bool isPaused = false;
    // Fades away, and then has ended.
    bool isStopping = false;

    // Gets its recording ready, so that the first block comes without a wait.
    void Open();
    // Adds at most one block to left and right in turn. The gain is that of everything above the voice.
    void Mix(float* stereo, int frames, float gain);
    // Time passes, and nobody hears it.
    void Skip(double seconds);
    // Fades away as isStopping does, when so much time has passed.
    void StopAfter(double seconds);

    // Until its beginning, in seconds.
    double GetWait() const { return static_cast<double>(m_wait) / RATE; }
    bool HasEnded() const { return m_hasEnded; }
    // How loud the last block was at its end, both sides together.
    float GetLevel() const { return m_level; }

private:
    struct Loudness {
        float left = 0;
        float right = 0;
    };

    Loudness GetWanted(float gain) const;
    bool IsFrozen() const { return isPaused || pitch <= 0; }
    // Brings the window to so many frames; after the end comes silence.
    void Fill(int frames);
    const std::int16_t* Read(int frames);
    void Move(double frames);
    void CountDown(int frames);
    // Of the last frames of the window before the end.
    float MeasureLevel(int end) const;

    std::shared_ptr<const Sound> m_sound;
    bool m_loops;
    // None for what is unpacked.
    std::unique_ptr<SoundFile> m_file;
    // Where it stands: a frame of the sound, with which the window begins, and a part of the way to the next one.
    std::int64_t m_frame = 0;
    double m_fraction = 0;
    // What was read and is not heard yet, left and right in turn.
    std::vector<float> m_window;
    std::vector<std::int16_t> m_read;
    // The frame that is read next. While nothing is heard nothing is read, and the voice moves away from it.
    std::int64_t m_next = 0;
    // Frames of the output until it begins.
    int m_wait = 0;
    // Until it stops by itself.
    std::optional<int> m_framesLeft;
    float m_lastPitch = 1;
    Loudness m_loudness;
    float m_level = 0;
    bool m_hasBegun = false;
    bool m_hasEnded = false;
};

}
