#pragma once
#include "engine/core/Geometry.h"
#include "engine/core/Name.h"
#include "puzzle/config/EngineConfig.h"
#include "puzzle/config/ZarnScoringConfig.h"
#include <array>
#include <map>
#include <string>

namespace zarn {

// How high above the bottom a marked cell must lie to hold a goal rather than a collectible, from the lowest goal on.
struct BonusSpawnConfig {
    std::vector<int> GoalSpawnHeights;
};
BOOST_DESCRIBE_STRUCT(BonusSpawnConfig, (), (GoalSpawnHeights))

// How one kind of tile is shown: many kinds share a template and differ in their picture.
struct TileViewTemplate {
    engine::TemplateName view = {};
    // Empty for the template's own.
    engine::ImageName picture = {};
};
BOOST_DESCRIBE_STRUCT(TileViewTemplate, (), (view, picture))

struct TileViewConfig {
    std::map<TileObjectType, TileViewTemplate> tiles = {};
    // Goals look different where others are to be rescued, or locks to be opened.
    TileViewTemplate rescueGoalTirlo = {};
    TileViewTemplate keyBubble = {};
    // For what should never be seen.
    TileViewTemplate dummy = {};
    engine::TemplateName levelTopBorder = {};
    // Marks a cell that would be hit.
    engine::TemplateName matchHighlightObject = {};
    // Fly to the counters: for the shooter's charge, the opponent's, and all else.
    engine::TemplateName chargeCollectEffect = {};
    engine::TemplateName chargeCollectEffectGreen = {};
    engine::TemplateName chargeCollectEffectWhite = {};
    // Points rising from the grid.
    engine::TemplateName inLevelScoreSprite = {};
    // What flies off when something coloured bursts.
    std::array<engine::Colour, 6> colours = {};
};
BOOST_DESCRIBE_STRUCT(TileViewConfig, (),
    (tiles, rescueGoalTirlo, keyBubble, dummy, levelTopBorder, matchHighlightObject, chargeCollectEffect, chargeCollectEffectGreen,
        chargeCollectEffectWhite, inLevelScoreSprite, colours))

// The design data that every level is played with.
struct GameData {
    EngineConfig engineConfig = {};
    ZarnScoringConfig scoringConfig = {};
    BonusSpawnConfig bonusConfig = {};
    TileViewConfig tileViews = {};

    const TileViewTemplate& GetTemplateForTileObjectType(TileObjectType type) const;

    // From the files named after the configurations. Throws a JsonError that names what is wrong.
    static GameData Load(const std::string& folder);
};

}
