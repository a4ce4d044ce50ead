#pragma once
#include "engine/core/Geometry.h"
#include "engine/core/Name.h"
#include "puzzle/tiles/TileObjectType.h"
#include <array>
#include <map>

namespace zarn {

// How one kind of tile is shown: many kinds share a template and differ in their picture.
struct TileViewTemplate {
    engine::TemplateName view = {};
    // Empty for the template's own.
    engine::ImageName picture = {};
};
BOOST_DESCRIBE_STRUCT(TileViewTemplate, (), (view, picture))

// What the grid is shown with.
struct TileViewConfig {
    std::map<TileObjectType, TileViewTemplate> tiles = {};
    // Goals look different where others are to be rescued, or locks to be opened.
    TileViewTemplate rescueGoalTirlo = {};
    TileViewTemplate keyBubble = {};
    // For what should never be seen.
    TileViewTemplate dummy = {};
    engine::TemplateName levelTopBorder = {};
    // What flies off when something colored bursts.
    std::array<engine::Color, 6> colors = {};

    const TileViewTemplate& GetTemplateForTileObjectType(TileObjectType type) const;
};
BOOST_DESCRIBE_STRUCT(TileViewConfig, (), (tiles, rescueGoalTirlo, keyBubble, dummy, levelTopBorder, colors))

}
