#pragma once
#include "engine/core/Geometry.h"
#include <SDL_pixels.h>
#include <array>
#include <span>

namespace engine {

// A corner of something painted: on the screen, on the picture, and its tint.
struct Corner {
    Vec2 position;
    Vec2 texture;
    SDL_Color color;
};

// The least rectangle around both, and what they have in common.
Rect Span(const Rect& a, const Rect& b);
Rect Overlap(const Rect& a, const Rect& b);

// A convex shape that can be cut to a rectangle of the screen.
class Polygon {
public:
    explicit Polygon(std::span<const Corner> corners);

    void Cut(const Rect& to);
    std::span<const Corner> GetCorners() const { return {m_corners.data(), m_count}; }

private:
    // Each of four cuts adds at most one corner.
    static constexpr std::size_t MOST = 8;

    std::array<Corner, MOST> m_corners;
    std::size_t m_count = 0;
};

}
