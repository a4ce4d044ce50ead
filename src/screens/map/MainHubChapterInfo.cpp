/*
 * Writes a chapter's name and its range of levels, and fills a bar with the share of it that the
 * player has won.
 */
#include "screens/map/MainHubChapterInfo.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "services/ILocalization.h"

using namespace engine;

namespace zarn {

static const ComponentType<MainHubChapterInfo> TYPE;

void MainHubChapterInfo::Inject(Container& container) { container.Get(m_localization); }

void MainHubChapterInfo::Setup(const LevelInfoConfig::Chapter& shownChapter, int shownChapterNumber, const Progress& player)
{
    const auto levelCount = static_cast<int>(shownChapter.levels.size());
    m_chapterName->SetText(m_localization->GetString(shownChapter.chapter->chapterDisplayName));
    // Levels count through the whole saga: with 20 before the chapter and 15 in it, the text gets
    // 21 and 35.
    m_levels->SetText(FormatText(
        m_localization->GetString("mainhub.chapterinfo.levels"), shownChapter.previousLevels + 1, shownChapter.previousLevels + levelCount));
    const float shareOfLevels = static_cast<float>(player.level) / static_cast<float>(levelCount);
    // The share matters only in the player's own chapter, where level 6 of 15 gives 0.4.
    m_progressFill->SetFill(shownChapterNumber < player.chapter ? 1 : shownChapterNumber > player.chapter ? 0 : shareOfLevels);
}

}
