#pragma once
#include "engine/core/Describe.h"

namespace zarn {

// Whether the characters enter a level with their boosters filled.
enum class StartCondition {
    Default = 0,
    SuperCharge = 1,
};
BOOST_DESCRIBE_ENUM(StartCondition, Default, SuperCharge)

}
