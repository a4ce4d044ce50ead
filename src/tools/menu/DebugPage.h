#pragma once
#include "engine/scene/Container.h"
#include "engine/scene/SceneObject.h"

namespace zarn {

class DebugControls;
class DebugUI;

// What is behind one tab of the debug menu. It stands beside the menu as long as the application lives, so what is chosen on it stays.
class DebugPage : public engine::Component {
public:
    // Called in every frame in which the page is seen.
    virtual void Draw(DebugControls& controls) = 0;
    // The menu has just opened: what the player has may be different.
    virtual void Refresh() { }

protected:
    void Inject(engine::Container& container) override;

    // Most services are asked for when something is pressed.
    engine::Container* m_services = nullptr;
    DebugUI* m_menu = nullptr;
};

}
