/*
 * Turns a velocity inwards, each axis by itself, when the place lies beyond a window edge; the
 * place itself stays.
 */
#include "ui/effects/WindowEdges.h"
#include "engine/draw/View.h"
#include <algorithm>
#include <cmath>

using namespace engine;

namespace zarn {

void BounceOffWindowEdges(const View& view, Vec2 place, Vec2 target, Vec2& velocity)
{
    // Half the size of a coin.
    constexpr float MARGIN = 0.25F;
    const Vec2 min = view.ScreenToWorld({0, 0});
    const Vec2 max = view.ScreenToWorld(view.GetPixelSize());
    // Sets the sign instead of flipping it, so something still outside in the next frame is not
    // sent out again.
    const auto bounce = [](float at, float least, float most, float& speed) {
        if (at < least)
            speed = std::abs(speed);
        else if (at > most)
            speed = -std::abs(speed);
    };
    // With the left edge at -5 the bound is -4.75, but a target at -6 moves it to -6.
    bounce(place.x, std::min(min.x + MARGIN, target.x), std::max(max.x - MARGIN, target.x), velocity.x);
    bounce(place.y, std::min(min.y + MARGIN, target.y), std::max(max.y - MARGIN, target.y), velocity.y);
}

}
