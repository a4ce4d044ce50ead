#pragma once
#include "engine/core/Callback.h"

namespace zarn {

// What a level shows around its grid, and the grid waits for.
class IGridEffects {
public:
    virtual ~IGridEffects() = default;

    virtual void ExtraTurnsAnimation(int amount, engine::Callback<> onDone) = 0;
};

}
