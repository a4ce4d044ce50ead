/*
 * Tells the map which level is open and which one was played last. The open level follows from the
 * player's saved progress; the played one is what SetPlayed remembered, as long as nothing has
 * been won since.
 */
#include "screens/map/MainHubProgress.h"
#include "engine/scene/Container.h"
#include "services/bundles/AssetBundleManager.h"
#include "services/levels/IChapterDatabase.h"
#include "services/player/GameProgress.h"
#include <algorithm>

namespace zarn {

void MainHubProgress::Inject(engine::Container& services) { services.Get(m_assetBundleManager, m_gameProgress, m_chapterDatabase); }

LevelPlace MainHubProgress::GetLastOpen() const
{
    LevelPlace open;
    m_chapterDatabase->GetActiveLevel(m_gameProgress->GetCurrentChapter(), m_gameProgress->GetLastLevel(), open.chapter, open.level);
    return open;
}

int MainHubProgress::GetLastOpenLevelNum() const
{
    const LevelPlace open = GetLastOpen();
    return m_chapterDatabase->GetSagaLevelNumber(open.chapter, open.level);
}

int MainHubProgress::GetLastOpenChapterNum() const
{
    const int chapter = GetLastOpen().chapter;
    // While later chapters still have to be downloaded, the map stops at the last one in the
    // build.
    return RequireDownloadForChapter(chapter) ? std::clamp(chapter, 1, CHAPTERS_IN_BUILD) : chapter;
}

int MainHubProgress::GetLastPlayedLevelNum() const
{
    return HasPlayedWithoutProgress() ? m_chapterDatabase->GetSagaLevelNumber(m_selected.chapter, m_selected.level) : GetLastOpenLevelNum();
}

int MainHubProgress::GetLastPlayedChapterNum() const { return HasPlayedWithoutProgress() ? m_selected.chapter : GetLastOpenChapterNum(); }

void MainHubProgress::SetPlayed(int chapter, int level)
{
    m_playLevelPressed = true;
    m_selected = {.chapter = chapter, .level = level};
    // Kept for HasPlayedWithoutProgress to compare with. If it was 41 and still is, the map
    // returns to the level played; once it is 42, it goes to the open level instead.
    m_progressionSagaLevel = GetWonLevelNum();
}

bool MainHubProgress::HasPlayedWithoutProgress() const { return m_playLevelPressed && m_progressionSagaLevel == GetWonLevelNum(); }

bool MainHubProgress::RequireDownloadForChapter(int chapter) const { return chapter > CHAPTERS_IN_BUILD && m_assetBundleManager->RequiresDownload(); }

int MainHubProgress::GetWonLevelNum() const
{
    return m_chapterDatabase->GetSagaLevelNumber(m_gameProgress->GetCurrentChapter(), m_gameProgress->GetLastLevel());
}

}
