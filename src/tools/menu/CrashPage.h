#pragma once
#include "tools/menu/DebugPage.h"

namespace zarn {

// Makes trouble, to see whether somebody hears of it.
class CrashPage : public DebugPage {
public:
    void Draw(DebugControls& controls) override;
};

}
