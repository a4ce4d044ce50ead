#pragma once
#include "ui/dialogs/PopupGenericChoice.h"

namespace zarn {

class GameManager;
class IScenes;

// The level is lost: once more, or back to the map.
class PopupLevelFailed : public PopupGenericChoice {
public:
    using PopupGenericChoice::Open;
    // Called when it has closed without another try.
    void Open(engine::Callback<> onClose);

private:
    void Inject(engine::Container& container) override;

    GameManager* m_gameManager = nullptr;
    IScenes* m_scenes = nullptr;
    BOOST_DESCRIBE_CLASS(PopupLevelFailed, (PopupGenericChoice), (), (), ())
};

}
