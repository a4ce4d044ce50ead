#pragma once
#include "ui/popups/Popup.h"

namespace zarn {

class GameConfig;
class RemoteAppConfig;

// This version of the game is too old. The only way on leads to the store, so the player cannot close it. It goes by itself when a later login
// finds that this version can be played after all.
class PopupForcedUpdate : public Popup {
public:
    using Popup::Open;
    // Without an address it is the page of this game in its store.
    void Open(const std::string& storeAddress);

protected:
    void Inject(engine::Container& container) override;

private:
    engine::Routine CoCloseWhenWithdrawn();
    void OnUpdatePressed();

    engine::Ref<engine::SceneObject> m_updateButton;
    BOOST_DESCRIBE_CLASS(PopupForcedUpdate, (Popup), (), (), (m_updateButton, OnUpdatePressed))

    const GameConfig* m_gameConfig = nullptr;
    const RemoteAppConfig* m_remoteAppConfig = nullptr;
    std::string m_storeAddress;
};

}
