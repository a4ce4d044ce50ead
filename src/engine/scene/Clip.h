#pragma once
#include "engine/core/Easing.h"
#include "engine/core/Geometry.h"
#include "engine/scene/NamedCall.h"
#include <map>
#include <string>
#include <vector>

namespace engine {

// Written as [time, value, easing]. The easing leads from this key to the next one; without one the way begins and ends gently.
template <class Value> struct ClipKey {
    float time = 0;
    Value value{};
    Easing easing = Easing::InOutQuad;
};
template <class Value> void FromJson(const json::value& from, ClipKey<Value>& to, const JsonPlace& place);

// What a clip changes of one object. Before its first key and after its last one, a track holds still.
struct ClipTracks {
    // Away from where the object stands, so that one clip serves in many places.
    std::vector<ClipKey<Vec2>> move;
    // Degrees, counter-clockwise.
    std::vector<ClipKey<float>> rotate;
    std::vector<ClipKey<Vec2>> scale;
    // Of the object's ITinted component.
    std::vector<ClipKey<float>> alpha;
    std::vector<ClipKey<Color>> color;
    std::vector<ClipKey<bool>> active;
};
BOOST_DESCRIBE_STRUCT(ClipTracks, (), (move, rotate, scale, alpha, color, active))

// Written as [time, call], where the call has the form of a NamedCall.
struct ClipCall {
    float time = 0;
    CallText call;
};
void FromJson(const json::value& from, ClipCall& to, const JsonPlace& place);

// A short piece of animation for objects of the scene, from a file in content/clips:
//
//     {
//         "length": 0.4,
//         "objects": {
//             "": {"scale": [[0, [0, 0], "OutBack"], [0.3, [1, 1]]]},
//             "Frame/Title": {"move": [[0, [0, 80]], [0.4, [0, 0]]], "alpha": [[0, 0], [0.2, 1]]}
//         },
//         "calls": [[0.3, "Frame/Glow:Play(\"PULSE\")"]]
//     }
//
// Paths start at the object of the ClipPlayer.
struct Clip {
    float length = 0;
    // Begins anew at its end; the last key of each track leads on to the first one.
    bool loop = false;
    std::map<std::string, ClipTracks> objects;
    std::vector<ClipCall> calls;
};
BOOST_DESCRIBE_STRUCT(Clip, (), (length, loop, objects, calls))

}
