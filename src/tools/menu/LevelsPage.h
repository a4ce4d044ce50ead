/*
 * Declares the page that draws a button for each saga level and names the one being played.
 */
#pragma once
#include "tools/menu/DebugPage.h"

namespace zarn {

// Starts any level of the saga.
class LevelsPage : public DebugPage {
public:
    void Draw(DebugControls& controls) override;

private:
    void DrawCurrentLevel(DebugControls& controls) const;
    void LevelButton(DebugControls& controls, int number, int chapter, int level);
};

}
