/*
 * Runs message handlers against real player services and checks which screens they open, how long
 * their routines last and when a message counts as read. The fixture's factory picks a handler by
 * message id, the handler's routine opens a screen, and closing that screen plus one frame lets
 * the routine go on. Handle passes in a message that is not in the mailbox; tests about reading
 * add theirs to the mailbox and begin the routine themselves.
 */
#include "engine/core/Log.h"
#include "engine/core/TemporaryFolder.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/SceneTree.h"
#include "meta/gacha/PinataMessageHandler.h"
#include "meta/mailbox/MailboxConsumer.h"
#include "meta/mailbox/MessageHandler.h"
#include "meta/mailbox/MessageHandlerFactory.h"
#include "meta/mailbox/MessageScreens.h"
#include "meta/offers/OfferMessageHandler.h"
#include "meta/offers/TargetedOffer.h"
#include "tests/services/PlayerServices.h"
#include <gtest/gtest.h>

namespace zarn {

namespace {

class TestTutorials : public ITutorialManager {
public:
    TutorialGift GetTutorialGift(std::string_view tutorialId) const override
    {
        // Just "hammer" has a gift. The count of 0 stands for a tutorial without one, and the
        // table below expects no screen for it.
        return tutorialId == "hammer" ? TutorialGift{PowerUp::Hammer, 2} : TutorialGift{PowerUp::Rainbow, 0};
    }
    bool GetStarPinataEarnedShown() const override { return m_isShown; }
    void SetStarPinataEarnedShown(bool isShown) override { m_isShown = isShown; }

private:
    bool m_isShown = false;
};

// Holds what one handled message needs. The order of the members matters: m_player is built from
// the folder's path and m_factory from m_player's services, so both must come after what they use.
class MessageHandlersTest : public testing::Test {
protected:
    MessageHandlersTest()
        : m_player(m_folder.GetPath())
        , m_factory(m_player.services)
    {
        m_player.services.Offer<ITutorialManager>(m_tutorials);
        m_player.levels->LoadLocalData();
    }

    // Begin runs the routine up to its first wait at once, so callers can look at the open screens
    // without a step. Assigning m_handler destroys the handler before it, which is why the tests
    // let a waiting routine end before they call this again.
    void Handle(const char* id, const char* content)
    {
        m_handler = m_factory.Create(id);
        const auto message = std::make_shared<Mailbox::PersistentMessage>(id, content, 1, MessageImportance::Mandatory);
        m_handling = m_player.runtime.GetRoutines().Begin(m_handler->HandleMessage(message));
    }
    // The routine notices the closed screen in the next frame, hence the step.
    void CloseScreen()
    {
        m_player.screens.CloseFirst();
        m_player.Step();
    }

