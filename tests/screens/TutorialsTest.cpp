/*
 * Drives three lessons through their popups: the chapter caption on the map, the first badge and
 * the choice of a premium pinata. The tests open a screen with the inherited m_player, step the
 * game so that it can react, then look at which popups are open and where the scene objects stand.
 * Where no step lies between an action and its check, the effect has to come within the call
 * itself. The pinata tests share the two helpers of the fixture, so a change in how the offers
 * open touches all of them.
 */
#include "engine/ui/Button.h"
#include "meta/badges/BadgeManager.h"
#include "meta/mailbox/MessageScreens.h"
#include "screens/gifts/PinataOfferButton.h"
#include "screens/gifts/PopupPinata.h"
#include "screens/gifts/PopupPinataOffers.h"
#include "screens/map/PopupChapterNavigation.h"
#include "screens/map/PopupMainHub.h"
#include "screens/tutorials/PopupBadgeUnlockTutorial.h"
#include "screens/tutorials/PopupChapterNaviTutorial.h"
#include "screens/tutorials/PopupPinataTutorialForceCollect.h"
#include "services/IServiceScreens.h"
#include "tests/screens/GiftsTest.h"
#include "ui/bars/MapMenuBar.h"
#include <algorithm>

using namespace engine;

namespace zarn {

namespace {

// What is taught on the map.
class TutorialsTest : public GiftsTest {
protected:
    // Gives null when no popup of this type is open, so the tests use it as a yes or no too.
    template <class T> T* GetOpened() { return m_player.Get<PopupManager>().GetOpenedPopup<T>(); }
    void OpenMap()
    {
        m_player.Get<PopupManager>().ShowMenuBar();
        m_player.Step(1);
        ASSERT_TRUE(GetOpened<PopupMainHub>());
    }
    void OpenOffers()
    {
        m_player.GetPopup<PopupPinataOffers>().Open();
        m_player.Step(1);
    }
};

}

TEST_F(TutorialsTest, TheMapGetsItsCaptionBackHoweverTheLessonCloses)
{
    m_player.SetLevelReached(21);
    enum class Way { Everything, Back, Caption };
    for (const Way way : {Way::Everything, Way::Back, Way::Caption}) {
        SCOPED_TRACE(static_cast<int>(way));
        // Each round opens the map afresh and looks up hub and caption again, because the round
        // before may have closed them.
        OpenMap();
        const Ref<PopupMainHub> hub = GetOpened<PopupMainHub>();
        const SceneObject* caption = hub->GetObject().Find("Chapter");
        ASSERT_TRUE(caption);
        // Taken before the lesson opens, as the lesson moves the caption in the scene tree and
        // must not move it on the screen.
        const Vec2 place = caption->GetWorldPosition();
        m_player.Get<IServiceScreens>().Show(ChapterNaviTutorialScreen());
        m_player.Step(1);
        ASSERT_TRUE(GetOpened<PopupChapterNaviTutorial>());
        // The lesson borrows the map's own caption: it hangs below the lesson's object while that
        // is open and below the hub's again afterwards.
        EXPECT_TRUE(caption->IsBelow(GetOpened<PopupChapterNaviTutorial>()->GetObject())) << "it stands out of the dark";
        EXPECT_NEAR(Distance(caption->GetWorldPosition(), place), 0, 0.01);
        if (way == Way::Everything)
            m_player.Get<PopupManager>().CloseAllPopups();
        else if (way == Way::Back)
            GetOpened<PopupChapterNaviTutorial>()->OnBackButtonPress();
        else
            m_player.Tap("Chapter", 0.05);
        // Checked before the next step: the caption has to be back as soon as the lesson is told
        // to close, not some frames later. The hub is held in a Ref as it is still needed here
        // after CloseAllPopups.
        EXPECT_TRUE(caption->IsBelow(hub->GetObject()));
        m_player.Step(1);
        EXPECT_FALSE(GetOpened<PopupChapterNaviTutorial>());
        // Tapping the caption is what the lesson teaches, so that way alone leads on to the
        // chapter navigation.
        EXPECT_EQ(GetOpened<PopupChapterNavigation>() != nullptr, way == Way::Caption);
    }
}

TEST_F(TutorialsTest, TheFirstBadgeIsHandedOver)
{
    const auto& badges = m_player.Get<BadgeManager>();
    const AchievementType type = badges.GetConfig().GetAllBadges().front()->type;
    // Declared outside the callback, which fills it by reference while the popup closes; it stays
    // null if the item is never detached.
    Ref<SceneObject> badge;
    m_player.Get<IServiceScreens>().Show(BadgeUnlockTutorialScreen{.badgeViewData = {badges.GetConfig().FindBadge(type), nullptr, true},
        .onBadgeItemDetached = {m_player.Get<PopupManager>(), [&](SceneObject& item, Vec2) { badge = &item; }}});
    m_player.Step(1);
    m_player.Tap("Frame/Continue");
    EXPECT_FALSE(GetOpened<PopupBadgeUnlockTutorial>());
    ASSERT_TRUE(badge);
    EXPECT_TRUE(badge->IsActive()) << "it outlives its screen";
}

TEST_F(TutorialsTest, ThePremiumPinataIsShownUntilThePlayerHasLookedAtOne)
{
    m_player.SetLevelReached(43);
    // This key differs from the one read at the end, which the lesson itself has to set.
    m_player.Get<IUserPrefs>().SetInt("pinata_tutorial_shown_2", 1);
    m_player.Give(ItemType::HardCurrency, 1000);
    OpenOffers();
    ASSERT_TRUE(GetOpened<PopupPinataTutorialForceCollect>());
    const auto offers = m_player.Get<PopupManager>().GetPopupRoot().GetAllInChildren<PinataOfferButton>();
    const auto premium = std::ranges::find_if(
        offers, [](const PinataOfferButton* offer) { return offer->GetOffer().pinata.category == LootTableCategory::Premium; });
    // Stops here when there is no premium offer, since the iterator is dereferenced next.
    ASSERT_NE(premium, offers.end());
    EXPECT_NEAR(Distance(m_player.Find("SelectArrow")->GetWorldPosition(), (*premium)->GetArrowTarget().GetWorldCenter()), 0, 0.01);
    // Who leaves again has learned nothing.
    GetOpened<PopupPinataOffers>()->Close();
    m_player.Step(1);
    EXPECT_FALSE(GetOpened<PopupPinataTutorialForceCollect>());
    OpenOffers();
    ASSERT_TRUE(GetOpened<PopupPinataTutorialForceCollect>());
    // Clicks the button component directly instead of tapping on the screen. Choosing the offer is
    // what counts as having looked: it ends the lesson and stores the flag, which closing the
    // offers did not do.
    m_player.Find("premium-pinata-offer(Copy)")->Get<Button>()->Click();
    m_player.Step(1);
    ASSERT_TRUE(GetOpened<PopupPinata>());
    EXPECT_FALSE(GetOpened<PopupPinataTutorialForceCollect>());
    EXPECT_EQ(m_player.Get<IUserPrefs>().GetInt("premium_pinata_tutorial_shown_1"), 1);
}

TEST_F(TutorialsTest, AForcedChoiceGivesTheOtherOffersBack)
{
    m_player.SetLevelReached(43);
    m_player.Give(ItemType::HardCurrency, 1000);
    OpenOffers();
    const auto offers = GetOpened<PopupPinataOffers>()->GetObject().GetAllInChildren<PinataOfferButton>();
    // Counts the offers that can be pressed at this moment. The pointers were collected once, so
    // the offers popup has to stay open between the counts.
    const auto countChoices
        = [&] { return std::ranges::count_if(offers, [](const PinataOfferButton* offer) { return offer->GetOfferButton().IsInteractable(); }); };
    const auto all = countChoices();
    m_player.GetPopup<PopupPinataTutorialForceCollect>().Open({.pinataCategory = LootTableCategory::Premium});
    m_player.Step(0.5);
    EXPECT_EQ(countChoices(), 1);
    GetOpened<PopupPinataTutorialForceCollect>()->Close();
    m_player.Step(0.5);
    EXPECT_EQ(countChoices(), all);
    // Without this the test would prove nothing: with a single offer, the count would be 1 before,
    // during and after the lesson.
    EXPECT_GT(all, 1);
}

TEST_F(TutorialsTest, AForcedPlayerIsLedFromTheMenuToThePrice)
{
    using State = PopupPinataTutorialForceCollect::State;
    m_player.SetLevelReached(43);
    m_player.Give(ItemType::HardCurrency, 1000);
    // Compares the whole picture at once. The names of the shown blockers are joined in the order
    // of the list, so Full and NarrowLower together give "FullNarrowLower", and a blocker too many
    // fails just like one too few.
    const auto expect = [this](const char* arrow, const std::string& blockers) {
        std::string blocked;
        for (const char* blocker : {"Full", "Upper", "Lower", "NarrowLower"})
            if (m_player.IsShown(blocker))
                blocked += blocker;
        EXPECT_EQ(blocked, blockers);
        // Exactly the named arrow may be shown; the other two must be hidden.
        for (const char* other : {"SelectArrow", "PurchaseArrow", "PinataButtonArrow"})
            EXPECT_EQ(m_player.IsShown(other), std::string_view(other) == arrow) << other;
    };
    // Opened while the offers are still closed, so the lesson starts at the menu button. The same
    // popup then follows the player: opening the offers, choosing one and paying each move it on
    // without another Open.
    m_player.GetPopup<PopupPinataTutorialForceCollect>().Open({.state = State::Menu, .pinataCategory = LootTableCategory::Premium});
    m_player.Step(0.2);
    expect("PinataButtonArrow", "FullNarrowLower");
    OpenOffers();
    expect("SelectArrow", "UpperLower");
    m_player.Find("premium-pinata-offer(Copy)")->Get<Button>()->Click();
    m_player.Step(1);
    ASSERT_TRUE(GetOpened<PopupPinata>());
    expect("PurchaseArrow", "Lower");
    // Paying is the last step: it closes the lesson and takes hard currency, which leaves less
    // than the 1000 given above.
    m_player.Tap("PriceButton");
    EXPECT_FALSE(GetOpened<PopupPinataTutorialForceCollect>());
    EXPECT_LT(m_player.Count(ItemType::HardCurrency), 1000) << "it was bought";
}

TEST_F(TutorialsTest, AnArrowNeedsAnOfferToPointAt)
{
    m_player.SetLevelReached(43);
    int learned = 0;
    // Counts how often the lesson reports its end to whoever opened it.
    const Callback<> onClose{m_player.Get<PopupManager>(), [&learned] { learned++; }};
    const auto point = [&] {
        m_player.GetPopup<PopupPinataTutorialForceCollect>().Open(
            {.pinataCategory = LootTableCategory::Premium, .forceSelection = false, .onClose = onClose});
    };
    // No offers are open yet, so there is nothing to point at. The lesson must not stay open, and
    // it must not report an end either, or the caller would take it as learned.
    point();
    m_player.Step(0.2);
    EXPECT_FALSE(GetOpened<PopupPinataTutorialForceCollect>());
    EXPECT_EQ(learned, 0);

    OpenOffers();
    // No step follows, so the arrow has to be in place when Open returns.
    point();
    const Vec2 offer = m_player.Find("premium-pinata-offer(Copy)")->Get<PinataOfferButton>()->GetArrowTarget().GetWorldCenter();
    EXPECT_NEAR(Distance(m_player.Find("SelectArrow")->GetWorldPosition(), offer), 0, 0.01) << "from its first frame on";
    GetOpened<PopupPinataTutorialForceCollect>()->Close();
    // Read straight after Close: the callback runs within the call, and once.
    EXPECT_EQ(learned, 1);
}

}
