/*
 * Raises the player's progress to the target first, then completes each level of the range in
 * order through the game manager, and recalculates the stars once at the end.
 */
#include "tools/WinLevels.h"
#include "engine/scene/Container.h"
#include "services/levels/GameManager.h"
#include "services/levels/IChapterDatabase.h"
#include "services/player/GameProgress.h"
#include <algorithm>

namespace zarn {

void WinLevels(const engine::Container& services, LevelPlace from, LevelPlace to, int score)
{
    const auto& chapters = services.Get<IChapterDatabase>();
    auto& progress = services.Get<GameProgress>();
    // Progress never goes back: a target in an earlier chapter changes nothing. The chapter is
    // raised only after these comparisons, which need the old one.
    if (to.chapter == progress.GetCurrentChapter())
        progress.SetLastLevel(std::max(to.level, progress.GetLastLevel()));
    else if (to.chapter > progress.GetCurrentChapter())
        progress.SetLastLevel(to.level);
    progress.SetCurrentChapter(std::max(to.chapter, progress.GetCurrentChapter()));
    auto& gameManager = services.Get<GameManager>();
    for (int chapter = from.chapter; chapter <= to.chapter; chapter++) {
        const int last = chapter == to.chapter ? to.level : chapters.GetLevelCountInChapter(chapter);
        // From 2-8 to 4-3 this takes chapter 2 from level 8, all of chapter 3, and levels 1 to 3
        // of chapter 4.
        for (int level = chapter == from.chapter ? from.level : 1; level <= last; level++) {
            gameManager.PrepareSagaLevel(chapter, level);
            gameManager.HandleCheatLevelCompleted(score);
        }
    }
    gameManager.RecalculateLocalStars();
}

}
