#pragma once
#include "engine/core/Describe.h"
#include <string>
#include <vector>

namespace engine {

// Which take of an event is heard. Rising goes one take further for each hit of a quick row.
enum class TakeChoice { Only, Random, Rising };
BOOST_DESCRIBE_ENUM(TakeChoice, Only, Random, Rising)

// How a sound is played that the game asks for by name.
struct SoundEvent {
    // The takes, as paths in the sound folder.
    std::vector<std::string> files;
    TakeChoice pick = TakeChoice::Only;
    // Decibels.
    float gain = 0;
    // Each playing is up to so many semitones higher or lower.
    float pitch = 0;
    // A further one takes the place of the oldest.
    int voices = 1;
    bool loop = false;
};
BOOST_DESCRIBE_STRUCT(SoundEvent, (), (files, pick, gain, pitch, voices, loop))

}
