/*
 * Lists a card for each chapter, the highest number first, and opens the hub again when the player
 * goes back.
 */
#include "screens/map/PopupChapterNavigation.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/ScrollView.h"
#include "screens/map/ChapterPreview.h"
#include "screens/map/PopupMainHub.h"
#include "services/levels/IChapterDatabase.h"
#include "services/player/GameProgress.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/ScrollList.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupChapterNavigation> TYPE;

void PopupChapterNavigation::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_gameProgress, m_chapterDatabase);
}

void PopupChapterNavigation::UpdateView()
{
    // Without this, a second call would add all the cards again.
    m_list->Clear();
    const ChapterPreview* highestUnlocked = nullptr;
    // Counts down, so the first card that is not locked belongs to the highest open chapter, and
    // the later ones leave the pointer alone.
    for (int chapter = m_chapterDatabase->GetChapterCount(); chapter >= 1; chapter--) {
        auto& card = m_list->AddRow<ChapterPreview>();
        const bool isLocked = card.Setup(chapter, m_areaPreviewSprites, *this);
        if (!isLocked && !highestUnlocked)
            highestUnlocked = &card;
    }
    if (highestUnlocked && m_gameProgress->GetCurrentChapter() > 0)
        m_list->GetView().ShowInMiddle(highestUnlocked->GetObject());
}

void PopupChapterNavigation::OnBackButtonPress()
{
    if (!IsOpened())
        return;
    const PopupMainHub::Properties hub{.chapter = m_props.currentChapter};
    PlaySound("sfx/ui/ui_back");
    // The properties are captured by value, so the callback reads nothing from this popup once it
    // has closed.
    Close({*m_popupManager, [manager = m_popupManager, hub] { manager->GetPopup<PopupMainHub>().Open(hub); }});
}

}
