#pragma once
#include "tools/menu/DebugPage.h"

namespace zarn {

// Lets the game play by itself.
class OddrikPage : public DebugPage {
public:
    void Draw(DebugControls& controls) override;

private:
    // The play style, by its place among all.
    int m_oddrikSelection = 0;
};

}
