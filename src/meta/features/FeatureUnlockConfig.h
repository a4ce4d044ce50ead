#pragma once
#include "foundation/definitions/UnlockableFeature.h"
#include <optional>
#include <vector>

namespace engine {
class Container;
}

namespace zarn {

class GameConfig;
class GameProgress;
class IChapterDatabase;

// Tells what has opened to the player on the way through the saga, and what still will.
class FeatureUnlockConfig {
public:
    void Inject(engine::Container& services);

    // The number in the whole saga of the last level that was won; 0 before the first.
    int GetCurrentSagaLevel() const;
    // Whether the player has come far enough for it. What the table does not name is open to everybody.
    bool IsOpen(UnlockableFeature feature) const;
    // The same for what stays closed unless the table names it.
    bool HasUnlockedFeature(UnlockableFeature feature) const;
    // None for a feature that the table does not name. One that stands there twice is announced at its first entry, and that one counts for
    // IsOpen; HasUnlockedFeature goes by the earlier level.
    std::optional<int> FindUnlockLevelForFeature(UnlockableFeature feature) const;

    // Both in the order of the table: what has opened up to this level, and what this very level opens.
    std::vector<UnlockableFeature> GetCumulativeFeatureUnlocksForPlayerLevel(int sagaLevel) const;
    std::vector<UnlockableFeature> GetFeatureUnlocksForSagaLevel(int sagaLevel) const;

    // Experience only counts once the player can look at it.
    int GetFirstLevelThatGivesXP() const;

private:
    const GameConfig* m_gameConfig = nullptr;
    const GameProgress* m_gameProgress = nullptr;
    const IChapterDatabase* m_chapterDatabase = nullptr;
};

}
