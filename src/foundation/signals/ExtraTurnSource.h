#pragma once
#include "engine/core/Describe.h"

namespace zarn {

// What gave the player more turns during a level.
enum class ExtraTurnSource {
    None = 0,
    GemsWhenOutOfMoves = 1,
    AdWhenOutOfMoves = 2,
    ExtraTurnPowerUp = 3,
    TurnBonusBubble = 4,
};
BOOST_DESCRIBE_ENUM(ExtraTurnSource, None, GemsWhenOutOfMoves, AdWhenOutOfMoves, ExtraTurnPowerUp, TurnBonusBubble)

}
