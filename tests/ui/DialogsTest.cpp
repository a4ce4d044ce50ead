/*
 * Plays through dialogs of the installed game as a player would: a test opens a screen, taps
 * buttons by name and steps time until the animations are done. Results are read from the popup
 * manager, the inventory, the profile and the objects inside a popup. Several tests change the
 * build config to see which offers appear once an address is known. The last two test a
 * leaderboard row and the tutorial hand without opening a dialog.
 */
#include "app/CoreInstaller.h"
#include "engine/Stage.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "meta/mailbox/MessageScreens.h"
#include "screens/events/LeaderboardItem.h"
#include "screens/profile/PopupChooseName.h"
#include "screens/profile/PopupPlayerProfile.h"
#include "screens/tutorials/Tutorials.h"
#include "services/BuildConfig.h"
#include "services/IServiceScreens.h"
#include "services/NetworkManager.h"
#include "tests/Folders.h"
#include "ui/dialogs/PopupCredits.h"
#include "ui/dialogs/PopupFacebookConnect.h"
#include "ui/dialogs/PopupGenericChoice.h"
#include "ui/dialogs/PopupGenericMessage.h"
#include "ui/dialogs/PopupSettings.h"
#include "ui/popups/PopupManager.h"
#include <gtest/gtest.h>

using namespace engine;

namespace zarn {
namespace {

class DialogsTest : public testing::Test {
protected:
    DialogsTest()
    {
        CoreInstaller::Install(m_stage, CONTENT_FOLDER);
        m_manager = &m_services.Get<PopupManager>();
        Step(0.1);
    }

    // The 0.001 keeps rounding in the sum from adding a step: 0.1 seconds take two steps of 0.05,
    // as the third would start at about 0.1, which is not below 0.099.
    void Step(double seconds)
    {
        for (double passed = 0; passed < seconds - 0.001; passed += 0.05)
            m_stage.GetRuntime().Step(0.05);
    }
    // The second after the tap lets popups finish opening or closing before a test looks at them.
    void Tap(std::string_view button)
    {
        m_stage.GetInput().TapButton(button);
        Step(1);
    }

