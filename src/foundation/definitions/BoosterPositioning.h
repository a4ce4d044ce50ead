#pragma once
#include "engine/core/Describe.h"
#include "foundation/Flags.h"

namespace zarn {

// The bands of visible rows in which something thrown onto the grid may land.
enum class BoosterPositioning {
    None = 0,
    Top = 1,
    Middle = 2,
    Bottom = 4,
};
BOOST_DESCRIBE_ENUM(BoosterPositioning, None, Top, Middle, Bottom)
constexpr bool IsSetOfFlags(BoosterPositioning) { return true; }

}
