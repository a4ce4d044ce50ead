#pragma once
#include "ui/popups/Popup.h"

namespace zarn {

class GameConfig;

// This version of the game is too old. The only way on leads to the store, so nothing closes it.
class PopupForcedUpdate : public Popup {
public:
    using Popup::Open;
    // Without an address it is the page of this game in its store.
    void Open(const std::string& storeAddress);

protected:
    void Inject(engine::Container& container) override;

private:
    void OnUpdatePressed();

    engine::Ref<engine::SceneObject> m_updateButton;
    BOOST_DESCRIBE_CLASS(PopupForcedUpdate, (Popup), (), (), (m_updateButton, OnUpdatePressed))

    const GameConfig* m_gameConfig = nullptr;
    std::string m_storeAddress;
};

}
