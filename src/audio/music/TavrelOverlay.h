#pragma once
#include "engine/core/Object.h"
#include <map>
#include <span>
#include <string>
#include <vector>

struct ImDrawList;

namespace zarn {

class Song;
class TavrelCore;
struct Activation;
struct VerticalLayer;

// Shows what the adaptive music plays, on a time axis with the present in its middle: a band for each song, a row for each layer, a bar for
// each recording. Beats are ticks, and loudness goes from red to yellow. It is one of the tools of a DebugGui:
//
//     gui.Open([&] { overlay.Describe(); });
class TavrelOverlay {
public:
    enum class VisualizationMode { Hidden, Full, SmallUp, SmallUpWithMargin, SmallDown, SmallDownWithMargin };

    explicit TavrelOverlay(const TavrelCore& music)
        : m_music(music)
    {
    }

    void Describe();
    void SetMode(VisualizationMode mode);
    // Shows how loud each recording really is at the moment, so many times enlarged. With 0 it shows the volume that it was given.
    void SetFactorForSamples(float factor) { m_factorForSamples = factor; }

    // Finds how much of each frequency is in the samples, or adds the frequencies to the samples. Each is the one before times the
    // factor of ascension; those above a quarter of the rate are left alone.
    static void GetTemporalTransformation(std::span<float> samples, std::span<float> frequencies, float sampleRate, float bottomFrequency,
        float ascensionFactor, bool transformToFrequency);

private:
    struct Layout {
        float songHeight;
        float layerHeight;
        float separator;
        float songFont;
        float layerFont;
    };
    // How loud an item was, ten times a second from the beginning of its head.
    struct History {
        engine::Ref<const Activation> activation;
        std::vector<float> volumes;
    };

    void DescribeButtons(float width);
    Layout GetLayout() const;
    float GetTop(float screenHeight) const;
    void PaintSong(ImDrawList& list, const Song& song, float& y);
    void PaintBand(ImDrawList& list, float y, float height, float font, unsigned color, const std::string& label) const;
    void PaintActivation(ImDrawList& list, const Song& song, const Activation& activation, float y);
    void PaintBeats(ImDrawList& list, const Song& song, const Activation& activation, float bodyStart, float y) const;
    void Remember(const Activation& activation);
    float GetPresentVolume(const Activation& activation) const;
    // Heard, or to be expected, at a moment on the activation's clock.
    float GetVolume(const Activation& activation, double time) const;

    const TavrelCore& m_music;
    VisualizationMode m_mode = VisualizationMode::Full;
    VisualizationMode m_lastShown = VisualizationMode::Full;
    float m_factorForSamples = 0;
    float m_width = 0;
    float m_drawnHeight = 200;
    std::map<const Activation*, History> m_histories;
};

}
