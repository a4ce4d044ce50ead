/*
 * Tells which features are open at the player's place in the saga. The player's chapter and level
 * become one saga-wide number, which is compared with the unlock levels in the game config.
 * Nothing is cached, so each answer follows the current progress and config.
 */
#include "meta/features/FeatureUnlockConfig.h"
#include "engine/scene/Container.h"
#include "services/config/GameConfig.h"
#include "services/levels/IChapterDatabase.h"
#include "services/player/GameProgress.h"
#include <algorithm>

namespace zarn {

void FeatureUnlockConfig::Inject(engine::Container& services) { services.Get(m_gameConfig, m_gameProgress, m_chapterDatabase); }

int FeatureUnlockConfig::GetCurrentSagaLevel() const
{
    return m_chapterDatabase->GetSagaLevelNumber(m_gameProgress->GetCurrentChapter(), m_gameProgress->GetLastLevel());
}

// A feature without an entry counts as unlocked at level 0 here, whereas HasUnlockedFeature says
// no to it. One listed at 12 is open from level 12 on.
bool FeatureUnlockConfig::IsOpen(UnlockableFeature feature) const { return GetCurrentSagaLevel() >= FindUnlockLevelForFeature(feature).value_or(0); }

bool FeatureUnlockConfig::HasUnlockedFeature(UnlockableFeature feature) const
{
    const std::vector<UnlockableFeature> unlocked = GetCumulativeFeatureUnlocksForPlayerLevel(GetCurrentSagaLevel());
    return std::ranges::find(unlocked, feature) != unlocked.end();
}

std::optional<int> FeatureUnlockConfig::FindUnlockLevelForFeature(UnlockableFeature feature) const
{
    const std::vector<GameConfigData::FeatureUnlock>& unlocks = m_gameConfig->GetFeatureUnlocks();
    const auto found = std::ranges::find(unlocks, feature, &GameConfigData::FeatureUnlock::unlockedFeature);
    // If a feature is listed twice, the first entry counts, whatever its level.
    return found == unlocks.end() ? std::nullopt : std::optional(found->sagaLevel);
}

std::vector<UnlockableFeature> FeatureUnlockConfig::GetCumulativeFeatureUnlocksForPlayerLevel(int sagaLevel) const
{
    std::vector<UnlockableFeature> features;
    for (const GameConfigData::FeatureUnlock& unlock : m_gameConfig->GetFeatureUnlocks())
        if (unlock.sagaLevel <= sagaLevel)
            features.push_back(unlock.unlockedFeature);
    return features;
}

std::vector<UnlockableFeature> FeatureUnlockConfig::GetFeatureUnlocksForSagaLevel(int sagaLevel) const
{
    std::vector<UnlockableFeature> features;
    for (const GameConfigData::FeatureUnlock& unlock : m_gameConfig->GetFeatureUnlocks())
        if (unlock.sagaLevel == sagaLevel)
            features.push_back(unlock.unlockedFeature);
    return features;
}

// Experience starts one level after the profile opens: an unlock at 7 gives 8, and no entry gives
// 1.
int FeatureUnlockConfig::GetFirstLevelThatGivesXP() const { return FindUnlockLevelForFeature(UnlockableFeature::ProfileView).value_or(0) + 1; }

}
