#pragma once

namespace zarn {

// Picks whole numbers. Whoever only needs a random index takes this, whether or not the picks must repeat.
class IGameRandom {
public:
    virtual ~IGameRandom() = default;

    // From min up to, but without, max.
    virtual int Range(int min, int max) = 0;
};

}
