/*
 * Drives a simulated player through the profile popup and what belongs to it: badge cards and
 * details, the choice of picture and name, the celebration of a badge and the news of unlocked
 * features. The tests set up state through the player's services, open a popup, let time run with
 * Step and then read texts and flags from the scene. Many expected texts are looked up by key
 * through Say, so they follow the wording that is loaded. The nickname decides what comes first: a
 * player without one is asked for it as soon as the profile opens.
 */
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "foundation/definitions/AvatarConfig.h"
#include "meta/badges/BadgeManager.h"
#include "meta/badges/BadgeScreens.h"
#include "meta/mailbox/MessageScreens.h"
#include "screens/profile/BadgeItemView.h"
#include "screens/profile/BadgeTierIndicator.h"
#include "screens/profile/PopupAvatarSelection.h"
#include "screens/profile/PopupBadgeDetail.h"
#include "screens/profile/PopupChooseName.h"
#include "screens/profile/PopupPlayerProfile.h"
#include "screens/profile/PopupUnlockFeature.h"
#include "services/IServiceScreens.h"
#include "services/Localization.h"
#include "tests/screens/GiftsTest.h"
#include "ui/bars/PlayerProfileEntryPoint.h"
#include "ui/bars/StatusBar.h"
#include <algorithm>
#include <gmock/gmock.h>

using namespace engine;

namespace zarn {

namespace {

// Who the player is, what he has mastered, and what is new to him.
class ProfileTest : public GiftsTest {
protected:
    std::string Say(const char* key) { return m_player.Get<Localization>().GetString(key); }
    // Gives null while no popup of that type is open, so it serves as a truth value as well as a
    // pointer.
    template <class T> T* FindOpened() { return m_player.Get<PopupManager>().GetOpenedPopup<T>(); }

