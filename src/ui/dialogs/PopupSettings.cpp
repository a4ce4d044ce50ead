/*
 * Connects the settings buttons with the services behind them. OnEnabled decides which optional
 * buttons this build shows, and UpdateView fills in the icon colors and the version text. The
 * toggles change AudioSettings and then read the colors back from it, so the icons follow the
 * stored state. Resetting goes through a confirmation before ResetData runs.
 */
#include "ui/dialogs/PopupSettings.h"
#include "audio/AudioSettings.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/WebPage.h"
#include "meta/inventory/ZarnInventory.h"
#include "services/BuildConfig.h"
#include "services/ILocalization.h"
#include "services/IScenes.h"
#include "services/NetworkManager.h"
#include "services/Orvel.h"
#include "services/ServiceSignals.h"
#include "services/player/GameProgress.h"
#include "services/social/FacebookManager.h"
#include "ui/dialogs/PopupCredits.h"
#include "ui/dialogs/PopupFacebookConnect.h"
#include "ui/dialogs/PopupGenericChoice.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupSettings> TYPE;

void PopupSettings::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_audioSettings, m_build, m_facebook, m_gameProgress, m_inventory, m_network, m_orvel, m_scenes);
}

void PopupSettings::OnCreated()
{
    Popup::OnCreated();
    // The customer ID is part of the text and can change with a login.
    Listen<GameSignals::OnOrvelLogin>([this] { UpdateVersionText(); });
}

void PopupSettings::OnEnabled()
{
    // A button whose address is empty would lead nowhere, so it is hidden. Resetting is offered
    // only where cheats are enabled.
    m_facebookConnectButton->SetActive(!m_facebook->ShouldHideFacebookButton());
    m_supportButton->SetActive(!m_build->supportURL.empty());
    m_privacyButton->SetActive(!m_build->orvelServer.empty());
    m_updateButton->SetActive(!m_build->newestBuildURL.empty());
    m_resetButton->SetActive(m_build->cheatsEnabled);
}

void PopupSettings::UpdateView()
{
    UpdateToggleButtonColors();
    UpdateVersionText();
}

void PopupSettings::UpdateToggleButtonColors()
{
    m_musicIcon->SetColor(m_audioSettings->IsMusicEnabled() ? m_normalColor : m_pressedColor);
    m_soundsIcon->SetColor(m_audioSettings->IsSoundsEnabled() ? m_normalColor : m_pressedColor);
}

// Builds up to three lines, leaving out what is empty or of no interest. Version 1.2.0 with commit
// abcdef12 reads "Version: 1.2.0.abcde".
void PopupSettings::UpdateVersionText()
{
    constexpr std::size_t COMMIT_LETTERS = 5;
    std::string text;
    if (const std::string customer = m_orvel->GetFormattedCustomerId(); !customer.empty())
        text += "Customer ID: " + customer + "\n";
    text += "Version: " + m_build->buildVersion;
    // A commit shorter than the limit is taken whole; an unknown one adds nothing, not even the
    // dot.
    if (m_build->gitCommit != BuildConfig::UNKNOWN_COMMIT)
        text += "." + m_build->gitCommit.substr(0, COMMIT_LETTERS);
    // Players never see this line, as it needs cheats and an environment other than prod.
    if (m_build->cheatsEnabled && m_build->environment != "prod")
        text += "\nEnv: " + m_build->environment;
    m_versionText->SetText(text);
}

void PopupSettings::OnToggleMusic()
{
    m_audioSettings->ToggleMusic();
    UpdateToggleButtonColors();
    PlaySound("sfx/ui/ui_select");
}

void PopupSettings::OnToggleSFX()
{
    m_audioSettings->ToggleSounds();
    UpdateToggleButtonColors();
    PlaySound("sfx/ui/ui_select");
}

// Only chooses the dialog; the linking or unlinking is not done here. The settings are not closed
// for it, unlike for the credits.
void PopupSettings::OnConnectFacebookPressed()
{
    if (m_facebook->IsGameServerFacebookConnected())
        m_popupManager->GetPopup<PopupFacebookDisconnect>().Open();
    else
        m_popupManager->GetPopup<PopupFacebookConnect>().Open();
}

void PopupSettings::OnSupportPressed()
{
    OpenWebPage(m_build->supportURL);
    PlaySound("sfx/ui/ui_select");
}

void PopupSettings::OnTermsAndPrivacyPressed()
{
    m_orvel->OpenPrivacyWeb();
    PlaySound("sfx/ui/ui_select");
}

void PopupSettings::OnCreditsPressed()
{
    // The credits are opened from the callback given to Close, not right here, so that they follow
    // the settings instead of covering them.
    Close({*this, [this] { m_popupManager->GetPopup<PopupCredits>().Open(); }});
    PlaySound("sfx/ui/ui_select");
}

void PopupSettings::OnUpdatePressed()
{
    OpenWebPage(m_build->newestBuildURL);
    PlaySound("sfx/ui/ui_select");
}

void PopupSettings::OnResetDataTapped()
{
    // Nobody loses everything by one tap.
    m_popupManager->GetPopup<PopupGenericChoice>().Open({
        .title = m_localization->GetString("popup.settings.reset"),
        .message = m_localization->GetString("popup.settings.resetwarning"),
        .buttonLabel = m_localization->GetString("generic.popup.ok"),
        .onAccepted = {*this, [this] { ResetData(); }},
        .deviceBackButtonTriggersCancel = true,
    });
}

// Reached only by accepting the question in OnResetDataTapped. Progress and inventory are emptied
// and the old connection is logged out before ReLogin, so the new login does not start beside the
// old state. The way to the start screen is left to the callback of Close.
void PopupSettings::ResetData()
{
    m_gameProgress->DebugResetEverything();
    m_inventory->ClearEverything();
    m_network->GetConnection().Logout();
    m_orvel->ReLogin();
    Close({*this, [this] { m_scenes->GoToStartScreen(); }});
}

// Shared by the button and the device's back key, which comes in through OnBackButtonPress.
void PopupSettings::OnDone()
{
    Close();
    PlaySound("sfx/ui/ui_back");
}

}
