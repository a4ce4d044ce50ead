#pragma once
#include "engine/core/Describe.h"
#include "foundation/Flags.h"

namespace zarn {

// Why a tile object left the level. Design data names sets of reasons, for instance those that light an explosive.
enum class DisposeReasons {
    None = 0,
    Popped = 2,
    Matched = 4,
    Damaged = 8,
    Disconnected = 16,
    Replaced = 32,
    Cleared = 64,
    LevelFinished = 128,
    Bounce = 256,
};
BOOST_DESCRIBE_ENUM(DisposeReasons, None, Popped, Matched, Damaged, Disconnected, Replaced, Cleared, LevelFinished, Bounce)
constexpr bool IsSetOfFlags(DisposeReasons) { return true; }

}
