#pragma once

namespace zarn {

class TileObject;

// Damage that waits for the next pass: the health that it leaves the target with.
struct DamageEvent {
    TileObject* target = nullptr;
    int remainingHealth = 0;
};

}
