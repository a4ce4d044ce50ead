/*
 * Reacts to the start menu's buttons with a sound and a change of scene or a popup. The services
 * come in through Inject and are used without a check, so it must have run before the menu starts
 * or a button is tapped. On start, the status bar and the map's menu bar are hidden.
 */
#include "screens/start/StartMenu.h"
#include "audio/IAudioWrapper.h"
#include "audio/music/TavrelForZarn.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "screens/Scenes.h"
#include "services/bundles/AssetBundleManager.h"
#include "ui/dialogs/PopupGenericMessage.h"
#include "ui/dialogs/PopupSettings.h"
#include "ui/popups/PopupManager.h"
#include <stdexcept>

using namespace engine;

namespace zarn {

static const ComponentType<StartMenu> TYPE;

void StartMenu::Inject(Container& container) { container.Get(m_popupManager, m_scenes, m_assetBundleManager, m_audio); }

void StartMenu::OnStarted()
{
    m_popupManager->HideStatusBarAndMapMenuBar();
    TavrelForZarn::AnnounceGameEvent(TavrelForZarn::GameEventType::StartMenuStart);
}

void StartMenu::OnPlayTapped()
{
    // Checked before the sound and the change of scene, so that a failure leaves the player in the
    // menu with nothing begun.
    if (!m_assetBundleManager->IsInitialized())
        throw std::logic_error("Asset bundles have not been set up correctly");
    m_audio->PostEvent("sfx/ui/ui_select");
    m_scenes->GoToMap();
}

void StartMenu::OnConnectTapped()
{
    m_audio->PostEvent("sfx/ui/ui_select");
    m_popupManager->GetPopup<PopupGenericMessage>().Open({.title = "Not implemented", .message = "Not implemented", .buttonLabel = "OK"});
}

void StartMenu::OnSettingsTapped()
{
    m_popupManager->GetPopup<PopupSettings>().Open();
    m_audio->PostEvent("sfx/ui/ui_select");
}

}
