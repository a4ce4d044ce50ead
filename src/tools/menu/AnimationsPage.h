#pragma once
#include "tools/menu/DebugPage.h"

namespace zarn {

// Lets the characters beside the grid show everything that they can do.
class AnimationsPage : public DebugPage {
public:
    void Draw(DebugControls& controls) override;
};

}
