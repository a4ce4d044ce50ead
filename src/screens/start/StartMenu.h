/*
 * Declares a component that holds only borrowed pointers to services, empty until Inject fills
 * them.
 */
#pragma once
#include "engine/scene/Component.h"

namespace zarn {

class AssetBundleManager;
class IAudioWrapper;
class PopupManager;
class Scenes;

// Three buttons for a start scene that does not lead on by itself.
class StartMenu : public engine::Component {
protected:
    void Inject(engine::Container& container) override;
    void OnStarted() override;

private:
    void OnPlayTapped();
    void OnConnectTapped();
    void OnSettingsTapped();
    // Nothing in the class calls the tap handlers. They are described by name here, so renaming
    // one changes the described name too.
    BOOST_DESCRIBE_CLASS(StartMenu, (Component), (), (), (OnPlayTapped, OnConnectTapped, OnSettingsTapped))

    PopupManager* m_popupManager = nullptr;
    Scenes* m_scenes = nullptr;
    const AssetBundleManager* m_assetBundleManager = nullptr;
    IAudioWrapper* m_audio = nullptr;
};

}
