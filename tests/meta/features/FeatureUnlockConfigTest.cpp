/*
 * Checks from which saga level on each feature is open, according to a list in the remote config.
 * The same config object is asked throughout, while the test replaces the list and moves the
 * player's progress beneath it. A feature may have several entries or none, and the questions
 * treat these cases differently.
 */
#include "meta/features/FeatureUnlockConfig.h"
#include "engine/core/TemporaryFolder.h"
#include "tests/services/PlayerServices.h"
#include <gmock/gmock.h>

using testing::ElementsAre;
using testing::IsEmpty;

namespace zarn {

using enum UnlockableFeature;

TEST(FeatureUnlockConfig, FeaturesOpenAlongTheSaga)
{
    const engine::TemporaryFolder folder;
    PlayerServices player(folder.GetPath());
    player.levels->LoadLocalData();
    const auto& features = player.services.Get<FeatureUnlockConfig>();
    const auto setUnlocks
        = [&](const std::string& unlocks) { player.remoteConfig->SetFromJson(R"({"gameConfig": {"featureUnlocks": [)" + unlocks + "]}}"); };
    setUnlocks(R"({"sagaLevel": 5, "unlockedFeature": "Pinata"}, {"sagaLevel": 10, "unlockedFeature": "Quests"},
        {"sagaLevel": 10, "unlockedFeature": "ChapterMenu"}, {"sagaLevel": 4, "unlockedFeature": "Quests"})");

    // The result keeps the order of the list, so Pinata from level 5 stands before Quests from
    // level 4. At level 10 Quests appears twice, once for each entry.
    EXPECT_THAT(features.GetCumulativeFeatureUnlocksForPlayerLevel(9), ElementsAre(Pinata, Quests));
    EXPECT_THAT(features.GetCumulativeFeatureUnlocksForPlayerLevel(10), ElementsAre(Pinata, Quests, ChapterMenu, Quests));
    EXPECT_THAT(features.GetFeatureUnlocksForSagaLevel(10), ElementsAre(Quests, ChapterMenu));
    EXPECT_THAT(features.GetFeatureUnlocksForSagaLevel(7), IsEmpty());

    EXPECT_FALSE(features.HasUnlockedFeature(Quests));
    player.progress->SetCurrentChapter(1);
    player.progress->SetLastLevel(4);
    // For being unlocked the lowest entry is enough, here level 4, although the level that is
    // announced is that of the first entry in the list.
    EXPECT_TRUE(features.HasUnlockedFeature(Quests));
    EXPECT_FALSE(features.HasUnlockedFeature(Pinata));
    EXPECT_EQ(features.FindUnlockLevelForFeature(Quests), 10) << "announced at its first entry";
    EXPECT_FALSE(features.IsOpen(Pinata));
    player.progress->SetLastLevel(5);
    EXPECT_TRUE(features.IsOpen(Pinata));

    EXPECT_EQ(features.FindUnlockLevelForFeature(ProfileView), std::nullopt);
    // Without an entry a feature counts as open but not as unlocked, since no level ever unlocked
    // it.
    EXPECT_TRUE(features.IsOpen(ProfileView));
    EXPECT_FALSE(features.HasUnlockedFeature(ProfileView));
    EXPECT_EQ(features.GetFirstLevelThatGivesXP(), 1);
    setUnlocks(R"({"sagaLevel": 8, "unlockedFeature": "ProfileView"})");
    // Experience begins one level after the profile opens, 8 + 1, or with level 1 when the profile
    // has no entry.
    EXPECT_EQ(features.GetFirstLevelThatGivesXP(), 9);
}

}
