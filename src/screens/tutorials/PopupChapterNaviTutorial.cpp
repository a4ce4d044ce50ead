/*
 * Borrows the chapter caption from the open map and lets the background fade in, then gives the
 * caption back when disabled. Without an open map, only the fade happens.
 */
#include "screens/tutorials/PopupChapterNaviTutorial.h"
#include "engine/ui/ElementGroup.h"
#include "screens/map/PopupMainHub.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupChapterNaviTutorial> TYPE;

void PopupChapterNaviTutorial::OnExitOpening()
{
    constexpr float FADE_PER_SECOND = 0.5F;
    m_hub = m_popupManager->GetOpenedPopup<PopupMainHub>();
    if (m_hub)
        m_hub->ChangeChapterInfoParent(*m_captionPlace);
    m_background->SetAlpha(0);
    // The duration follows from the target: 0.7 at 0.5 per second takes 1.4 seconds.
    FadeTo(*m_background, m_fadeTargetAlpha, {.seconds = m_fadeTargetAlpha / FADE_PER_SECOND, .delay = 0.8F, .easing = Easing::Linear});
}

// Whichever way it goes, the map has its caption back before it is destroyed.
void PopupChapterNaviTutorial::OnDisabled()
{
    if (m_hub)
        m_hub->TakeChapterInfoBack();
}

}
