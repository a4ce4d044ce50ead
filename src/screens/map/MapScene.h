#pragma once
#include "engine/scene/Component.h"

namespace zarn {

class PopupManager;

// The map. All that the player does there stands in screens: this opens the bars, which open the hub, and takes them away in the end.
class MapScene : public engine::Component {
private:
    void Inject(engine::Container& container) override;
    void OnStarted() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(MapScene, (Component), (), (), ())

    engine::Ref<PopupManager> m_popupManager;
};

}
