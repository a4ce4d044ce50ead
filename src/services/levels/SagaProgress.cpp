/*
 * Derives the player's place anew on each call from GameProgress and the chapter database. The
 * only state of its own is the last choice, stored by SetPlayed together with the level won by
 * then. That choice counts until the won level changes.
 */
#include "services/levels/SagaProgress.h"
#include "engine/scene/Container.h"
#include "services/bundles/AssetBundleManager.h"
#include "services/levels/IChapterDatabase.h"
#include "services/player/GameProgress.h"
#include <algorithm>

namespace zarn {

void SagaProgress::Inject(engine::Container& services) { services.Get(m_assetBundleManager, m_gameProgress, m_chapterDatabase); }

LevelPlace SagaProgress::GetLastOpen() const
{
    return m_chapterDatabase->GetActiveLevel(m_gameProgress->GetCurrentChapter(), m_gameProgress->GetLastLevel());
}

int SagaProgress::GetLastOpenLevelNum() const
{
    const LevelPlace open = GetLastOpen();
    return m_chapterDatabase->GetSagaLevelNumber(open.chapter, open.level);
}

int SagaProgress::GetLastOpenChapterNum() const
{
    const int chapter = GetLastOpen().chapter;
    // A chapter that still needs a download lies beyond the build, so the clamp yields the last
    // one included: 5 becomes 2.
    return RequireDownloadForChapter(chapter) ? std::clamp(chapter, 1, CHAPTERS_IN_BUILD) : chapter;
}

LevelPlace SagaProgress::GetNextToPlay() const
{
    // Below the end of content there is still a level to win.
    if (GetWonLevelNum() < m_chapterDatabase->GetEndOfContentLevel())
        return GetLastOpen();
    constexpr int ALL_STARS = 3;
    // Searches from the start of the saga, so 1-4 with 2 stars comes before 3-1 with none.
    for (int chapter = 1; chapter <= m_chapterDatabase->GetChapterCount(); chapter++)
        for (int level = 1; level <= m_chapterDatabase->GetLevelCountInChapter(chapter); level++)
            if (m_gameProgress->GetLevelRecord(chapter, level).stars < ALL_STARS)
                return {.chapter = chapter, .level = level};
    return GetLastOpen();
}

int SagaProgress::GetLastPlayedLevelNum() const
{
    return HasPlayedWithoutProgress() ? m_chapterDatabase->GetSagaLevelNumber(m_selected.chapter, m_selected.level) : GetLastOpenLevelNum();
}

int SagaProgress::GetLastPlayedChapterNum() const { return HasPlayedWithoutProgress() ? m_selected.chapter : GetLastOpenChapterNum(); }

void SagaProgress::SetPlayed(LevelPlace place)
{
    m_playLevelPressed = true;
    m_selected = place;
    // If 12 was won when the player chose, the choice stands while it is still 12. Winning 13
    // makes the numbers differ, and the last open level takes over.
    m_progressionSagaLevel = GetWonLevelNum();
}

bool SagaProgress::HasPlayedWithoutProgress() const { return m_playLevelPressed && m_progressionSagaLevel == GetWonLevelNum(); }

bool SagaProgress::RequireDownloadForChapter(int chapter) const { return chapter > CHAPTERS_IN_BUILD && m_assetBundleManager->RequiresDownload(); }

int SagaProgress::GetWonLevelNum() const
{
    return m_chapterDatabase->GetSagaLevelNumber(m_gameProgress->GetCurrentChapter(), m_gameProgress->GetLastLevel());
}

}
