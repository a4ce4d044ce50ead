/*
 * Logs a warning when asked for a target, yet answers that there is one.
 */
#include "puzzle/boosters/MockBooster.h"
#include "engine/core/Log.h"

namespace zarn {

bool MockBooster::CanShoot(Playfield&)
{
    engine::LogWarning("MOCK  Booster, you are probably missing setting up the booster in ZarnGameLogic / CreateCharacterBooster");
    return true;
}

}
