/*
 * Drives targeted offers through their life: a trigger is counted, the offer runs for its
 * duration, then rests, and all of this has to survive logins, restarts, wrong clocks and
 * purchases. Build plays the part of a login by setting a configuration and initializing the
 * offers; Win and Lose send the level signals that offers count. Time passes solely through Wait,
 * which moves the clock without running frames. Many checks therefore depend on the exact sum of
 * those waits.
 */
#include "meta/offers/TargetedOffer.h"
#include "engine/core/Object.h"
#include "engine/core/TemporaryFolder.h"
#include "meta/inventory/ItemOperations.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "services/ServiceSignals.h"
#include "services/gameserver/ServerReplies.h"
#include "tests/services/PlayerServices.h"
#include <gtest/gtest.h>

using namespace engine;
using namespace std::chrono;

namespace zarn {

namespace {

// Gives each test a player at level 15 of chapter 1 and short ways to play. IsActive and Count
// look the offer up without a null check, so they need an id that exists at that moment.
class TargetedOfferTest : public testing::Test {
protected:
    TargetedOfferTest()
    {
        // The game has begun, and its own offers with it.
        player.remoteConfig->SetFromJson("{}");
        player.levels->LoadLocalData();
        SetSagaLevel(15);
    }

    void SetSagaLevel(int level)
    {
        player.progress->SetCurrentChapter(1);
        player.progress->SetLastLevel(level);
    }
    // An hour's offer, and then another hour of rest.
    static std::string Describe(const std::string& id, const std::string& trigger, const std::string& more = {})
    {
        // Values in "more" come last and may repeat a key from before, such as triggerValue; the
        // later one counts. With "triggerValue": 3 appended, an offer needs three events although
        // 1 stands in front of it.
        return R"({"offerID": ")" + id + R"(", "triggerType": ")" + trigger
            + R"(", "iapID": "offer_party_040", "duration": 3600, "cooldown": 3600, "triggerValue": 1)" + more + "}";
    }
    // As a login does it.
    void Build(const std::string& offers)
    {
        player.remoteConfig->SetFromJson(R"({"targetedOfferConfig": {"targetedOffers": [)" + offers + "]}}");
        player.offers->InitializeOffers();
    }
    void Win(int level = 15, bool firstTime = false)
    {
        // The level's number and whether it was a first victory are read from the game state, not
        // from the signal, so both must be set before the dispatch. The same level15 is sent
        // whatever the number.
        player.gameState->levelSequenceNumber = level;
        player.gameState->results = GameStateObject::LevelResults{.didLevelUp = firstTime};
        player.runtime.GetSignals().Get<GameSignals::LevelCompleted>().Dispatch(level15);
        // Each victory or defeat takes a second, which the time sums in the tests have to include.
        Wait(1s);
    }
    void Lose()
    {
        player.runtime.GetSignals().Get<GameSignals::LevelFailed>().Dispatch(level15);
        Wait(1s);
    }
    // Negative times are allowed and set the clock back.
    void Wait(seconds time) { player.clock->SetUtc(player.clock->GetUtc() + time); }
    bool IsActive(const std::string& id) const { return player.offers->GetOfferById(id)->GetClaimable(); }
    int Count(const std::string& id) const { return player.offers->GetOfferById(id)->GetTriggerCount(); }

    const LogCapture log;
    const TemporaryFolder folder;
    PlayerServices player{folder.GetPath()};
    LevelWinCondition level15{10};
};

}

