#pragma once
#include "tools/menu/DebugPage.h"

namespace zarn {

// Starts any level of the saga.
class LevelsPage : public DebugPage {
public:
    void Draw(DebugControls& controls) override;

    // Any level by its name, also one that is not in the saga.
    void CustomLevelButton(DebugControls& controls, const std::string& levelName);

private:
    void DrawCurrentLevel(DebugControls& controls) const;
    void LevelButton(DebugControls& controls, int number, int chapter, int level);
};

}
