#pragma once
#include "engine/core/Describe.h"
#include "engine/core/Name.h"

namespace zarn {

// The templates of the small effects that a turn needs in great number.
struct GameFxConfig {
    // Marks a cell that would be hit.
    engine::TemplateName matchHighlightObject = {};
    // Fly to the counters: for the shooter's charge, the opponent's, and all else.
    engine::TemplateName chargeCollectEffect = {};
    engine::TemplateName chargeCollectEffectGreen = {};
    engine::TemplateName chargeCollectEffectWhite = {};
    // Points rising from the grid.
    engine::TemplateName inLevelScoreSprite = {};
};
BOOST_DESCRIBE_STRUCT(
    GameFxConfig, (), (matchHighlightObject, chargeCollectEffect, chargeCollectEffectGreen, chargeCollectEffectWhite, inLevelScoreSprite))

}