TEST_F(TargetedOfferTest, ComesAfterEnoughVictoriesGoesAndRests)
{
    Build(Describe("party", "WinAfterLevel", R"(, "triggerValue": 3, "minimumLevel": 10)"));
    SetSagaLevel(9);
    Win();
    EXPECT_EQ(Count("party"), 0) << "level 10 must lie behind the player";
    SetSagaLevel(10);
    Win();
    Win();
    // A defeat neither counts nor breaks the series: two victories before it and one after it make
    // the three that are needed.
    Lose();
    EXPECT_FALSE(IsActive("party"));
    EXPECT_EQ(player.mailbox->GetMessage(Mailbox::ID_SPECIAL_OFFER), nullptr);
    Win();
    EXPECT_TRUE(IsActive("party"));
    EXPECT_EQ(player.mailbox->GetMessage(Mailbox::ID_SPECIAL_OFFER)->content, "party");

    // The last victory has already added a second, so this makes 59:01 since the start. One more
    // minute makes 60:01, just past the hour.
    Wait(59min);
    EXPECT_TRUE(IsActive("party"));
    Wait(1min);
    EXPECT_FALSE(IsActive("party"));
    Win();
    EXPECT_FALSE(player.offers->GetOfferById("party")->GetActive());
    Win();
    EXPECT_EQ(Count("party"), 0) << "it rests";
    // Now 2 h and 3 s since the start: the hour of the offer and the hour of rest are both over,
    // and victories count again.
    Wait(60min);
    Win();
    EXPECT_EQ(Count("party"), 1);

    // The clock runs ahead, and is set right.
    Wait(days(400));
    Win();
    Win();
    EXPECT_TRUE(IsActive("party"));
    // The start now lies 400 days ahead. Of the two victories that follow one is counted, so
    // neither that start nor a rest after it may block the offer until then.
    Wait(-days(400));
    Win();
    Win();
    EXPECT_EQ(Count("party"), 1);
}

TEST_F(TargetedOfferTest, EachKindWaitsForSomethingElse)
{
    Build(Describe("start", "GameStart", R"(, "triggerValue": 2)") + "," + Describe("fail", "FailAfterLevel") + ","
        + Describe("first", "CompleteLevelFirstTime", R"(, "triggerCondition": 25)") + "," + Describe("future", "BirthdayOfTheMoon"));
    // An unknown trigger type costs just its own offer: a warning is logged and the other three
    // remain.
    EXPECT_EQ(player.offers->GetAllOffers().size(), 3U);
    EXPECT_TRUE(log.Has(LogLevel::Warning, "BirthdayOfTheMoon"));

    // Level 24 is the wrong level, and the next victory is the right level but not for the first
    // time. Both conditions must hold together.
    Win(24, true);
    Win(25, false);
    EXPECT_FALSE(IsActive("first"));
    Win(25, true);
    EXPECT_TRUE(IsActive("first"));
    EXPECT_FALSE(IsActive("fail"));
    Lose();
    EXPECT_TRUE(IsActive("fail"));
    EXPECT_FALSE(IsActive("start"));
    // Initializing the offers is what counts as a game start. Build did it once, and this second
    // time reaches the triggerValue of 2.
    player.offers->InitializeOffers();
    Wait(1s);
    EXPECT_TRUE(IsActive("start"));
}