    const engine::LogCapture m_log;
    const engine::TemporaryFolder m_folder;
    PlayerServices m_player;
    TestTutorials m_tutorials;
    MessageHandlerFactoryImplementation m_factory;
    std::unique_ptr<MessageHandler> m_handler;
    engine::RoutineHandle m_handling;
};

}

TEST_F(MessageHandlersTest, EachMessageLeadsToItsScreenOrToNone)
{
    struct Case {
        const char* id;
        const char* content;
        const std::type_info* screen;
    };
    // The cases share one fixture, so their order counts: star_pinata appears twice, and the same
    // message that opens its screen the first time leads to none the second time. A null screen
    // means that the routine must end at once.
    for (const Case& c : {
             Case{"feature", "Quests", &typeid(UnlockFeatureScreen)},
             Case{"feature", "ChapterMenu", &typeid(ChapterNaviTutorialScreen)},
             Case{"feature", "Win_Streak", nullptr},
             Case{"feature", "no such feature", nullptr},
             Case{"badge_unlock", "EnterPortal", &typeid(UnlockFeatureScreen)},
             Case{"badge_unlock", "no such badge", nullptr},
             Case{"level_tutorial_complete", "hammer", &typeid(PowerUpGiftScreen)},
             Case{"level_tutorial_complete", "a tutorial without a gift", nullptr},
             Case{"tutorial", "star_pinata", &typeid(StarPinataInfoScreen)},
             Case{"tutorial", "star_pinata", nullptr},
             Case{"tutorial", "no such lesson", nullptr},
             Case{"facebook_connection", "", &typeid(FacebookConnectScreen)},
         }) {
        Handle(c.id, c.content);
        EXPECT_EQ(m_handling.IsRunning(), c.screen != nullptr) << c.id << " " << c.content;
        // Stops the test on a wrong count, because GetFirstType and CloseScreen below need an open
        // screen.
        ASSERT_EQ(m_player.screens.GetOpenCount(), c.screen ? 1u : 0u) << c.id << " " << c.content;
        if (!c.screen)
            continue;
        EXPECT_EQ(m_player.screens.GetFirstType(), *c.screen) << c.id << " " << c.content;
        CloseScreen();
        EXPECT_FALSE(m_handling.IsRunning()) << c.id << " " << c.content;
    }
    // An id can be known to the mailbox and still have no handler, as dailyquests does; the
    // factory then throws instead of returning null.
    EXPECT_THROW(m_factory.Create("dailyquests"), std::invalid_argument);
}

TEST_F(MessageHandlersTest, ALessonAboutFriendsLastsUntilItsMessageIsRead)
{
    m_player.mailbox->AddMessage<Mailbox::PersistentMessage>("tutorial", "character_upgrade", 1, MessageImportance::Mandatory);
    m_handler = m_factory.Create("tutorial");
    const auto message = m_player.mailbox->GetMessage("tutorial");
    m_handling = m_player.runtime.GetRoutines().Begin(m_handler->HandleMessage(message));
    ASSERT_TRUE(m_player.screens.GetFirst<CharacterUpgradeTutorialScreen>());
    CloseScreen();
    // Closing the screen is not enough for this lesson. Its routine waits for the mailbox to have
    // the message marked as read, and ends one step after that.
    EXPECT_TRUE(m_handling.IsRunning());
    m_player.mailbox->MarkMessageRead(*message);
    m_player.Step();
    EXPECT_FALSE(m_handling.IsRunning());
}

TEST_F(MessageHandlersTest, MessagesWaitUntilTheGameHasTheirScreens)
{
    m_player.services.Offer<MessageHandlerFactory>(m_factory);
    MailboxConsumer consumer;
    consumer.Inject(m_player.services);
    consumer.Initialize();
    m_player.mailbox->AddMessage<Mailbox::PersistentMessage>("feature", "Quests", 1, MessageImportance::Mandatory);
    // Acts as if the game did not have this screen. The consumer must then open nothing and leave
    // the message in the mailbox for a later attempt.
    m_player.screens.missing = typeid(UnlockFeatureScreen);
    m_player.runtime.GetRoutines().Begin(consumer.ConsumeMails(MessageImportance::Mandatory));
    EXPECT_EQ(m_player.screens.GetOpenCount(), 0U);
    EXPECT_TRUE(m_player.mailbox->GetMessage("feature"));

    // Meanwhile it does not keep less important ones waiting.
    m_player.mailbox->AddMessage<Mailbox::PersistentMessage>("facebook_connection", "", 1, MessageImportance::Important);
    // The mandatory message is still waiting here and would come first. The consumer has to pass
    // over it to reach the less important one.
    m_player.runtime.GetRoutines().Begin(consumer.ConsumeMails(MessageImportance::Mandatory | MessageImportance::Important));
    EXPECT_TRUE(m_player.screens.GetFirst<FacebookConnectScreen>());
    CloseScreen();
    EXPECT_FALSE(m_player.mailbox->GetMessage("facebook_connection"));

    // No screen is of type void, so from here on none is missing, and the message left over from
    // before is shown and read.
    m_player.screens.missing = typeid(void);
    m_player.runtime.GetRoutines().Begin(consumer.ConsumeMails(MessageImportance::Mandatory));
    CloseScreen();
    EXPECT_FALSE(m_player.mailbox->GetMessage("feature"));
}

TEST_F(MessageHandlersTest, AGiftIsNotGivenAgainWhileItFlies)
{
    m_player.mailbox->AddMessage<Mailbox::PersistentMessage>("level_tutorial_complete", "hammer", 1, MessageImportance::Mandatory);
    m_handler = m_factory.Create("level_tutorial_complete");
    const auto message = m_player.mailbox->GetMessage("level_tutorial_complete");
    m_handling = m_player.runtime.GetRoutines().Begin(m_handler->HandleMessage(message));
    // Claims the gift without closing the screen. The message has to be gone at once while the
    // routine runs on, or a game that ends during the flight would give the two hammers again.
    m_player.screens.GetFirst<PowerUpGiftScreen>()->onClaimed();
    EXPECT_TRUE(m_handling.IsRunning());
    EXPECT_FALSE(m_player.mailbox->GetMessage("level_tutorial_complete"));
}

TEST_F(MessageHandlersTest, TheRoyalPinataOpensTheMenuAndDoesNotWaitForIt)
{
    m_player.mailbox->AddMessage<Mailbox::PersistentMessage>("feature", "Pinata_Premium", 1, MessageImportance::Mandatory);
    m_handler = m_factory.Create("feature");
    m_handling = m_player.runtime.GetRoutines().Begin(m_handler->HandleMessage(m_player.mailbox->GetMessage("feature")));
    // Closes the announcement; within the same step the offers screen opens in its place.
    CloseScreen();
    EXPECT_NE(m_player.screens.GetFirst<PinataOffersScreen>(), nullptr);
    EXPECT_FALSE(m_player.mailbox->GetMessage("feature")) << "whoever leaves the game there would be led there again";
    m_player.Step();
    // The offers screen is still open here, so the routine has ended without waiting for it.
    EXPECT_FALSE(m_handling.IsRunning());
}

TEST_F(MessageHandlersTest, TheFreePinataIsExplainedOnlyWhereItCanBeOpened)
{
    Handle("pinata", "free_pinata");
    EXPECT_EQ(m_player.screens.GetOpenCount(), 0u) << "it has not come yet";
    // Makes the free pinata due. While isOnline is not set, the player gets a tooltip that the
    // routine does not wait for; with it set below, an info screen that it does wait for.
    m_player.gacha->CheatSetFreeGachaTimer(-1);
    Handle("pinata", "free_pinata");
    EXPECT_NE(m_player.screens.GetFirst<PinataTooltipScreen>(), nullptr);
    EXPECT_FALSE(m_handling.IsRunning());
    CloseScreen();

    m_player.orvel.isOnline = true;
    Handle("pinata", "free_pinata");
    EXPECT_NE(m_player.screens.GetFirst<FreePinataInfoScreen>(), nullptr);
    EXPECT_TRUE(m_handling.IsRunning());
    CloseScreen();
    EXPECT_FALSE(m_handling.IsRunning());
}

TEST_F(MessageHandlersTest, TheStarPinataIsPaidWhenItIsOpened)
{
    // One star pinata for 3 stars. The interval has to be configured before
    // EnsureStarPinataInitialState sets up the player's state.
    m_player.remoteConfig->SetFromJson(R"({"gachaConfig": {"starPinataInterval": 3, "starPinata": {"category": "Star"}}})");
    m_player.gacha->EnsureStarPinataInitialState();
    Handle("pinata", "star_pinata");
    EXPECT_FALSE(m_handling.IsRunning()) << "too few stars";
    // The last argument is the 3 stars, exactly enough for the first pinata. The total must be
    // refreshed before the handler looks at it.
    m_player.progress->SaveScore(1, 1, 100, 3);
    m_player.progress->RefreshTotalStars();
    Handle("pinata", "star_pinata");
    const auto* pinata = m_player.screens.GetFirst<PinataScreen>();
    ASSERT_NE(pinata, nullptr);
    EXPECT_EQ(pinata->pinata.category, LootTableCategory::Star);
    EXPECT_EQ(m_player.progress->GetCurrentStarPinataState().starPinatasClaimed, 0);
    // Opening the pinata is what pays for it: the claim count goes from 0 to 1 here, and closing
    // the screen afterwards leaves it at 1.
    pinata->onStarPinataOpened();
    EXPECT_EQ(m_player.progress->GetCurrentStarPinataState(), (StarPinataState{3, 6, 1}));
    CloseScreen();
    EXPECT_FALSE(m_handling.IsRunning());
    EXPECT_EQ(m_player.progress->GetCurrentStarPinataState().starPinatasClaimed, 1);
}

TEST_F(MessageHandlersTest, OnlyTheMostImportantOfferIsShown)
{
    m_player.remoteConfig->SetFromJson("{}");
    m_player.remoteConfig->SetFromJson(R"({"targetedOfferConfig": {"targetedOffers": [
        {"offerID": "small", "iapID": "gems_060", "triggerType": "GameStart", "duration": 60, "priority": 1},
        {"offerID": "big", "iapID": "gems_130", "triggerType": "GameStart", "duration": 60, "priority": 2}]}})");
    m_player.offers->InitializeOffers();
    m_player.Step();
    // Both offers start with the game, but "big" has priority 2 against 1. The message for "small"
    // therefore ends without a screen although that offer runs too.
    Handle("special_offer", "small");
    EXPECT_FALSE(m_handling.IsRunning());
    Handle("special_offer", "big");
    const auto* offer = m_player.screens.GetFirst<SpecialOfferScreen>();
    ASSERT_NE(offer, nullptr);
    EXPECT_EQ(offer->offer->GetOfferID(), "big");
}