    // m_player belongs to the base class and so exists before this initializer runs.
    BadgeManager& m_badges = m_player.Get<BadgeManager>();
};

}

TEST_F(ProfileTest, ListsBadgesByTheirLevelAndTellsOfThoseThatAreOpen)
{
    // Level 25 is won and 26 comes next, so a badge with unlockLevel 25 has to be open and one
    // with 26 locked.
    m_player.SetLevelReached(25);
    m_player.Get<NetworkManager>().GetConnection().SetLocalNickname("Otter");
    m_player.GetPopup<PopupPlayerProfile>().Open();
    m_player.Step(1);
    const std::vector<BadgeItemView*> cards = FindOpened<PopupPlayerProfile>()->GetObject().GetAllInChildren<BadgeItemView>();
    // A copy, so that sorting leaves the configuration alone. Badges with the same unlockLevel
    // keep their configured order, since the sort is stable.
    std::vector<const Badge*> badges = m_badges.GetConfig().GetAllBadges();
    std::ranges::stable_sort(badges, {}, &Badge::unlockLevel);
    // Ends the test on a mismatch, because the loop uses one index for both lists.
    ASSERT_EQ(cards.size(), badges.size());
    // The level that is played next opens its badge only when it is won.
    for (std::size_t i = 0; i < cards.size(); i++)
        EXPECT_EQ(cards[i]->GetObject().Find("Locked")->IsActive(), badges[i]->unlockLevel >= 26) << badges[i]->unlockLevel;

    // The last card has the highest unlockLevel and is still locked, so a click on it must open
    // nothing.
    cards.back()->GetObject().Get<Button>()->Click();
    m_player.Step(1);
    EXPECT_FALSE(FindOpened<PopupBadgeDetail>());
    cards.front()->GetObject().Get<Button>()->Click();
    m_player.Step(1);
    ASSERT_TRUE(FindOpened<PopupBadgeDetail>());
    EXPECT_EQ(FindOpened<PopupBadgeDetail>()->GetObject().Find("Frame/Header/Title")->Get<Text>()->GetText(), Say(badges.front()->titleKey.c_str()));
}

TEST_F(ProfileTest, TheChosenPictureIsShownAtOnce)
{
    // The status bar has to be there first: its profile entry point is one of the places checked
    // for the new picture.
    m_player.Get<PopupManager>().ShowStatusBarForScene(StatusBar::Buttons::MainHubHome, true);
    m_player.Get<NetworkManager>().GetConnection().SetLocalNickname("Otter");
    m_player.GetPopup<PopupPlayerProfile>().Open();
    m_player.Step(1);
    m_player.Tap("Frame/Avatar");
    ASSERT_TRUE(FindOpened<PopupAvatarSelection>());
    m_player.Tap("Friends/GrobHesk");
    EXPECT_FALSE(FindOpened<PopupAvatarSelection>());
    // The button in the scene is called GrobHesk, while the configuration and the saved progress
    // know the picture by the id grob_hesk.
    const ImageName picture = m_player.Get<AvatarConfig>().GetImage("grob_hesk");
    EXPECT_EQ(m_player.Find("Frame/Avatar/Portrait")->Get<Image>()->GetPicture(), picture);
    SceneObject& onTheMap = m_player.Get<PopupManager>().GetStatusBar().GetProfileEntryPoint().GetObject();
    EXPECT_EQ(onTheMap.Get<Image>("Unlocked/Avatar").GetPicture(), picture);
    EXPECT_EQ(m_player.Get<GameProgress>().GetPlayerAvatar(), "grob_hesk");
}

TEST_F(ProfileTest, ANewNameIsShownWithoutWaitingLongForTheServer)
{
    SilentOrvel orvel(m_player.stage.GetRuntime());
    Container own{&m_player.stage.GetServices()};
    // Replaces just Orvel for the request handler. Both orvel and own are locals that the handler
    // uses until the test ends.
    own.Offer<Orvel>(orvel);
    m_player.Get<ServerRequestHandler>().Inject(own);
    m_player.GetPopup<PopupPlayerProfile>().Open();
    m_player.Step(1);
    // Nobody opened this popup here: it came with the profile, since no nickname was set.
    ASSERT_TRUE(FindOpened<PopupChooseName>());
    const std::string name = FindOpened<PopupChooseName>()->GetName();
    // Together with the next Step this brackets the wait: the popup is still there after 1.5
    // seconds and gone after 3.
    m_player.Tap("SaveOnly/Save", 1.5);
    EXPECT_TRUE(FindOpened<PopupChooseName>());
    m_player.Step(1.5);
    EXPECT_FALSE(FindOpened<PopupChooseName>());
    EXPECT_EQ(m_player.GetText("PopupPlayerProfile(Copy)/Frame/Name/Text"), name);
}

TEST_F(ProfileTest, ANameFromTheServerKeepsWithinItsPlaceHoweverLongItIs)
{
    m_player.Get<NetworkManager>().GetConnection().SetLocalNickname(std::string(200, 'W'));
    m_player.GetPopup<PopupPlayerProfile>().Open();
    m_player.GetPopup<PopupChooseName>().Open();
    m_player.Step(1);
    // Both popups are open and have a Frame/Name/Text, so the path has to begin with the popup's
    // own name.
    for (const char* screen : {"PopupPlayerProfile(Copy)", "PopupChooseName(Copy)"}) {
        const Text& name = *m_player.Find(screen + std::string("/Frame/Name/Text"))->Get<Text>();
        EXPECT_LE(name.GetMeasuredSize().x, name.GetRoom().GetSize().x + 0.1F) << screen;
    }
}

TEST_F(ProfileTest, ABadgeTellsOfItsTiersUntilItIsMastered)
{
    const std::shared_ptr<const Badge> badge = m_badges.GetConfig().FindBadge(AchievementType::EnterPortal);
    // The level and the tier count from 0. The answer is a part of the tooltip, not the whole of
    // it.
    struct Case {
        int level;
        std::string progress;
        int tier;
        std::string answer;
    };
    const std::string master = Say("badge.tier.6.color") + Say("badge.info.master_level_reached");
    // The rows agree with tier = level / 3 and a numeral of level % 3 + 1: level 7 gives tier 2
    // and "II", level 14 gives tier 4 and "III". Level 15 is past the last goal, so a text takes
    // the place of the numbers. Naming Case in the first row is enough for the type of the list to
    // be deduced.
    for (const Case& c :
        {Case{0, "3/5", 0, "Wood I"}, {7, "3/45", 2, "Bronze II"}, {14, "3/200", 4, "Gold III"}, {15, Say("badge.maxed"), 5, master}}) {
        SCOPED_TRACE(c.level);
        // The value 3 is the number before the slash in the expected progress.
        const AchievementState reached{.id = static_cast<int>(badge->type), .level = c.level, .value = 3};
        auto& popup = m_player.GetPopup<PopupBadgeDetail>();
        popup.Open({.badge = badge, .badgeState = std::make_shared<BadgeState>(reached, badge), .unlocked = true});
        m_player.Step(1);
        EXPECT_EQ(m_player.GetText("Frame/Progression"), c.progress);
        EXPECT_EQ(m_player.IsShown("Frame/Reward"), c.level < 15);
        const std::vector<BadgeTierIndicator*> tiers = popup.GetObject().GetAllInChildren<BadgeTierIndicator>();
        ASSERT_EQ(tiers.size(), 6U);
        for (int tier = 0; tier < 6; tier++) {
            using enum BadgeTierIndicator::BadgeTierState;
            // With c.tier at 2, indicators 0 and 1 are completed, 2 is current and 3 to 5 are
            // still to come.
            EXPECT_EQ(tiers[static_cast<std::size_t>(tier)]->GetState(), tier < c.tier ? Completed : tier == c.tier ? Current : Upcoming) << tier;
        }
        // The scene counts tiers from 1, so index 5 is found as "Tiers/6".
        m_player.Tap("Tiers/" + std::to_string(c.tier + 1));
        EXPECT_THAT(m_player.GetText("Tooltip/Text"), testing::HasSubstr(c.answer));
        popup.Close();
        m_player.Step(1);
    }
}

TEST_F(ProfileTest, ABadgeFillsUpAndBeginsItsNextLevel)
{
    BadgeState& badge = *m_badges.GetOrCreateBadgeState(AchievementType::EnterPortal);
    // Eight is 5 for the first level and 3 of the 8 for the second, which is where the bar has to
    // end.
    badge.AddCount(8);
    m_player.Get<IServiceScreens>().Show(BadgeLevelUpScreen{.achievementType = AchievementType::EnterPortal, .highestSagaLevelNumberReached = 30});
    std::string progress;
    for (int i = 0; i < 60; i++) {
        m_player.Step(0.05);
        const std::string now = m_player.GetText("Frame/Progress/Values");
        // A value that stays for several steps is noted once. The steps are short so that none of
        // the numbers in between is missed.
        if (!progress.ends_with(now + " "))
            progress += now + " ";
    }
    EXPECT_EQ(progress, "0/5 1/5 2/5 3/5 4/5 5/5 3/8 ");
    EXPECT_EQ(badge.GetLevel(), 0) << "it only celebrates";
}

TEST_F(ProfileTest, LargeNumbersLeaveTheRoundEndsOfABadgesBarFree)
{
    m_player.SetLevelReached(25);
    m_player.Get<NetworkManager>().GetConnection().SetLocalNickname("Otter");
    m_badges.GetOrCreateBadgeState(AchievementType::SimpleDispose1)->ApplyLatestValues(13, 23000);
    m_player.GetPopup<PopupPlayerProfile>().Open();
    m_player.Step(1);
    // The first card has to be the badge changed above; the text expected below would not fit
    // another one.
    SceneObject& bar = *FindOpened<PopupPlayerProfile>()->GetObject().GetAllInChildren<BadgeItemView>().front()->GetObject().Find("Bar");
    const Text& values = *bar.Find("Values")->Get<Text>();
    EXPECT_EQ(values.GetText(), "23000/24000");
    EXPECT_LT(values.GetMeasuredSize().x, 0.85F * bar.Get<Element>()->GetSize().x);
}

TEST_F(ProfileTest, NewsSayWhatIsNew)
{
    // A null name means that the news has no Named part, and so its description is looked for
    // directly under Frame.
    struct Case {
        UnlockFeatureScreen news;
        const char* title;
        const char* name;
        const char* description;
    };
    // The Pinata row depends on this: it expects the message for a player who is offline.
    m_player.orvel.isOnline = false;
    for (const Case& c : {Case{{.feature = UnlockableFeature::Quests}, "feature.unlockedquests.title", nullptr, "feature.unlockedquests.message"},
             {{.feature = UnlockableFeature::Pinata}, "feature.unlockedpinata.title", nullptr, "feature.unlockedpinata.message_offline"},
             {{.feature = UnlockableFeature::Powerup_Hammer}, "popup.powerup.unlocked", "powerup.hammer.name", "popup.power.ups.try"},
             {{.achievementType = AchievementType::EnterPortal}, "badge.badge_unlocked", "badge.portal.title", "badge.portal.description"}}) {
        SCOPED_TRACE(c.title);
        m_player.Get<IServiceScreens>().Show(c.news);
        m_player.Step(1);
        EXPECT_EQ(m_player.GetText("Frame/Header/Title"), Say(c.title));
        EXPECT_EQ(m_player.IsShown("Frame/Named"), c.name != nullptr);
        if (c.name) {
            EXPECT_EQ(m_player.GetText("Frame/Named/Name"), Say(c.name));
        }
        EXPECT_EQ(m_player.GetText(c.name ? "Frame/Named/Description" : "Frame/Description"), Say(c.description));
        // Closes the news, so that the next row is not read from this one.
        m_player.Tap("Frame/Buttons/Accept");
        EXPECT_FALSE(FindOpened<PopupUnlockFeature>());
    }
}

}