TEST_F(TargetedOfferTest, AnOfferOfAnEventEndsWithIt)
{
    const std::int64_t now = duration_cast<seconds>(player.clock->GetUtc().time_since_epoch()).count();
    TargetedOfferInfo info{.offerID = "event", .triggerType = OfferTriggerType::Timed, .startTime = now + 60, .endTime = now + 1000};
    player.offers->AddOffer(info);
    EXPECT_FALSE(IsActive("event"));
    Wait(100s);
    Lose();
    ASSERT_TRUE(IsActive("event"));
    // The end is a fixed moment: 1000 s minus the 100 s waited and the second that Lose takes
    // leaves 899 s.
    EXPECT_EQ(player.offers->GetOfferById("event")->GetTimeLeft(), 899s);

    // One without an end, as far as a player can tell.
    player.offers->AddOffer({.offerID = "endless", .triggerType = OfferTriggerType::Timed, .startTime = now - 60, .endTime = now + 2'300'000'000});
    Wait(1s);
    EXPECT_TRUE(IsActive("endless"));

    // The calendar comes again with every login.
    const TargetedOfferManager::Offer running = player.offers->GetOfferById("event");
    player.offers->AddOffer(info);
    // The very same object must remain, not an equal one, since others may hold it while it runs.
    EXPECT_EQ(player.offers->GetOfferById("event"), running);

    // One that was bought before this start does not come back with it.
    info.offerID = "bought";
    // The server speaks in milliseconds and the offer's info in seconds, hence the factor 1000.
    // The purchase at now + 90 lies between the offer's start at now + 60 and its end at now +
    // 1000, so AddOffer leaves it out.
    const PlayerStateResponse state{.serverTime = (now + 200) * 1000, .offers = {{.offerId = "bought", .purchaseTime = (now + 90) * 1000}}};
    player.runtime.GetSignals().Get<GameSignals::NewPlayerStateReceived>().Dispatch(state);
    player.offers->AddOffer(info);
    EXPECT_EQ(player.offers->GetOfferById("bought"), nullptr);
}

TEST_F(TargetedOfferTest, WhatHasBegunRunsToItsEndThroughANewConfigurationAndARestart)
{
    Build(Describe("old", "WinAfterLevel", R"(, "priority": 1)"));
    Win();
    Build(Describe("old", "WinAfterLevel", R"(, "priority": 7)") + "," + Describe("new", "FailAfterLevel", R"(, "priority": 5)"));
    // A running offer keeps the info it began with; the priority of 7 from the new configuration
    // does not reach it.
    EXPECT_EQ(player.offers->GetOfferById("old")->GetInfo().priority, 1);
    player.Step();
    player.userFolder.Finish();

    // A second start from the same folder, with an empty list of offers. "old" can therefore come
    // from nowhere but the stored state.
    PlayerServices later(folder.GetPath());
    later.clock->SetUtc(player.clock->GetUtc() + 1min);
    later.remoteConfig->SetFromJson(R"({"targetedOfferConfig": {"targetedOffers": []}})");
    later.offers->InitializeOffers();
    ASSERT_TRUE(later.offers->GetPrimaryOffer());
    EXPECT_EQ(later.offers->GetPrimaryOffer()->GetOfferID(), "old");
    // Two hours are past the end. The offer is no longer shown, and the next initialization
    // removes it because the configuration does not name it either.
    later.clock->SetUtc(player.clock->GetUtc() + 2h);
    EXPECT_EQ(later.offers->GetPrimaryOffer(), nullptr);
    later.offers->InitializeOffers();
    EXPECT_TRUE(later.offers->GetAllOffers().empty());
}

TEST_F(TargetedOfferTest, LastsAsLongInEveryTimeZone)
{
    const auto flyTo = [this](minutes offset) {
        // Keeps the moment and changes just the offset. The new clock goes to the fixture and to
        // the runtime alike, or Wait would move a clock that the game does not read.
        player.clock = std::make_shared<SteppedWallClock>(player.clock->GetUtc(), offset);
        player.runtime.GetClock().SetWallClock(player.clock);
        player.offers->InitializeOffers();
        return player.offers->GetOfferById("once")->GetTimeLeft();
    };
    Build(Describe("once", "CompleteLevelFirstTime", R"(, "triggerCondition": 25)"));
    flyTo(2h);
    Win(25, true);
    // With the second from Win this makes 600 s, so 50 of the 60 minutes are left in whichever
    // zone the player lands.
    Wait(599s);
    for (const hours offset : {-7h, 12h, 2h})
        EXPECT_EQ(flyTo(offset), 50min) << offset.count();

    // An older version has stored when it began by the local clock: at ten o'clock.
    player.prefs->DeleteKey("once_offer_start_utc");
    player.prefs->SetLong("once_offer_start", 639'356'040'000'000'000);
    // With the UTC key gone, the start has to be worked out from the local time and the offset of
    // 2 h, which gives the same moment as before.
    EXPECT_EQ(flyTo(2h), 50min);
}

TEST_F(TargetedOfferTest, OutlastsAClockThatIsWrongByHours)
{
    Build(Describe("once", "CompleteLevelFirstTime", R"(, "triggerCondition": 25)"));
    Win(25, true);
    // The start now lies almost 12 hours in the future. Unlike the 400 days above, this is little
    // enough for the offer to be kept, though it cannot be claimed meanwhile.
    Wait(-12h);
    // Not even a new configuration ends it.
    Build("");
    ASSERT_TRUE(player.offers->GetOfferById("once"));
    Win();
    EXPECT_FALSE(IsActive("once"));
    player.offers->InitializeOffers();
    // Back to 2 s after the start, so the offer still has nearly its whole hour.
    Wait(12h);
    EXPECT_TRUE(IsActive("once"));
}

TEST_F(TargetedOfferTest, TheMostImportantOneComesFirst)
{
    Build(Describe("a", "WinAfterLevel", R"(, "priority": 1)") + "," + Describe("b", "FailAfterLevel", R"(, "priority": 5)") + ","
        + Describe("c", "WinAfterLevel", R"(, "priority": 1)"));
    Win();
    // "a" and "c" run with the same priority; the one named first in the configuration wins.
    EXPECT_EQ(player.offers->GetPrimaryOffer()->GetOfferID(), "a");
    Lose();
    EXPECT_EQ(player.offers->GetPrimaryOffer()->GetOfferID(), "b");
}

TEST_F(TargetedOfferTest, OnlyWhatIsOfUseAndForSaleIsOffered)
{
    Build(Describe("moon", "WinAfterLevel", R"(, "iapID": "moon", "priority": 9)") + ","
        + Describe("friend", "WinAfterLevel", R"(, "iapID": "offer_friend_quenna", "priority": 5)") + "," + Describe("party", "WinAfterLevel"));
    Win();
    // The offer runs, but the shop does not know its product, so it never becomes the primary one
    // in spite of its priority of 9.
    EXPECT_TRUE(IsActive("moon"));
    const TargetedOfferManager::Offer friendly = player.offers->GetPrimaryOffer();
    EXPECT_EQ(friendly->GetOfferID(), "friend");
    player.inventory->ApplyOperation(std::make_unique<InventoryDepositOperation>("Test", ItemType::CharacterTokens, 1000, "tirlo_quenna"));
    player.characters->UnlockCharacter(*player.characters->FindById("tirlo_quenna"), 0);
    // With the friend unlocked and raised this far, the offer for that friend is passed over
    // although its hour still runs.
    player.characters->CheatSetCharacterLevel("tirlo_quenna", 1000);
    EXPECT_EQ(player.offers->GetPrimaryOffer()->GetOfferID(), "party");
    EXPECT_EQ(player.offers->GetOfferAfter(friendly)->GetOfferID(), "party") << "it takes the place of one that has gone";
}

TEST_F(TargetedOfferTest, ANewLoginCountsNothingTwice)
{
    const std::string offer = Describe("party", "FailAfterLevel", R"(, "triggerValue": 5)");
    Build(offer);
    const TargetedOfferManager::Offer before = player.offers->GetOfferById("party");
    Build(offer);
    EXPECT_TRUE(before->IsDisposed());
    Lose();
    // Had the disposed offer gone on listening, this defeat would have been counted twice.
    EXPECT_EQ(Count("party"), 1);

    const TargetedOfferManager::Offer ofFirstPlayer = player.offers->GetOfferById("party");
    player.LogIn("first");
    // Two logins, because the first just gives the nameless player a name; the second really
    // changes the player.
    player.LogIn("second");
    EXPECT_TRUE(ofFirstPlayer->IsDisposed());
}

TEST_F(TargetedOfferTest, ABoughtOfferIsOverAndStaysAway)
{
    // The callbacks are bound to an engine object as their owner, so the test needs one that lives
    // until both have been called.
    class Buyer : public Object {
    } buyer;
    Build(Describe("party", "WinAfterLevel") + "," + Describe("unknown", "WinAfterLevel", R"(, "iapID": "moon")"));
    Win();
    std::string ends;
    for (const TargetedOfferManager::Offer& offer : player.offers->GetAllOffers())
        offer->Purchase({buyer, [&](const ShopProduct& product) { ends += product.productId + " "; }}, {buyer, [&] { ends += "failed "; }});
    // A login comes between the purchases and the frames after them. Each callback must still
    // arrive exactly once.
    player.offers->InitializeOffers();
    player.Step();
    player.Step();
    EXPECT_EQ(ends, "failed offer_party_040 ");
    EXPECT_FALSE(IsActive("party"));
    EXPECT_TRUE(IsActive("unknown"));
    EXPECT_EQ(player.inventory->GetHardCurrency(), 130);

    // The server's word counts, whatever the device remembers.
    Wait(3h);
    PlayerStateResponse state;
    state.offers = {{.offerId = "party", .purchaseTime = duration_cast<milliseconds>((player.clock->GetUtc() - 10min).time_since_epoch()).count()}};
    player.runtime.GetSignals().Get<GameSignals::NewPlayerStateReceived>().Dispatch(state);
    Win();
    EXPECT_FALSE(IsActive("party"));
    // The purchase is now a little over 61 minutes old, and the 60 minutes of rest count from it.
    Wait(51min);
    Win();
    EXPECT_TRUE(IsActive("party"));
}

TEST(TargetedOfferInfo, ShowsItsDiscountInWholePercent)
{
    // 0.25F is exact in binary, so nothing here depends on rounding. Without a discount the text
    // is empty rather than "-0%".
    EXPECT_EQ(TargetedOfferInfo{.discountPercentage = 0.25F}.GetDiscountPercentage(), "-25%");
    EXPECT_EQ(TargetedOfferInfo().GetDiscountPercentage(), "");
}

}
