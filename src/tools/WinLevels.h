#pragma once
#include "services/levels/LevelPlace.h"

namespace engine {
class Container;
}

namespace zarn {

// Wins all levels from the one to the other with this score, as if the player had done so without meeting anything on the way.
void WinLevels(const engine::Container& services, LevelPlace from, LevelPlace to, int score);

}
