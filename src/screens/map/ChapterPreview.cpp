/*
 * Fills the card of a chapter and handles its tap. Setup has to run first: it works out which
 * levels of the saga belong to the chapter, and the lock and the tap rest on that. A tap on a
 * locked card brings a tooltip; on an open one it closes the popup and then opens the hub, with a
 * level that still lacks stars if one is found.
 */
#include "screens/map/ChapterPreview.h"
#include "engine/core/Log.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "screens/map/PopupMainHub.h"
#include "services/ILocalization.h"
#include "services/levels/IChapterDatabase.h"
#include "services/player/GameProgress.h"
#include "ui/popups/PopupManager.h"
#include "ui/popups/TooltipSpawner.h"

using namespace engine;

namespace zarn {

static const ComponentType<ChapterPreview> TYPE;

void ChapterPreview::Inject(Container& container) { container.Get(m_chapterDatabase, m_gameProgress, m_localization, m_popupManager); }

bool ChapterPreview::Setup(int chapterNumber, const std::vector<ImageName>& areaPreviewSprites, Popup& popup)
{
    const LevelInfoConfig::Chapter& chapter = *m_chapterDatabase->GetChapter(chapterNumber);
    m_popup = &popup;
    m_chapterNumber = chapterNumber;
    // With 20 levels before it and 15 of its own, the chapter spans levels 21 to 35.
    m_firstLevelInChapter = chapter.previousLevels + 1;
    m_lastLevelInChapter = chapter.previousLevels + static_cast<int>(chapter.levels.size());
    m_chapterName->SetText(m_localization->GetString(chapter.chapter->chapterDisplayName));
    m_chapterNumberText->SetText(FormatText(m_localization->GetString("popup.chapter.number"), chapterNumber));
    m_levels->SetText(FormatText(m_localization->GetString("mainhub.chapterinfo.levels"), m_firstLevelInChapter, m_lastLevelInChapter));
    ShowStars(chapter.totalLevelAmount * 3);

    auto theme = static_cast<std::size_t>(chapter.themeIndex);
    // The cast turns a negative index into a huge one, so this check catches it too; the last
    // picture then stands in.
    if (theme >= areaPreviewSprites.size()) {
        LogError("PopupChapterNavigation Missing Area Preview Sprite!");
        theme = areaPreviewSprites.size() - 1;
    }
    m_areaPicture->SetPicture(areaPreviewSprites.at(theme));

    // A chapter that begins with level 21 stays locked while the highest level reached is 20, and
    // opens at 21.
    m_locked = m_gameProgress->GetHighestSagaLevelNumberReached() < m_firstLevelInChapter;
    m_lockedIndicator->SetActive(m_locked);
    m_lockedTooltip->SetData(
        {.activator = this, .text = FormatText(m_localization->GetString("popup.chapter.tooltip"), chapter.previousLevels), .autoCloseTime = 3});
    return m_locked;
}

void ChapterPreview::ShowStars(int maximum)
{
    const int stars = m_gameProgress->GetChapterRecord(m_chapterNumber).GetChapterStarCount();
    m_progressText->SetText(std::to_string(stars) + "/" + std::to_string(maximum));
    m_progressFill->SetFill(static_cast<float>(stars) / static_cast<float>(maximum));
    m_allStarsIndicator->SetActive(stars == maximum);
}

void ChapterPreview::OnTapped()
{
    if (m_locked)
        return OnLockedTapped();
    const PopupMainHub::Properties hub{.chapter = m_chapterNumber, .level = FindLevelToImprove()};
    // The hub opens as the follow-up to closing. The lambda holds copies and no pointer to this
    // card.
    m_popup->Close({*m_popupManager, [manager = m_popupManager, hub] { manager->GetPopup<PopupMainHub>().Open(hub); }});
}

void ChapterPreview::OnLockedTapped() { m_lockedTooltip->SpawnTooltip(); }

std::optional<int> ChapterPreview::FindLevelToImprove() const
{
    if (m_chapterNumber >= m_gameProgress->GetCurrentChapter())
        return std::nullopt;
    // Records are numbered from 1 within the chapter: level 23 of the saga, in a chapter that
    // begins with 21, is its level 3.
    for (int level = m_firstLevelInChapter; level < m_lastLevelInChapter; level++)
        if (m_gameProgress->GetLevelRecord(m_chapterNumber, level - m_firstLevelInChapter + 1).stars <= 2)
            return level;
    return std::nullopt;
}

}
