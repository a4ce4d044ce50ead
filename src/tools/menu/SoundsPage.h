#pragma once
#include "tools/menu/DebugPage.h"
#include <memory>

namespace zarn {

class TavrelOverlay;

// Plays every sound there is, and shows what the adaptive music does.
class SoundsPage : public DebugPage {
public:
    SoundsPage();
    ~SoundsPage() override;

    void Draw(DebugControls& controls) override;

private:
    void ToggleMusicOverlay();

    // There is none while it is switched off.
    std::unique_ptr<TavrelOverlay> m_overlay;
};

}
