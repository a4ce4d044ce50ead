/*
 * A mixer that needs no device: Record mixes a piece on demand and appends it to heard, whose
 * length also serves as the clock. The measuring methods read the left channel back out of heard,
 * so tests can fill it from elsewhere and measure that too.
 */
#pragma once
#include "engine/audio/Mixer.h"
#include "engine/audio/Voice.h"
#include "tests/Folders.h"
#include <cmath>

namespace engine {

// Keeps what a loudspeaker would play.
class Recorder : public Mixer {
public:
    explicit Recorder(Runtime& runtime)
        : Mixer(runtime, CONTENT_FOLDER + "/sound")
    {
    }

    // Two values make one frame, and time stands still between recordings.
    double GetTime() const override { return static_cast<double>(heard.size()) / 2 / Voice::RATE; }

    void Record(double seconds)
    {
        // Rounds, because cutting off could lose a frame to floating-point error.
        const int frames = static_cast<int>(std::lround(seconds * Voice::RATE));
        std::vector<float> piece(static_cast<std::size_t>(frames) * 2);
        Mix(piece.data(), frames);
        heard.insert(heard.end(), piece.begin(), piece.end());
    }

    // The left samples from one moment to another.
    std::vector<float> Get(double from, double to) const
    {
        std::vector<float> samples;
        // Includes from but not to, so adjoining ranges share no sample. Both must lie within what
        // has been recorded.
        for (auto i = std::lround(from * Voice::RATE); i < std::lround(to * Voice::RATE); i++)
            samples.push_back(heard[static_cast<std::size_t>(i) * 2]);
        return samples;
    }
    float GetLoudest(double from, double to) const
    {
        float loudest = 0;
        for (const float sample : Get(from, to))
            loudest = std::max(loudest, std::abs(sample));
        return loudest;
    }
    // The highest jump between neighbors: a click is one that the recording itself does not have.
    float GetSteepest(double from, double to) const
    {
        const std::vector<float> samples = Get(from, to);
        float steepest = 0;
        // Fewer than two samples give 0.
        for (std::size_t i = 1; i < samples.size(); i++)
            steepest = std::max(steepest, std::abs(samples[i] - samples[i - 1]));
        return steepest;
    }

    std::vector<float> heard;

private:
    // Opens the voice on the spot, so the next Record can already use it.
    void OnPlay(std::string_view, Voice& voice) override { voice.Open(); }
};

}
