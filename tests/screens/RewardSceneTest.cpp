/*
 * Checks how rewards and new player levels are presented, and that the presentation never decides
 * whether they are paid. The reward scene puts its items into the inventory as it opens and then
 * shows them card by card; the level scene pays when it is told to and counts the number up later.
 * The tests therefore read the inventory first and the cards afterwards, stepping through time and
 * tapping. The last one covers the list of level rewards, both for reading and for claiming.
 */
#include "engine/ui/ScrollView.h"
#include "meta/profile/PlayerProfileConfig.h"
#include "screens/gifts/PopupLevelUpRewards.h"
#include "screens/gifts/PopupLevelUpScene.h"
#include "screens/gifts/PopupRewardScene.h"
#include "tests/screens/GiftsTest.h"

using namespace engine;

namespace zarn {

using RewardSceneTest = GiftsTest;

TEST_F(RewardSceneTest, ATapSkipsWhatIsNoNews)
{
    auto& scene = m_player.GetPopup<PopupRewardScene>();
    // Lives are given in minutes. The inventory has them before a single card is seen.
    scene.Open({{ItemType::Lives, "unlimited", 45}, {ItemType::CharacterTokens, "tirlo_dris", 12}});
    EXPECT_TRUE(m_player.Get<ZarnInventory>().IsUnlimitedLivesActive());
    m_player.Step(0.6);
    // Twelve tokens came in and 2 are left, so 10 have been used up although the character's card
    // has not been shown.
    EXPECT_EQ(m_player.Count(ItemType::CharacterTokens, "tirlo_dris"), 2);
    // The first tap brings the card to its end, the next one leaves it.
    m_player.Tap("Frame/Tap", 0.1);
    EXPECT_EQ(m_player.GetText("reward-card(Copy)/Info"), "45 min");
    EXPECT_EQ(m_player.GetText("Frame/TapText"), "Tap to go on");

    // Nobody misses a new friend, however fast they tap.
    m_player.Tap("Frame/Tap", 2);
    EXPECT_FALSE(m_player.Find("reward-card(Copy)"));
    // This tap comes while the character's card is running and must not cut it short: the lock is
    // still there.
    m_player.Tap("Frame/Tap", 0.1);
    EXPECT_TRUE(m_player.IsShown("character-card(Copy)/Lock"));
    m_player.Step(6);
    EXPECT_EQ(m_player.GetText("Frame/Header/Title"), "Dris");
    EXPECT_TRUE(m_player.IsShown("character-power(Copy)/Description"));
    m_player.Tap("Frame/Tap");
    EXPECT_EQ(m_player.GetText("Frame/Header/Title"), "This is all yours");
    EXPECT_TRUE(m_player.IsShown("Summary/Right/character-card(Copy)/Unlocked"));
    m_player.Tap("Frame/Claim");
    EXPECT_FALSE(m_player.Get<PopupManager>().IsAnyPopupOpen());
}

TEST_F(RewardSceneTest, ManyRewardsAreNotShownTogether)
{
    // Two rewards end in a summary with a Claim button. Four of them close after the last card
    // without one.
    m_player.GetPopup<PopupRewardScene>().Open(
        {{ItemType::SoftCurrency, "", 100}, {ItemType::HardCurrency, "", 5}, {ItemType::PowerUp, "hammer", 1}, {ItemType::PowerUp, "rainbow", 1}});
    m_player.Step(1);
    // Each card takes two taps, one to finish it and one to go on, so eight close the scene. The
    // popup has to be open before each pair.
    for (int rewards = 0; rewards < 4; rewards++) {
        EXPECT_TRUE(m_player.Get<PopupManager>().IsAnyPopupOpen());
        m_player.Tap("Frame/Tap", 0.1);
        m_player.Tap("Frame/Tap", 0.1);
    }
    m_player.Step(1);
    EXPECT_FALSE(m_player.Get<PopupManager>().IsAnyPopupOpen());
}

TEST_F(RewardSceneTest, ANewLevelCountsUpAndPays)
{
    const int cost = m_player.Get<GameConfig>().GetPlayerProfileConfig().GetRequiredXpForNextLevel(1);
    // The 3 above the cost have to remain after the level is paid for.
    m_player.Give(ItemType::Experience, cost + 3);
    auto& scene = m_player.GetPopup<PopupLevelUpScene>();
    scene.Open();
    scene.LevelUpAndDepositRewards();
    EXPECT_EQ(m_player.Get<GameProgress>().GetPlayerLevel(), 2);
    EXPECT_EQ(m_player.Count(ItemType::Experience), 3);
    EXPECT_EQ(m_player.Count(ItemType::PowerUp, "hammer"), 1);
    // Once is enough.
    scene.LevelUpAndDepositRewards();
    EXPECT_EQ(m_player.Get<GameProgress>().GetPlayerLevel(), 2);
    m_player.Step(1);
    // The player is at level 2 already, but the icon still shows the old number and changes
    // between 1 and 2.2 seconds.
    EXPECT_EQ(m_player.GetText("level-icon(Copy)/Number"), "1");
    m_player.Step(1.2);
    EXPECT_EQ(m_player.GetText("level-icon(Copy)/Number"), "2");
    m_player.Step(2);
    m_player.GoToTheEnd();
    m_player.Tap("Frame/Claim");
    EXPECT_FALSE(m_player.Get<PopupManager>().IsAnyPopupOpen());
}

TEST_F(RewardSceneTest, ListShowsWhereThePlayerStands)
{
    auto& list = m_player.GetPopup<PopupLevelUpRewards>();
    list.Open({.currentLevel = 12});
    m_player.Step(1);
    const auto& view = *list.GetObject().GetInChildren<ScrollView>();
    const auto& rows = view.GetContent().GetObject().GetChildren();
    // The list begins with level 2, so level 12 is row 10, and the highest level is the number of
    // rows plus 1.
    const auto isShown = [&](int level, const char* part) { return rows[static_cast<std::size_t>(level - 2)]->Find(part)->IsActive(); };
    EXPECT_TRUE(isShown(12, "Done") && isShown(12, "Completed") && !isShown(12, "Current"));
    EXPECT_TRUE(isShown(13, "Current") && !isShown(13, "Done"));
    // Row 10 is scrolled to the edge of the view. With rows of equal height of which three fit,
    // the list can scroll by size - 3 rows in all.
    EXPECT_NEAR(view.GetNormalizedPosition().y, 10.0F / static_cast<float>(rows.size() - 3), 0.001F);
    EXPECT_EQ(m_player.GetText("Frame/Progress/Next/Number"), "13");
    const int highest = static_cast<int>(rows.size()) + 1;
    list.OnBackButtonPress();
    m_player.Step(1);

    auto& complete = m_player.GetPopup<PopupLevelUpRewards>();
    complete.Open({.currentLevel = highest});
    m_player.Step(1);
    EXPECT_FALSE(m_player.IsShown("Frame/Progress/Next"));
    complete.OnBackButtonPress();
    m_player.Step(1);

    // Several levels at once are taken together, and cannot be left.
    const PlayerProfileConfig& config = m_player.Get<GameConfig>().GetPlayerProfileConfig();
    // Enough for two levels, from 1 to 2 and from 2 to 3.
    m_player.Give(ItemType::Experience, config.GetRequiredXpForNextLevel(1) + config.GetRequiredXpForNextLevel(2));
    auto& claim = m_player.GetPopup<PopupLevelUpRewards>();
    claim.Open({.currentLevel = 1, .levelsToClaim = 2, .claimMode = true});
    m_player.Step(1);
    // In claim mode the back button must do nothing, unlike in the two lists above.
    claim.OnBackButtonPress();
    m_player.Step(1);
    EXPECT_TRUE(claim.IsOpened());
    EXPECT_EQ(claim.GetObject().GetInChildren<ScrollView>()->GetContent().GetObject().GetChildren().size(), 2U);
    // The claim has to go through without a connection too.
    m_player.orvel.isOnline = false;
    m_player.Tap("Claim");
    EXPECT_EQ(m_player.Get<GameProgress>().GetPlayerLevel(), 3);
    EXPECT_FALSE(m_player.Get<PopupManager>().IsAnyPopupOpen());
}

}
