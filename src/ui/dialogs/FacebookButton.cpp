/*
 * Polls the link state through FacebookManager and shows it by swapping two containers and
 * enabling or disabling one button. CoUpdate calls UpdateStatus at each interval unless a request
 * is running. A tap sets m_isBusy, and OnDone clears it when the manager answers.
 */
#include "ui/dialogs/FacebookButton.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/ui/Button.h"
#include "services/Orvel.h"
#include "services/social/FacebookManager.h"
#include "ui/popups/Popup.h"

using namespace engine;

namespace zarn {

static const ComponentType<FacebookButton> TYPE;

void FacebookButton::Inject(Container& container) { container.Get(m_orvel, m_facebook); }

void FacebookButton::OnCreated() { UpdateStatus(); }

Routine FacebookButton::CoUpdate()
{
    for (;;) {
        co_await RealSeconds(m_updateInterval);
        // Skipped while busy, so this loop does not swap the containers in the middle of a
        // request.
        if (!m_isBusy)
            UpdateStatus();
    }
}

void FacebookButton::UpdateStatus()
{
    // Read first, because CanConnect and CanDisconnect below work with this stored value.
    m_isFBConnected = m_facebook->IsGameServerFacebookConnected();
    if (m_connectContainer)
        m_connectContainer->SetActive(!m_isFBConnected);
    if (m_disconnectContainer)
        m_disconnectContainer->SetActive(m_isFBConnected);
    if (m_button)
        m_button->SetInteractable(m_isFBConnected ? CanDisconnect() : CanConnect());
}

bool FacebookButton::CanConnect() const
{
    return m_orvel->IsLoggedIn() && !m_isFBConnected && !m_orvel->IsLoginInProgress() && m_orvel->IsOnline() && !m_isBusy;
}

// Unlike CanConnect, this does not ask whether the game is online.
bool FacebookButton::CanDisconnect() const { return m_orvel->IsLoggedIn() && m_isFBConnected && !m_orvel->IsLoginInProgress() && !m_isBusy; }

void FacebookButton::OnClicked()
{
    // Set before the request: OnDone may run inside the call, and setting the flag afterwards
    // would leave the button busy for good.
    m_isBusy = true;
    const Callback<bool> onDone{*this, [this](bool isSuccess) { OnDone(isSuccess); }};
    if (m_isFBConnected)
        m_facebook->DisconnectFacebook(onDone);
    else
        m_facebook->ConnectFacebook(onDone);
    // It could have failed at once.
    if (m_isBusy)
        UpdateStatus();
}

void FacebookButton::OnDone(bool isSuccess)
{
    m_isBusy = false;
    // After a failure the next look brings the button back.
    if (!isSuccess)
        return;
    if (m_parentPopupForAutomaticClosing)
        m_parentPopupForAutomaticClosing->Close();
    else
        UpdateStatus();
}

}