    Stage m_stage{{.title = "Test", .width = 270, .height = 480, .headless = true}, CONTENT_FOLDER};
    Container& m_services = m_stage.GetServices();
    PopupManager* m_manager = nullptr;
};

}

TEST_F(DialogsTest, RatingIsAnsweredOnce)
{
    std::string answers;
    const auto ask = [&] {
        // The callback appends to the string instead of setting it, so an answer given twice would
        // show up as a repeated word.
        m_services.Get<IServiceScreens>().Show(RateUsScreen{.rateAction = {*m_manager, [&](bool wants) { answers += wants ? "yes " : "no "; }}});
        Step(1);
    };
    ask();
    Tap("Accept");
    EXPECT_EQ(answers, "yes ");
    ask();
    Tap("Cancel");
    EXPECT_EQ(answers, "yes no ");
}

// Reset must ask first. Cancel leaves the 12 gems in place, and only Accept empties the inventory
// and closes the settings with it.
TEST_F(DialogsTest, NobodyLosesEverythingByOneTap)
{
    auto& inventory = m_services.Get<ZarnInventory>();
    inventory.Apply<InventoryDepositOperation>("test", ItemType::HardCurrency, 12);
    m_manager->GetPopup<PopupSettings>().Open();
    Step(1);
    Tap("Reset");
    EXPECT_TRUE(m_manager->IsPopupOpen<PopupGenericChoice>());
    Tap("Cancel");
    EXPECT_EQ(inventory.GetHardCurrency(), 12);
    Tap("Reset");
    Tap("Accept");
    EXPECT_EQ(inventory.GetHardCurrency(), 0);
    EXPECT_FALSE(m_manager->IsPopupOpen<PopupSettings>());
}

TEST_F(DialogsTest, LeadsNowhereWithoutAnAddress)
{
    // Opens the settings anew on each call and returns the names of the active buttons in the
    // order of the list, each followed by a space. Closing them at the end lets the next call see
    // a changed config.
    const auto getLinks = [this] {
        std::string links;
        auto& settings = m_manager->GetPopup<PopupSettings>();
        settings.Open();
        for (const char* button : {"Buttons/Support", "Buttons/Privacy", "Buttons/Update", "Facebook"})
            if (settings.GetObject().Find(std::string("Frame/") + button)->IsActive())
                links += std::string(button) + " ";
        Step(1);
        settings.Close();
        Step(1);
        return links;
    };
    EXPECT_EQ(getLinks(), "") << "there is neither a backend nor a social network";
    auto& build = m_services.Get<BuildConfig>();
    build.supportURL = "https://example.com/help";
    build.orvelServer = "https://example.com/";
    build.newestBuildURL = "https://example.com/newest";
    // Facebook is still absent, since the addresses set above bring no social network.
    EXPECT_EQ(getLinks(), "Buttons/Support Buttons/Privacy Buttons/Update ");
}

TEST_F(DialogsTest, PlayersHaveANameWithoutAGameServer)
{
    const PlayerProfile& profile = m_services.Get<NetworkManager>().GetConnection().GetProfile();
    auto& popup = m_manager->GetPopup<PopupPlayerProfile>();
    popup.Open();
    Step(1.5);
    ASSERT_TRUE(m_manager->IsPopupOpen<PopupChooseName>()) << "nobody has to find out how";
    // Nothing is typed before saving, so the popup has to offer a usable name of its own.
    Tap("SaveOnly/Save");
    EXPECT_TRUE(profile.HasNickname());
    EXPECT_EQ(popup.GetObject().Find("Frame/Name/Text")->Get<Text>()->GetText(), profile.nickname);

    // With a game server configured, a new name needs a connection, and the tap must lead to a
    // message instead of the name popup.
    m_services.Get<BuildConfig>().gameServers["dev"] = "https://example.com/";
    Tap("Frame/Name");
    EXPECT_TRUE(m_manager->IsPopupOpen<PopupGenericMessage>()) << "the name has to wait for the network";
}

TEST_F(DialogsTest, CreditsRollUntilThePlayerIsInAHurry)
{
    m_manager->GetPopup<PopupSettings>().Open();
    Step(1);
    Tap("Credits");
    ASSERT_TRUE(m_manager->IsPopupOpen<PopupCredits>());
    // A full minute must not be enough to end the credits when nobody touches them.
    Step(60);
    EXPECT_TRUE(m_manager->IsPopupOpen<PopupCredits>());
    Tap("Roll");
    // After the tap they have this time, plus the second inside Tap, to reach their end and close
    // by themselves.
    Step(15);
    EXPECT_FALSE(m_manager->IsPopupOpen<PopupCredits>());
}

TEST_F(DialogsTest, SocialLoginTellsItsRewardAndWaitsForTheNetwork)
{
    m_services.Get<IServiceScreens>().Show(FacebookConnectScreen());
    Step(1);
    SceneObject& frame = *m_manager->GetOpenedPopup<PopupFacebookConnect>()->GetObject().Find("Frame");
    EXPECT_EQ(frame.Find("Rewards/Lives/Text")->Get<Text>()->GetText(), "+3");
    EXPECT_EQ(frame.Find("Rewards/Gems/Text")->Get<Text>()->GetText(), "+20");
    EXPECT_TRUE(frame.Find("Link/Connect")->IsActive());
    EXPECT_FALSE(frame.Find("Link/Disconnect")->IsActive());
    // The button can't be pressed while there is no network, although the rewards are already
    // shown.
    EXPECT_FALSE(frame.Find("Link")->Get<Button>()->IsInteractable());
    EXPECT_FALSE(frame.Find("Privacy")->IsActive()) << "its page has no address";
}

TEST_F(DialogsTest, RankingShowsWhatIsKnownOfAPlayer)
{
    auto& row = m_stage.GetTemplates().Create<LeaderboardItem>(TemplateName("ui/leaderboard-row"), m_manager->GetPopupRoot());
    SceneObject& object = row.GetObject();
    row.SetPlayerName("<b>Otter");
    // Only the name is set so far, and parts whose value isn't known must stay hidden rather than
    // show a placeholder.
    EXPECT_FALSE(object.Find("Rank")->IsActive() || object.Find("Trophies")->IsActive() || object.Find("Rewards/First")->IsActive());
    row.SetPosition(4);
    row.SetTrophyAmount(1250);
    EXPECT_EQ(object.Find("Rank")->Get<Text>()->GetText(), "#4");
    EXPECT_EQ(object.Find("Trophies/Amount")->Get<Text>()->GetText(), "1,250");

    const LogCapture log;
    // A reward without an icon is reported and must not use up a slot, so three more still fit.
    row.AddReward({.type = ItemType::PowerUp, .id = "spoon", .amount = 1});
    EXPECT_TRUE(log.Has(LogLevel::Error, "Icon for PowerUp 'spoon' reward not found"));
    EXPECT_FALSE(object.Find("Rewards/First")->IsActive());
    for (int reward = 0; reward < 3; reward++)
        row.AddReward({.type = ItemType::HardCurrency, .amount = 10 + reward});
    // The three rewards have amounts 10, 11 and 12 and fill the row. The fourth is refused with an
    // error, and the third slot keeps its 12.
    EXPECT_FALSE(log.Has(LogLevel::Error, "Not enough leaderboard reward slots"));
    row.AddReward({.type = ItemType::HardCurrency, .amount = 1});
    EXPECT_TRUE(log.Has(LogLevel::Error, "Not enough leaderboard reward slots"));
    EXPECT_EQ(object.Find("Rewards/Third/Amount")->Get<Text>()->GetText(), "12");
}

// At x = -3 and x = 0 the hand keeps its scale of 1, and at x = 3 it is mirrored to -1, so that it
// reaches in from the side with more room. The flag passed as true turns it by -90 degrees
// instead.
TEST_F(DialogsTest, HandPointsFromTheRoomierSide)
{
    auto& tutorials = *m_manager->GetPopupRoot().GetInChildren<Tutorials>();
    // Clears any pointer that is already there, so the search by name below finds the one this
    // test asked for.
    tutorials.HideUIPointer();
    SceneObject& root = m_manager->GetPopupRoot();
    SceneObject& thing = root.AddChild("Thing");
    for (const auto& [x, side] : {std::pair(-3.0F, 1.0F), std::pair(0.0F, 1.0F), std::pair(3.0F, -1.0F)}) {
        thing.SetWorldPosition({x, 2});
        tutorials.PointAtUIObject(thing, false);
        const SceneObject& hand = *root.Find("pointer(Copy)");
        EXPECT_FLOAT_EQ(hand.GetWorldPosition().x, x);
        EXPECT_FLOAT_EQ(hand.GetScale().x, side);
    }
    thing.SetWorldPosition({0, 2});
    tutorials.PointAtUIObject(thing, true);
    EXPECT_FLOAT_EQ(root.Find("pointer(Copy)")->GetRotation(), -90);
    tutorials.HideUIPointer();
    // The pointer is looked for only after a short step, which gives its removal time to take
    // effect.
    Step(0.1);
    EXPECT_FALSE(root.Find("pointer(Copy)"));
}

}
