#pragma once
#include "tools/menu/DebugPage.h"

namespace zarn {

// Opens any screen with made-up content.
class PopupsPage : public DebugPage {
public:
    void Draw(DebugControls& controls) override;

private:
    void OpenScreen(const std::string& screen);
};

}
