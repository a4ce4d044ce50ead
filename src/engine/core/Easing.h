#pragma once
#include "engine/core/Describe.h"
#include <vector>

namespace engine {

// How a value goes from its start (0) to its end (1). Data names an easing or gives its number.
enum class Easing {
    None = 0,
    Linear = 1,
    OutQuad,
    InQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InSine,
    OutSine,
    InOutSine,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InBounce,
    OutBounce,
    InOutBounce,
    InBack,
    OutBack,
    InOutBack,
    InElastic,
    OutElastic,
    InOutElastic,
    // Swings past the end and settles there.
    Spring,
    // Both end where they began: an even tremble that dies away, and a quick blow that swings to the end, back past the start, and to rest.
    Shake,
    Punch,
    Once,
    Clamp,
    // To the end and back.
    PingPong,
    // Follows the curve that stands beside it.
    Curve,
};
BOOST_DESCRIBE_ENUM(Easing, None, Linear, OutQuad, InQuad, InOutQuad, InCubic, OutCubic, InOutCubic, InQuart, OutQuart, InOutQuart, InQuint, OutQuint,
    InOutQuint, InSine, OutSine, InOutSine, InExpo, OutExpo, InOutExpo, InCirc, OutCirc, InOutCirc, InBounce, OutBounce, InOutBounce, InBack, OutBack,
    InOutBack, InElastic, OutElastic, InOutElastic, Spring, Shake, Punch, Once, Clamp, PingPong, Curve)

// The way at a time from 0 to 1; both ends are exact.
float Ease(Easing easing, float time);
bool ReturnsToStart(Easing easing);

// A line drawn through keys, each with the steepness with which the line comes in and goes out.
struct CurveKey {
    float time = 0;
    float value = 0;
    float in = 0;
    float out = 0;
};
BOOST_DESCRIBE_STRUCT(CurveKey, (), (time, value, in, out))

struct Curve {
    // In order of time. Before the first and after the last key the line is flat; without keys it is 0.
    std::vector<CurveKey> keys;

    float At(float time) const;
};
BOOST_DESCRIBE_STRUCT(Curve, (), (keys))

}
