/*
 * Opens with a store address and sends the player there, while a routine waits for the reason to
 * go away. Open picks the address that OnUpdatePressed uses later.
 */
#include "ui/dialogs/PopupForcedUpdate.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/ui/WebPage.h"
#include "services/config/GameConfig.h"
#include "services/config/RemoteAppConfig.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupForcedUpdate> TYPE;

void PopupForcedUpdate::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_gameConfig, m_remoteAppConfig);
}

void PopupForcedUpdate::Open(const std::string& storeAddress)
{
    m_storeAddress = storeAddress.empty() ? m_gameConfig->GetUrl() : storeAddress;
    // With neither address there is nowhere to go, so the button is hidden.
    m_updateButton->SetActive(!m_storeAddress.empty());
    Open();
    BeginRoutine(CoCloseWhenWithdrawn());
}

Routine PopupForcedUpdate::CoCloseWhenWithdrawn()
{
    // Loaded configs alone are not enough: closing also waits until the popup is open.
    co_await Until([this] { return IsOpened() && m_remoteAppConfig->IsConfigsLoaded(); });
    Close();
}

void PopupForcedUpdate::OnUpdatePressed()
{
    PlaySound("sfx/ui/ui_select");
    OpenWebPage(m_storeAddress);
}

}
