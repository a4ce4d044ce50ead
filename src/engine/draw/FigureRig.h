#pragma once
#include "engine/core/Describe.h"
#include "engine/core/Geometry.h"
#include "engine/core/Name.h"
#include <boost/json/fwd.hpp>
#include <string>
#include <unordered_map>
#include <vector>

namespace engine {

class JsonPlace;

// The data of cut-out characters, as the files below content/art/figures hold it: a rig says how the parts hang
// together and how clips move them, a skin says which pictures a character wears. All is in figure units: x right,
// y up, the feet at (0, 0), looking to the right.

// How a value goes from its key to the next one; Step jumps there at the end.
enum class FigureEasing { InOut, Linear, Out, Back, Step };

// A turn in degrees counter-clockwise (x alone), a movement or a scale at a moment of a clip.
struct FigureKey {
    float time = 0;
    Vec2 value;
    FigureEasing easing = FigureEasing::InOut;
};
void FromJson(const boost::json::value& from, FigureKey& to, const JsonPlace& place);
boost::json::value ToJson(const FigureKey& key);

// Something named that happens in a clip: a part shows another image, or the game hears of an event.
struct FigureMoment {
    float time = 0;
    Name name;
};
void FromJson(const boost::json::value& from, FigureMoment& to, const JsonPlace& place);
boost::json::value ToJson(const FigureMoment& moment);

struct FigureTracks {
    std::vector<FigureKey> rotate;
    std::vector<FigureKey> move;
    std::vector<FigureKey> scale;
    std::vector<FigureMoment> image;
};
BOOST_DESCRIBE_STRUCT(FigureTracks, (), (rotate, move, scale, image))

struct FigureClip {
    float length = 0;
    // The last key of each track leads on to the first one.
    bool loop = false;
    std::vector<FigureMoment> events;
    // Parts that are missing here rest.
    std::unordered_map<Name, FigureTracks> parts;
};
BOOST_DESCRIBE_STRUCT(FigureClip, (), (length, loop, events, parts))

struct FigurePart {
    Name name;
    Name parent;
    // What the part shows, unless the clip says otherwise.
    Name image;
    // The joint that it turns about.
    Vec2 pivot;
};
BOOST_DESCRIBE_STRUCT(FigurePart, (), (name, parent, image, pivot))

struct FigureRig {
    // From back to front; a parent may come after its children.
    std::vector<FigurePart> parts;
    std::unordered_map<ClipName, FigureClip> clips;

    // Throws, naming the file, when it contradicts itself.
    static FigureRig ReadFile(const std::string& file);
};
BOOST_DESCRIBE_STRUCT(FigureRig, (), (parts, clips))

// Written with the picture's file below content/art/figures: {"file": "kavu/head.svg", "at": [0, 176]}.
struct FigureImage {
    ImageName picture;
    // Where the picture's middle lies on the resting figure.
    Vec2 at;
};
BOOST_DESCRIBE_STRUCT(FigureImage, (), (picture, at))
void FromJson(const boost::json::value& from, FigureImage& to, const JsonPlace& place);
boost::json::value ToJson(const FigureImage& image);

struct FigureSkin {
    std::string rig;
    // A part whose image is missing here is not drawn.
    std::unordered_map<Name, FigureImage> images;
};
BOOST_DESCRIBE_STRUCT(FigureSkin, (), (rig, images))

}
