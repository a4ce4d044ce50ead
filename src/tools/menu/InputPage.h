#pragma once
#include "tools/menu/DebugPage.h"

namespace zarn {

class GridInput;

// Tunes how touches become an aim, while a level is played. The next level begins with the game's own settings again.
class InputPage : public DebugPage {
public:
    void Draw(DebugControls& controls) override;

private:
    static void DrawBaseSettings(DebugControls& controls, GridInput& input);
    static void DrawDynamicSettings(DebugControls& controls, GridInput& input);
};

}
