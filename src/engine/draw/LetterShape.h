#pragma once
#include "engine/core/Geometry.h"
#include <cstdint>
#include <span>
#include <vector>

namespace engine {

// How much of each pixel a letter covers, row by row from the top, and where the letter's place lies in it.
struct LetterMask {
    // Of the letter, in pixels.
    float size = 0;
    int width = 0;
    int height = 0;
    // From the upper left corner to the left end of the letter's foot, in pixels.
    Vec2 foot{};
    std::vector<std::uint8_t> coverage{};
};

// Knows how far every point around a letter is from its outline, and makes the letter from that in any size and weight,
// and the soft edge that lies beneath it. All lengths are in shares of the letter's size.
class LetterShape {
public:
    // As far as an edge can reach.
    static constexpr float REACH = 0.16F;

    // Details finer than a pixel of the mask are lost, and curves lose their smoothness in letters much larger than it.
    explicit LetterShape(const LetterMask& mask);

    // The letter, grown on all sides, and so wide a soft fringe around it, in which it fades out.
    LetterMask Draw(float pixelSize, float grown, float fringe) const;

private:
    float GetDistance(Vec2 at) const;

    float m_size = 0;
    // Room around the letter for edges, in pixels.
    int m_rim = 0;
    int m_width = 0;
    int m_height = 0;
    Vec2 m_foot;
    std::vector<float> m_distances;
};

}
