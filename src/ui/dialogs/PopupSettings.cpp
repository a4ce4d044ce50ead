#include "ui/dialogs/PopupSettings.h"
#include "audio/AudioSettings.h"
#include "engine/core/TextFormatter.h"
#include "engine/draw/Text.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/ui/Image.h"
#include "services/BuildConfig.h"
#include "services/Orvel.h"
#include "services/ServiceSignals.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupSettings> TYPE;

void PopupSettings::Inject(Container& container)
{
    Popup::Inject(container);
    m_audioSettings = &container.Get<AudioSettings>();
    m_orvel = &container.Get<Orvel>();
    m_build = &container.Get<BuildConfig>();
}

void PopupSettings::OnCreated()
{
    Popup::OnCreated();
    Listen<GameSignals::OnOrvelLogin>([this] { UpdateVersionText(); });
}

void PopupSettings::UpdateView()
{
    UpdateToggleButtonColors();
    UpdateVersionText();
}

void PopupSettings::UpdateToggleButtonColors()
{
    m_musicIcon->SetColour(m_audioSettings->IsMusicEnabled() ? m_normalColour : m_pressedColour);
    m_soundsIcon->SetColour(m_audioSettings->IsSoundsEnabled() ? m_normalColour : m_pressedColour);
}

void PopupSettings::UpdateVersionText()
{
    constexpr std::size_t COMMIT_LETTERS = 5;
    const std::string environment = m_build->environment == "prod" ? "" : "Env: " + m_build->environment;
    m_versionText->SetText(FormatText("Customer ID: {0}\nVersion: {1}.{2} \n{3}", m_orvel->GetFormattedCustomerId(), m_build->buildVersion,
        m_build->gitCommit.substr(0, COMMIT_LETTERS), environment));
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

void PopupSettings::OnDone()
{
    Close();
    PlaySound("sfx/ui/ui_back");
}

}
