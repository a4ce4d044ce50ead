/*
 * Fills the pause popup with the level number and the state of the two audio switches, and turns
 * taps into audio changes or into closing. The audio settings hold that state: the popup keeps no
 * copy and reads it anew after each toggle.
 */
#include "screens/level/PopupPauseButtons.h"
#include "audio/AudioSettings.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "services/ILocalization.h"
#include "services/levels/GameStateObject.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupPauseButtons> TYPE;

void PopupPauseButtons::Inject(Container& container)
{
    // This override takes the place of the base version, which has to be called for the base to be
    // injected as well.
    Popup::Inject(container);
    container.Get(m_audioSettings, m_gameStateObject);
}

void PopupPauseButtons::UpdateView()
{
    m_label->SetText(FormatText(m_localization->GetString("popup.level.paused.text"), m_gameStateObject->levelSequenceNumber));
    ShowSwitches();
}

void PopupPauseButtons::Switch::Show(bool isOn) const { icon->SetPicture(isOn ? on : off); }

void PopupPauseButtons::ShowSwitches() const
{
    m_music.Show(m_audioSettings->IsMusicEnabled());
    m_sounds.Show(m_audioSettings->IsSoundsEnabled());
}

void PopupPauseButtons::OnToggleMusic()
{
    m_audioSettings->ToggleMusic();
    ShowSwitches();
}

void PopupPauseButtons::OnToggleSFX()
{
    m_audioSettings->ToggleSounds();
    ShowSwitches();
}

void PopupPauseButtons::OnQuitLevel()
{
    // A tap while the popup is not open does nothing.
    if (IsOpened())
        Close(m_props.onQuit);
}

void PopupPauseButtons::OnContinueGame()
{
    if (IsOpened())
        Close(m_props.onContinue);
}

}
