#pragma once
#include "engine/core/Describe.h"

namespace zarn {

// What a tile object is besides its type.
enum class Modifiers {
    None = 0,
    Pivot = 1,
    // Explodes where it lands.
    KaldoBooster = 2,
    Shield = 3,
};
BOOST_DESCRIBE_ENUM(Modifiers, None, Pivot, KaldoBooster, Shield)

}
