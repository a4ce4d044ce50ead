/*
 * Posts any of the mixer's events at a click, and switches an overlay that describes the playing
 * music.
 */
#include "tools/menu/SoundsPage.h"
#include "audio/IAudioWrapper.h"
#include "audio/music/TavrelForZarn.h"
#include "audio/music/TavrelOverlay.h"
#include "engine/audio/Mixer.h"
#include "engine/scene/SceneTree.h"
#include "tools/menu/DebugUI.h"

using namespace engine;

namespace zarn {

// Defined here, where TavrelOverlay is a complete type, as destroying the overlay needs.
SoundsPage::SoundsPage() = default;
SoundsPage::~SoundsPage() = default;

void SoundsPage::Draw(DebugControls& controls)
{
    Mixer& mixer = m_services->Get<Mixer>();
    controls.Row().SimpleButton("TAVREL!", [this] { ToggleMusicOverlay(); }).Select(m_overlay != nullptr).SimpleButton("STOP", [&mixer] {
        mixer.StopAll();
    });
    for (const std::string& event : mixer.ListEvents())
        controls.Row().SimpleButton(event, [this, event] { m_services->Get<IAudioWrapper>().PostEvent(event); });
}

void SoundsPage::ToggleMusicOverlay()
{
    if (m_overlay) {
        // The menu's callback uses m_overlay, so it is taken away before the object is destroyed.
        m_menu->SetOverlay(nullptr);
        m_overlay.reset();
        return;
    }
    const TavrelForZarn* music = m_services->Get<SceneTree>().GetRoot().GetInChildren<TavrelForZarn>();
    // Without music in the scene there is nothing to describe, and the menu stays open.
    if (!music)
        return;
    m_overlay = std::make_unique<TavrelOverlay>(*music);
    m_menu->SetOverlay([this] { m_overlay->Describe(); });
    m_menu->SetOpen(false);
}

}
