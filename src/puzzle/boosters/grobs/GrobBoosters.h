#pragma once
#include "foundation/definitions/CharacterType.h"
#include <memory>

namespace zarn {

class IChargingBooster;
class Playfield;
struct ChargingBoosterConfig;

namespace GrobBoosters {

// As strong as the configuration says. Whoever is no Grob has a booster that does nothing.
std::unique_ptr<IChargingBooster> Create(CharacterType grob, const ChargingBoosterConfig& config, Playfield& playfield);

}

}
