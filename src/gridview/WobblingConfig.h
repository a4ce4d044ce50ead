#pragma once
#include "engine/core/Easing.h"

namespace zarn {

// How one kind of blow is felt around it. Distances are in cells.
struct WobblingWaveConfig {
    float wobbleStrength = 0.1F;
    float wobbleDurationFactor = 2;
    // How much the tiles shrink while they swing.
    float wobbleScaleFactor = 2;
    // By how many seconds the farthest tiles begin later than the nearest.
    float delayFactor = 1;
    int cycles = 3;
    int maxDistance = 7;
    // What a strong character adds.
    float extraStrengthMax = 0;
    float extraDurationFactorMax = 0;
};
BOOST_DESCRIBE_STRUCT(WobblingWaveConfig, (),
    (wobbleStrength, wobbleDurationFactor, wobbleScaleFactor, delayFactor, cycles, maxDistance, extraStrengthMax, extraDurationFactorMax))

// How the grid trembles when something happens on it.
struct WobblingConfig {
    // From the nearest tiles, at 0, to the farthest, at 1.
    engine::Curve wobbleStrengthByDistance = {};
    engine::Curve wobbleDurationByDistance = {};
    WobblingWaveConfig regularShot = {};
    WobblingWaveConfig tirloBoosterShot = {};
    WobblingWaveConfig kaldoBoostedShot = {};
    WobblingWaveConfig hammer = {};
    WobblingWaveConfig explosive = {};
    WobblingWaveConfig matchedItem = {};
    WobblingWaveConfig replacement = {};
};
BOOST_DESCRIBE_STRUCT(WobblingConfig, (),
    (wobbleStrengthByDistance, wobbleDurationByDistance, regularShot, tirloBoosterShot, kaldoBoostedShot, hammer, explosive, matchedItem,
        replacement))

}
