/*
 * Turns a time from 0 to 1 into a way from start to end, by formula or along a curve of keys. Ease
 * settles both ends itself and leaves what is between to Inside, which picks a basic shape and one
 * of the three mirrors In, Out and InOut. Curve::At stands apart and works on times of any range.
 */
#include "engine/core/Easing.h"
#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {

namespace {

constexpr float PI = std::numbers::pi_v<float>;

// Each of these is the way in; the ways out and in-and-out are its mirror images.
float Quad(float t) { return t * t; }
float Cubic(float t) { return t * t * t; }
float Quart(float t) { return t * t * t * t; }
float Quint(float t) { return t * t * t * t * t; }
float Sine(float t) { return 1 - std::cos(t * PI / 2); }
// The power alone would begin at about 0.001, so the start is set to 0.
float Expo(float t) { return t <= 0 ? 0 : std::exp2(10 * (t - 1)); }
// Rounding must not lead to the root of a negative number.
float Circ(float t) { return 1 - std::sqrt(std::max(0.0F, 1 - t * t)); }
// Draws back by a tenth of the way first.
float Back(float t) { return t * t * (2.70158F * t - 1.70158F); }
// The swings grow towards the end, one in each 0.3 of the time. The shift of 1.075 puts the sine
// at -1 when t is 1, so the way ends at 1.
float Elastic(float t) { return t <= 0 ? 0 : -std::exp2(10 * (t - 1)) * std::sin((t - 1.075F) * 2 * PI / 0.3F); }

// Four throws, each a parabola; the last and highest reaches the end.
float Bounce(float t)
{
    // The throws are reckoned backwards from the end. At t = 0.5, left is 0.5 and lies in the
    // second range: 7.5625 * 0.0455 * 0.0455 + 0.75 is about 0.766, and the result about 0.234.
    const float left = 1 - t;
    const float unit = 1 / 2.75F;
    float middle = 0;
    float floor = 0;
    // The ranges are tested from the far one down; what passes none of them is the highest throw,
    // with middle and floor at 0.
    if (left >= 2.5F * unit) {
        middle = 2.625F * unit;
        floor = 0.984375F;
    } else if (left >= 2 * unit) {
        middle = 2.25F * unit;
        floor = 0.9375F;
    } else if (left >= unit) {
        middle = 1.5F * unit;
        floor = 0.75F;
    }
    return 1 - (7.5625F * (left - middle) * (left - middle) + floor);
}

using Way = float (*)(float);

float In(Way way, float t) { return way(t); }
// Turned round in both time and value: Quad at 0.25 gives 1 - 0.75 * 0.75 = 0.4375.
float Out(Way way, float t) { return 1 - way(1 - t); }
// Each half is the shape at half size, and they meet at 0.5. Quad gives 0.125 at 0.25 and 0.875 at
// 0.75.
float InOut(Way way, float t) { return t < 0.5F ? way(2 * t) / 2 : 1 - way(2 - 2 * t) / 2; }

float Inside(Easing easing, float t)
{
    switch (easing) {
    case Easing::InQuad:
        return In(Quad, t);
    case Easing::OutQuad:
        return Out(Quad, t);
    case Easing::InOutQuad:
        return InOut(Quad, t);
    case Easing::InCubic:
        return In(Cubic, t);
    case Easing::OutCubic:
        return Out(Cubic, t);
    case Easing::InOutCubic:
        return InOut(Cubic, t);
    case Easing::InQuart:
        return In(Quart, t);
    case Easing::OutQuart:
        return Out(Quart, t);
    case Easing::InOutQuart:
        return InOut(Quart, t);
    case Easing::InQuint:
        return In(Quint, t);
    case Easing::OutQuint:
        return Out(Quint, t);
    case Easing::InOutQuint:
        return InOut(Quint, t);
    case Easing::InSine:
        return In(Sine, t);
    case Easing::OutSine:
        return Out(Sine, t);
    case Easing::InOutSine:
        return InOut(Sine, t);
    case Easing::InExpo:
        return In(Expo, t);
    case Easing::OutExpo:
        return Out(Expo, t);
    case Easing::InOutExpo:
        return InOut(Expo, t);
    case Easing::InCirc:
        return In(Circ, t);
    case Easing::OutCirc:
        return Out(Circ, t);
    case Easing::InOutCirc:
        return InOut(Circ, t);
    case Easing::InBounce:
        return In(Bounce, t);
    case Easing::OutBounce:
        return Out(Bounce, t);
    case Easing::InOutBounce:
        return InOut(Bounce, t);
    case Easing::InBack:
        return In(Back, t);
    case Easing::OutBack:
        return Out(Back, t);
    case Easing::InOutBack:
        return InOut(Back, t);
    case Easing::InElastic:
        return In(Elastic, t);
    case Easing::OutElastic:
        return Out(Elastic, t);
    case Easing::InOutElastic:
        return InOut(Elastic, t);
    case Easing::Spring:
        // The cosine first crosses zero at t = 1/9, where the value passes 1; the cube then
        // shrinks the swings around it.
        return 1 - Cubic(1 - t) * std::cos(4.5F * PI * t);
    case Easing::Shake:
        // Five full swings, whose width falls evenly to nothing.
        return (1 - t) * std::sin(10 * PI * t);
    // The factor lifts the first swing to 1. The one back is so small that what grows never seems to shrink.
    case Easing::Punch:
        return 1.81F * Quart(Quad(1 - t)) * std::sin(6 * PI * t);
    case Easing::PingPong:
        return 1 - std::abs(2 * t - 1);
    // These have no formula here and go straight. For Curve the keys are not looked at; that takes
    // Curve::At.
    case Easing::None:
    case Easing::Linear:
    case Easing::Once:
    case Easing::Clamp:
    case Easing::Curve:
        return t;
    }
    // A number from data that matches no easing ends up here, and goes straight too.
    return t;
}

}

bool ReturnsToStart(Easing easing) { return easing == Easing::Shake || easing == Easing::Punch || easing == Easing::PingPong; }

float Ease(Easing easing, float time)
{
    // The formulas can miss 0 and 1 by a rounding error, so the ends never reach them.
    if (time <= 0)
        return 0;
    if (time >= 1)
        return ReturnsToStart(easing) ? 0.0F : 1.0F;
    return Inside(easing, time);
}

float Curve::At(float time) const
{
    if (keys.empty())
        return 0;
    // This finds the first key later than the time. Of two keys at the same time the second one
    // counts, which makes a jump, and the length below cannot be 0.
    const auto next = std::ranges::upper_bound(keys, time, {}, &CurveKey::time);
    if (next == keys.begin())
        return keys.front().value;
    if (next == keys.end())
        return keys.back().value;
    const CurveKey& a = *std::prev(next);
    const CurveKey& b = *next;
    const float length = b.time - a.time;
    const float t = (time - a.time) / length;
    const float t2 = t * t;
    const float t3 = t2 * t;
    // The steepness is per unit of time while t runs from 0 to 1, hence the factor length. Between
    // values 0 and 10 at times 0 and 2, both flat, time 1 gives 5; with a.out = 4 it gives 6.
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * length * a.out + (3 * t2 - 2 * t3) * b.value + (t3 - t2) * length * b.in;
}

}
