#pragma once
#include "tools/menu/DebugPage.h"
#include <cstddef>

namespace zarn {

// Gives and takes lives and currencies, and lets time run at another speed. Below that stands what can be done to the level, or on the map.
class CheatsPage : public DebugPage {
public:
    void Draw(DebugControls& controls) override;

    // Negative minutes take something away.
    void CheatAddUnlimitedLivesPeriod(int minutes);

private:
    void DrawTime(DebugControls& controls);
    void DrawLives(DebugControls& controls);
    void DrawUnlimitedLives(DebugControls& controls);
    void RestartScene();

    std::size_t m_unlimLivesPeriod = 3;
};

}