TEST_F(MessageHandlersTest, TheFirstBadgeIsExplainedAndFliesToTheProfile)
{
    engine::SceneTree tree(m_player.runtime);
    // Exactly one badge opens up to here.
    m_player.progress->SetCurrentChapter(1);
    m_player.progress->SetLastLevel(13);
    // The announcement comes before this screen. Even so, the handler must check for both
    // beforehand, or the player would see half of the sequence.
    m_player.screens.missing = typeid(BadgeUnlockTutorialScreen);
    Handle("badge_unlock", "SimpleDispose1");
    EXPECT_EQ(m_player.screens.GetOpenCount(), 0U) << "it is not announced until all of it can be shown";
    m_player.screens.missing = typeid(void);
    Handle("badge_unlock", "SimpleDispose1");
    CloseScreen();
    const auto* explanation = m_player.screens.GetFirst<BadgeUnlockTutorialScreen>();
    ASSERT_NE(explanation, nullptr);
    EXPECT_EQ(explanation->badgeViewData.badge->type, AchievementType::SimpleDispose1);

    const engine::Ref<engine::SceneObject> item = &tree.GetRoot().AddChild("Badge");
    // Hands the item over for its flight to the given position. The item belongs to the scene tree
    // and not to the screen, so it can outlast the screen closed next.
    explanation->onBadgeItemDetached(*item, {300, 400});
    CloseScreen();
    m_player.Step();
    EXPECT_FALSE(m_handling.IsRunning()) << "the next message does not wait for the flight";
    EXPECT_LT(item->GetPosition().x, 0) << "it swings back first";

    int frames = 0;
    float smallest = 1;
    // The reference turns false once the item is destroyed at the end of its flight. The scale is
    // read before the step, since the step may destroy the item; 200 frames bound the loop in case
    // it never is.
    for (; item && frames < 200; frames++) {
        smallest = std::min(smallest, item->GetScale().x);
        m_player.Step();
    }
    // Together with the shrinking checked next: the flight takes about 60 frames, and the item is
    // below a tenth of its size before it disappears.
    EXPECT_NEAR(frames, 60, 5);
    EXPECT_LT(smallest, 0.1F);
}

}
