/*
 * Two buttons that pass a tap on to the hub and then play the same sound. Setup gives each its
 * hub, so it has to come before a tap.
 */
#include "screens/map/ChapterSelectors.h"
#include "audio/IAudioWrapper.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "screens/map/PopupMainHub.h"

using namespace engine;

namespace zarn {

static const ComponentType<PreviousChapterSelector> PREVIOUS;
static const ComponentType<NextChapterSelector> NEXT;

void PreviousChapterSelector::Inject(Container& container) { container.Get(m_audio); }

void PreviousChapterSelector::Setup(PopupMainHub& hub, ImageName sign)
{
    m_hub = &hub;
    m_sign->SetPicture(sign);
}

void PreviousChapterSelector::OnTapped()
{
    m_hub->OnPreviousChapterTapped();
    m_audio->PostEvent("sfx/ui/ui_select");
}

void NextChapterSelector::Inject(Container& container) { container.Get(m_audio); }

void NextChapterSelector::Setup(PopupMainHub& hub, ImageName sign, bool allowNextChapterAccess)
{
    m_hub = &hub;
    m_sign->SetPicture(sign);
    // The tap handler checks nothing itself, so it is the button's state that holds the player
    // back while the next chapter is closed.
    m_button->SetInteractable(allowNextChapterAccess);
}

void NextChapterSelector::OnTapped()
{
    m_hub->OnNextChapterTapped();
    m_audio->PostEvent("sfx/ui/ui_select");
}

}
