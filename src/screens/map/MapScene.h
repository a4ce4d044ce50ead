#pragma once
#include "screens/map/PopupMainHub.h"

namespace zarn {

class PopupManager;

// The map. All that the player does there stands in screens: this opens the hub and the bars, and takes them away in the end.
class MapScene : public engine::Component {
private:
    void Inject(engine::Container& container) override;
    void OnStarted() override;
    void OnDisabled() override;

    void OpenHub(PopupMainHub::Direction direction);
    void CloseHub();

    BOOST_DESCRIBE_CLASS(MapScene, (Component), (), (), ())

    engine::Ref<PopupManager> m_popupManager;
};

}
