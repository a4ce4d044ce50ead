/*
 * Names the explosion shapes and wraps one of them in a described struct, so that code can go
 * between a shape and its name.
 */
#pragma once
#include "engine/core/Describe.h"

namespace zarn {

// Which cells around its center an explosion reaches. The names stand in the design data.
enum class ExplosionStyle {
    radius_1_0 = 5,
    radius_1_5 = 10,
    radius_2_0 = 15,
    radius_2_5 = 20,
    radius_3_0 = 25,
    radius_3_5 = 30,
    vertical_1 = 40,
    // In the horizontal group the number is 100 plus the figure in the name, as in horizontal_7 =
    // 107.
    horizontal_3 = 103,
    horizontal_5 = 105,
    horizontal_7 = 107,
    horizontal_9 = 109,
    horizontal_11 = 111,
    horizontal_13 = 113,
    horizontal_15 = 115,
    horizontal_17 = 117,
    horizontal_19 = 119,
    horizontal_21 = 121,
    oneTile = 999,
    // Not 0, so a zeroed ExplosionStyle is neither this nor any other shape listed here.
    none = 1000,
};
// A shape left out here still compiles but has no described name.
BOOST_DESCRIBE_ENUM(ExplosionStyle, radius_1_0, radius_1_5, radius_2_0, radius_2_5, radius_3_0, radius_3_5, vertical_1, horizontal_3, horizontal_5,
    horizontal_7, horizontal_9, horizontal_11, horizontal_13, horizontal_15, horizontal_17, horizontal_19, horizontal_21, oneTile, none)

struct ExplosionPatternConfig {
    using ExplosionStyle = zarn::ExplosionStyle;

    ExplosionStyle explosionStyle = ExplosionStyle::radius_1_0;
};
BOOST_DESCRIBE_STRUCT(ExplosionPatternConfig, (), (explosionStyle))

}
