#pragma once
#include "engine/core/Describe.h"

namespace zarn {

// How rare a character or a piece of loot is.
enum class GachaTier {
    Common = 0,
    Uncommon = 1,
    Rare = 2,
    Magical = 3,
    Epic = 4,
    Legendary = 5,
};
BOOST_DESCRIBE_ENUM(GachaTier, Common, Uncommon, Rare, Magical, Epic, Legendary)

}
