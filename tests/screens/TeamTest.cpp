/*
 * Drives the character screens as a player would, by tapping named objects and stepping the game,
 * then compares what is shown with what CharacterDatabase holds. The fixture opens the collection
 * from the map's menu bar and finds its cards by their place in the list; the tests go on from a
 * card to the unlock or detail popup. Expected prices and costs are read from the character
 * configurations, so the tests hold when those numbers change. The last test runs a tutorial from
 * its mailbox message to its end.
 */
#include "engine/ui/Element.h"
#include "meta/mailbox/Mailbox.h"
#include "screens/team/PopupCharacterCollection.h"
#include "screens/team/PopupCharacterDetail.h"
#include "screens/team/PopupCharacterUnlock.h"
#include "screens/tutorials/PopupTutorial.h"
#include "screens/tutorials/Tutorials.h"
#include "tests/screens/GiftsTest.h"
#include "ui/bars/MapMenuBar.h"
#include "ui/widgets/ScrollList.h"

using namespace engine;

namespace zarn {

namespace {

// A player who looks at the characters.
class TeamTest : public GiftsTest {
protected:
    // The menu bar has to be set up first, as OpenCollection and the lesson both go through it.
    TeamTest() { m_player.Get<PopupManager>().InitializeAndShowStatusBarAndMapMenuBar(); }

