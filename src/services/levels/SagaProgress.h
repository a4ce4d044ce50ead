#pragma once
#include "services/levels/LevelPlace.h"

namespace engine {
class Container;
}

namespace zarn {

class AssetBundleManager;
class GameProgress;
class IChapterDatabase;

// Where the player is in the saga: the level that is to be won next, and the one that was played last. Single numbers of levels count
// through the whole saga.
class SagaProgress {
public:
    // These come with the game.
    static constexpr int CHAPTERS_IN_BUILD = 2;

    void Inject(engine::Container& services);

    LevelPlace GetLastOpen() const;
    int GetLastOpenLevelNum() const;
    // As far as the player has downloaded the chapters.
    int GetLastOpenChapterNum() const;
    // What to play when the player does not choose: the level to be won next, or, when all are won, the first one with stars missing.
    LevelPlace GetNextToPlay() const;
    // Both are those to be won next, unless an older level was played since, or the same one in vain.
    int GetLastPlayedLevelNum() const;
    int GetLastPlayedChapterNum() const;
    // The player has chosen this level.
    void SetPlayed(LevelPlace place);

    bool RequireDownloadForChapter(int chapter) const;
    // The last level that was won.
    int GetWonLevelNum() const;

private:
    bool HasPlayedWithoutProgress() const;

    const AssetBundleManager* m_assetBundleManager = nullptr;
    GameProgress* m_gameProgress = nullptr;
    const IChapterDatabase* m_chapterDatabase = nullptr;

    bool m_playLevelPressed = false;
    LevelPlace m_selected;
    // The last level that was won at that moment.
    int m_progressionSagaLevel = 0;
};

}
