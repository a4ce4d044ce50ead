#pragma once
#include "engine/core/Geometry.h"
#include <cstdint>
#include <span>
#include <vector>

namespace engine {

// How much of each pixel a letter covers, row by row from the top, and where the letter's place lies in it.
struct LetterMask {
    int width = 0;
    int height = 0;
    // From the upper left corner to the left end of the letter's foot, in pixels.
    Vec2 foot;
    std::vector<std::uint8_t> coverage;
};

// Knows how far every point around a letter is from its outline, and makes the letter from that in any size and weight,
// and the soft edge that lies beneath it. All lengths are in shares of the letter's size.
class LetterShape {
public:
    // The mask must show the letter this many pixels large. Details finer than one of them are lost.
    static constexpr int MASK_SIZE = 80;
    // As far as an edge can reach.
    static constexpr float REACH = .16f;

    explicit LetterShape(const LetterMask& mask);

    // The letter, grown on all sides, and so wide a soft fringe around it, in which it fades out.
    LetterMask Draw(float pixelSize, float grown, float fringe) const;

private:
    float GetDistance(Vec2 at) const;

    int m_width = 0;
    int m_height = 0;
    Vec2 m_foot;
    std::vector<float> m_distances;
};

}