    void OpenCollection()
    {
        m_player.Get<PopupManager>().GetMapMenuBar().OpenCharactersMenu();
        m_player.Step(1);
    }
    // Gives null when no such popup is open, so tests assert it before relying on it.
    template <class T> T* GetOpened() { return m_player.Get<PopupManager>().GetOpenedPopup<T>(); }
    // Looked up anew at each call, so after a change of tab it gives the cards of the new one. The
    // last card has no character behind it.
    const std::vector<std::unique_ptr<SceneObject>>& GetCards() { return m_player.Find("Cards/View/Rows")->GetChildren(); }
    void TapCard(std::size_t number)
    {
        // The tap goes to a point on the screen, so the card must first be scrolled into view.
        m_player.Find("Cards")->Get<ScrollList>()->Reveal(*GetCards()[number]);
        m_player.stage.GetInput().Tap(GetCards()[number]->Get<Element>()->GetWorldCenter());
        m_player.Step(1);
    }
    // The text has the form "owned/needed". Needed is the unlock price for somebody locked and the
    // cost of the next level for a friend.
    std::string GetTokensOnCard(std::size_t number) { return GetCards()[number]->Get<Text>("Progress/Counter").GetText(); }
    CharacterDatabase& GetCharacters() { return m_player.Get<CharacterDatabase>(); }
    // The id must exist in the database, as the result is dereferenced at once.
    const CharacterConfig& GetCharacter(const char* id) { return *GetCharacters().FindById(id); }
};

}

TEST_F(TeamTest, EachPeopleHasItsTab)
{
    OpenCollection();
    // One more stands for those to come.
    ASSERT_EQ(GetCards().size(), GetCharacters().GetTirloCharacters().size() + 1);
    // The first card is a friend the player already has, the second somebody still locked; the
    // tests below count on this order.
    EXPECT_TRUE(GetCards()[0]->Find("Level")->IsActive());
    EXPECT_TRUE(GetCards()[1]->Find("Lock")->IsActive());

    m_player.Tap("Tabs/Grobs");
    EXPECT_EQ(GetTokensOnCard(0), "0/" + std::to_string(GetCharacters().GetGrobCharacters()[0]->GetUnlockPrice()));
    EXPECT_FALSE(m_player.IsShown("OpenTabs/Tirlos"));
    // The open tab cannot be switched off.
    m_player.Tap("Tabs/Grobs");
    EXPECT_TRUE(m_player.IsShown("OpenTabs/Grobs"));
    EXPECT_EQ(GetCards().size(), GetCharacters().GetGrobCharacters().size() + 1);
}

TEST_F(TeamTest, SomebodyNewIsInvitedWithTokens)
{
    const CharacterConfig& dris = GetCharacter("tirlo_dris");
    OpenCollection();
    TapCard(1);
    ASSERT_TRUE(GetOpened<PopupCharacterUnlock>());
    EXPECT_TRUE(m_player.IsShown("Frame/Hint"));
    EXPECT_FALSE(m_player.IsShown("Frame/Unlock"));
    m_player.Tap("Frame/Close");

    // Two tokens more than the price, so that exactly 2 must be left after paying.
    m_player.Give(ItemType::CharacterTokens, dris.GetUnlockPrice() + 2, "tirlo_dris");
    TapCard(1);
    // Steps only a tenth of a second, so that the popup is still there for the second tap.
    m_player.Tap("Frame/Unlock", 0.1);
    // Paid and there at once; a second tap pays nothing.
    EXPECT_EQ(GetCharacters().GetCharacterLevel("tirlo_dris"), 1);
    m_player.TapAnyway("Frame/Unlock", 0.1);
    EXPECT_EQ(GetCharacters().GetTokens("tirlo_dris"), 2);
    EXPECT_EQ(GetCharacters().GetActiveLeftCharacter(), "tirlo_dris");
    EXPECT_FALSE(GetCards()[1]->Find("Lock")->IsActive());
    // Now that she is unlocked, the number after the slash changes from the unlock price to the
    // cost of leaving level 1.
    EXPECT_EQ(GetTokensOnCard(1), "2/" + std::to_string(dris.GetLevelConfig(1).UpgradeCost));
    m_player.Step(2);
    EXPECT_FALSE(GetOpened<PopupCharacterUnlock>());
}

TEST_F(TeamTest, PageShowsHowAFriendGrows)
{
    const CharacterConfig& kavu = GetCharacter("tirlo_kavu");
    const int cost = kavu.GetLevelConfig(1).UpgradeCost;
    // The counter on the page stops at the cost: with 3 tokens more than needed it still shows
    // cost/cost. The card shows what is really owned, "3/" and the next cost after the upgrade.
    const std::string full = std::to_string(cost) + "/" + std::to_string(cost);
    m_player.Give(ItemType::CharacterTokens, cost + 3, "tirlo_kavu");
    OpenCollection();
    TapCard(0);
    ASSERT_TRUE(GetOpened<PopupCharacterDetail>());
    EXPECT_EQ(m_player.GetText("Frame/Ribbon/Name"), "Kavu");
    EXPECT_EQ(m_player.GetText("Frame/Progress/Counter"), full);
    // The figure has taken the place of the picture.
    EXPECT_FALSE(m_player.IsShown("Character/Picture"));
    EXPECT_TRUE(m_player.IsShown("Character/Figure/kavu-screen(Copy)"));

    m_player.Tap("UpgradeButton", 0.1);
    m_player.TapAnyway("UpgradeButton", 0.1);
    EXPECT_EQ(GetCharacters().GetCharacterLevel("tirlo_kavu"), 2);
    EXPECT_EQ(GetCharacters().GetTokens("tirlo_kavu"), 3);
    EXPECT_EQ(m_player.GetText("Frame/Level/Number"), "2");
    EXPECT_EQ(GetTokensOnCard(0), "3/" + std::to_string(kavu.GetLevelConfig(2).UpgradeCost));
    m_player.Tap("Frame/Close");

    // The page is closed before the level is set and opened again afterwards, so it is built for
    // the highest level, where there is nothing left to buy.
    GetCharacters().CheatSetCharacterLevel("tirlo_kavu", kavu.GetMaxLevel());
    TapCard(0);
    EXPECT_EQ(m_player.GetText("Frame/Progress/Counter"), "MAX");
    EXPECT_FALSE(m_player.IsShown("Frame/UpgradeButton"));
}

TEST_F(TeamTest, SomebodyWonElsewhereIsGreetedInTheCollection)
{
    // Opened directly with an id instead of through the menu bar; the id says whom to greet. Input
    // is locked after one second and free again by 2.5.
    m_player.GetPopup<PopupCharacterCollection>().Open("tirlo_kavu");
    m_player.Step(1);
    EXPECT_TRUE(m_player.Get<PopupManager>().IsInputLocked());
    EXPECT_TRUE(GetCards()[0]->Find("card-sparkle(Copy)"));
    m_player.Step(1.5);
    EXPECT_FALSE(m_player.Get<PopupManager>().IsInputLocked());
}

TEST_F(TeamTest, LessonLeadsToAFriendsPage)
{
    auto& mailbox = m_player.Get<Mailbox>();
    // The lesson is bound to this message and removes it only at its end, so the test has to put
    // one there before it begins the routine.
    mailbox.AddMessage<Mailbox::PersistentMessage>(Mailbox::ID_TUTORIAL, "character_upgrade", 0, MessageImportance::Mandatory);
    auto& tutorials = *m_player.Get<PopupManager>().GetMapMenuBar().GetObject().Get<Tutorials>();
    tutorials.BeginRoutine(tutorials.CoCharacterUpgradeTutorial(mailbox.GetMessage(Mailbox::ID_TUTORIAL)));
    m_player.Step(2);
    ASSERT_TRUE(GetOpened<PopupTutorial>());
    const SceneObject* pointer = m_player.Find("pointer(Copy)");
    ASSERT_TRUE(pointer);
    // The pointer must lie exactly on the center of the first card, the friend whose page comes
    // next.
    EXPECT_EQ(pointer->GetWorldPosition(), GetCards()[0]->Get<Element>()->GetWorldCenter());

    // The back button takes the lesson a step further instead of ending it: the first press opens
    // the friend's page, with pointer and message still there, and the second finishes and clears
    // both.
    GetOpened<PopupTutorial>()->OnBackButtonPress();
    m_player.Step(2);
    ASSERT_TRUE(GetOpened<PopupCharacterDetail>());
    EXPECT_TRUE(m_player.Find("pointer(Copy)"));
    EXPECT_TRUE(mailbox.GetMessage(Mailbox::ID_TUTORIAL));
    GetOpened<PopupTutorial>()->OnBackButtonPress();
    m_player.Step(1);
    EXPECT_FALSE(m_player.Find("pointer(Copy)"));
    EXPECT_FALSE(mailbox.GetMessage(Mailbox::ID_TUTORIAL));
}

}
