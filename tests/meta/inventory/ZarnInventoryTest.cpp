/*
 * Covers the inventory as a ledger: lives that refill with time, unlimited periods that survive a
 * wrong clock, and operations that are applied, merged, saved and replayed. Tests set a state,
 * move the clock with Pass, and read the result from the inventory or its operation log. Where
 * storage matters, Step or Save writes to the prefs and Load reads them back, as a restart would.
 * UpdateFromData plays the server's answer, given the id of the last operation the server knows.
 */
#include "engine/core/Log.h"
#include "engine/core/TemporaryFolder.h"
#include "meta/inventory/InventorySerializer.h"
#include "meta/inventory/ItemOperations.h"
#include "tests/services/PlayerServices.h"
#include <boost/json.hpp>
#include <gmock/gmock.h>

using namespace std::chrono;
using testing::ElementsAre;

namespace zarn {

namespace {

class ZarnInventoryTest : public testing::Test {
protected:
    ZarnInventoryTest()
    {
        // The numbers in the tests build on these: refills up to five lives, one every 1800
        // seconds, ten tokens for a gem, and level-ups that cost 100 and then 200 experience.
        player.remoteConfig->SetFromJson(R"({"gameConfig": {"lives": {"initialCount": 5, "refillableMaxCount": 5, "refillTimeSeconds": 1800}},
            "gachaConfig": {"tokensToGemsExchangeRate": 10}, "playerProfileConfig": {"maxLevel": 3, "levels": [
                {"xpRequired": 100, "rewards": [{"type": "SoftCurrency", "amount": 7}, {"type": "PowerUp", "id": "hammer", "amount": 1}]},
                {"xpRequired": 200, "rewards": [{"type": "SoftCurrency", "amount": 9}, {"type": "Lives", "id": "unlimited", "amount": 30}]}]}})");
    }

    engine::UtcTime GetNow() const { return player.clock->GetUtc(); }
    void Pass(seconds time) { player.clock->SetUtc(GetNow() + time); }
    // Writes the state straight into the item, without applying an operation. sinceRefill is how
    // long the current refill has already been running.
    void SetLives(int count, seconds sinceRefill)
    {
        LivesInventoryItem lives(ItemType::Lives, "", count);
        lives.lastLifeRefillTime = GetNow() - sinceRefill;
        inventory.GetLivesItem().CopyFrom(lives);
    }
    // As in "InventoryDeposit 15".
    std::vector<std::string> GetLog() const
    {
        std::vector<std::string> log;
        for (const std::unique_ptr<OperationBase>& operation : inventory.GetOperations()) {
            const auto* deposit = dynamic_cast<const InventoryDepositOperation*>(operation.get());
            const auto* payment = dynamic_cast<const InventoryWithdrawOperation*>(operation.get());
            const int amount = deposit ? deposit->amount : payment ? payment->amount : 0;
            log.push_back(operation->type + " " + std::to_string(amount));
        }
        return log;
    }

    const engine::LogCapture m_log;
    const engine::TemporaryFolder folder;
    PlayerServices player{folder.GetPath()};
    ZarnInventory& inventory = *player.inventory;
};

}

TEST_F(ZarnInventoryTest, LivesComeBackOneAfterTheOther)
{
    struct Case {
        int lives;
        seconds sinceRefill;
        int livesNow;
        seconds untilNext;
    };
    // 4000 s hold two refills of 1800 and 400 s of the next, leaving 1400. 9000 s would hold five,
    // but the stock stops at 5 and the wait is back at 1800. At exactly 1800 s the life has not
    // come yet. A full stock keeps its old refill time, so 1800 - 5000 gives -3200.
    for (const Case& c : {Case{2, 4000s, 4, 1400s}, Case{4, 9000s, 5, 1800s}, Case{3, 1800s, 3, 0s}, Case{5, 5000s, 5, -3200s}}) {
        SetLives(c.lives, c.sinceRefill);
        EXPECT_EQ(inventory.GetLivesCount(), c.livesNow) << c.lives;
        EXPECT_EQ(inventory.GetTimeTillLiveRefill(), c.untilNext) << c.lives;
    }
    // The clock starts with the first life that is gone.
    inventory.ConsumeLives(1);
    EXPECT_EQ(inventory.GetTimeTillLiveRefill(), 1800s);
    Pass(600s);
    // Returns the state before the life was taken. The refill had been running for 600 s and is
    // not started again, hence 1200 s.
    const LivesInventoryItem before = inventory.ReduceLive();
    EXPECT_EQ(inventory.GetLivesCount(), 3);
    EXPECT_EQ(inventory.GetTimeTillLiveRefill(), 1200s);
    inventory.RestoreLivesState(before);
    EXPECT_EQ(inventory.GetLivesCount(), 4);
}

TEST_F(ZarnInventoryTest, UnlimitedLivesAddUpAndFillTheStock)
{
    SetLives(0, 0s);
    EXPECT_FALSE(inventory.CanPlayLevel());
    inventory.AddUnlimitedLivesPeriod(60);
    Pass(30min);
    inventory.AddUnlimitedLivesPeriod(60);
    EXPECT_EQ(inventory.GetUnlimitedLivesTime(), 90min);
    // Costs nothing while the period runs, and the stock that began at 0 is full by now.
    inventory.ConsumeLives(3);
    EXPECT_EQ(inventory.GetLivesCount(), 5);
    Pass(91min);
    inventory.ConsumeLives(5);
    EXPECT_FALSE(inventory.CanPlayLevel());
}

TEST_F(ZarnInventoryTest, UnlimitedLivesOutlastAWrongClockAndNoMore)
{
    // The clock goes on, or is set, by the first; then the game begins anew, and so many minutes are left.
    struct Start {
        seconds passed;
        int minutesLeft;
    };
    struct Case {
        const char* name;
        std::vector<Start> starts;
    };
    // Once the clock is right again, the sum of its moves decides: in the first case 10 min - 3
    // days + 5 min + 3 days makes 15, so 45 remain. While the clock is behind the start, no more
    // than the full 60 is given. What was used up under the wrong clock stays used up: the fourth
    // case ends just 6 minutes after its start, yet gives 0. A mere jump forward is not final, as
    // the last case gets 50 back.
    for (const Case& c : {
             Case{"an empty battery", {{10min, 50}, {-days(3), 60}, {5min, 55}, {days(3), 45}, {46min, 0}}},
             Case{"a battery that is soon empty again", {{-days(3), 60}, {5min, 55}, {-days(2), 60}, {days(5) + 10min, 45}}},
             Case{"back for longer than they last", {{-days(3), 60}, {61min, 0}, {days(3), 0}}},
             Case{"a clock that ran ahead, until that day has come", {{-days(30), 60}, {20min, 40}, {41min, 0}, {days(30) - 55min, 0}}},
             Case{"forward and back", {{days(2), 0}, {-days(2) + 10min, 50}}},
         }) {
        inventory.ExpireUnlimitedLives();
        inventory.AddUnlimitedLivesPeriod(60);
        for (const Start& start : c.starts) {
            Pass(start.passed);
            // Step lets the inventory see the new time and store itself; Load then reads that back
            // as a new start would.
            player.Step();
            inventory.Load(*player.prefs);
            EXPECT_EQ(ceil<minutes>(std::max(inventory.GetUnlimitedLivesTime(), milliseconds(0))).count(), start.minutesLeft) << c.name;
        }
    }

    // What comes on top while the clock is wrong stays, too.
    inventory.ExpireUnlimitedLives();
    inventory.AddUnlimitedLivesPeriod(60);
    Pass(-days(1));
    player.Step();
    inventory.AddUnlimitedLivesPeriod(30);
    Pass(days(1));
    EXPECT_EQ(ceil<minutes>(inventory.GetUnlimitedLivesTime()), 90min);
}

TEST_F(ZarnInventoryTest, WhatComesDuringALevelOutlastsItsVictory)
{
    SetLives(3, 0s);
    LivesInventoryItem before = inventory.ReduceLive();
    Pass(2 * 1800s + 1s);
    // Gives the life back without undoing what came meanwhile: 3 - 1 + 2 refills + 1 = 5. In the
    // second half the period added during the level goes on, with 50 of its 60 minutes left.
    inventory.RestoreLivesState(before);
    EXPECT_EQ(inventory.GetLivesCount(), 5) << "as if the level had never taken one";

    SetLives(1, 0s);
    before = inventory.ReduceLive();
    inventory.AddUnlimitedLivesPeriod(60);
    Pass(10min);
    inventory.RestoreLivesState(before);
    EXPECT_EQ(inventory.GetUnlimitedLivesTime(), 50min);
    EXPECT_EQ(inventory.GetLivesCount(), 5);
}

TEST_F(ZarnInventoryTest, AlikeOperationsAreOneAndFailedOnesAreNone)
{
    const auto deposit
        = [this](const char* source, int amount) { return inventory.Apply<InventoryDepositOperation>(source, ItemType::SoftCurrency, amount); };
    const auto pay = [this](int amount) { return inventory.Apply<InventoryWithdrawOperation>("Gacha", ItemType::SoftCurrency, amount); };
    const auto initial = GetLog().size();
    const std::int64_t first = deposit("Quest", 10);
    EXPECT_EQ(deposit("Quest", 5), first) << "what follows from it finds it there";
    const std::int64_t payment = pay(3);
    EXPECT_EQ(payment, first + 1);
    EXPECT_EQ(pay(2), payment);
    // What comes in can have come earlier, but it may be just what the next payment needs.
    EXPECT_EQ(deposit("Quest", 2), first);
    EXPECT_EQ(pay(2), payment);
    EXPECT_EQ(deposit("Level", 40), payment + 1);
    // Does not join the payment of 7, because the coins for it came only with the later deposit of
    // 40. Joined, the log would spend 57 with 17 in hand.
    EXPECT_EQ(pay(50), payment + 2);
    // These three leave no trace in the log: a deposit of 0, and two payments with nothing to pay
    // from.
    deposit("Quest", 0);
    pay(1);
    inventory.Apply<InventoryWithdrawOperation>("Gacha", ItemType::PowerUp, 1, "hammer");
    std::vector<std::string> log = GetLog();
    log.erase(log.begin(), log.begin() + static_cast<std::ptrdiff_t>(initial));
    EXPECT_THAT(log, ElementsAre("InventoryDeposit 17", "InventoryWithdraw 7", "InventoryDeposit 40", "InventoryWithdraw 50"));
    EXPECT_EQ(inventory.GetSoftCurrency(), 0);
    EXPECT_TRUE(m_log.Has(engine::LogLevel::Warning, "Operation failed: InventoryWithdraw"));
    EXPECT_THROW(deposit("Quest", -1), std::invalid_argument);
}

TEST(InventorySerializer, TellsTheServerWhatIsMissingAndWhatIsEmpty)
{
    // Compared as parsed JSON, so the order of the members does not matter. An unset desc and
    // itemId go out as null, while source and configSignature stay strings.
    const std::string sent = InventorySerializer::SerializeForServer(InventoryDepositOperation("", ItemType::SoftCurrency, 5));
    EXPECT_EQ(engine::ParseJson(sent, "sent"),
        engine::ParseJson(R"({"id": 0, "type": "InventoryDeposit", "configSignature": "", "time": 0,
        "desc": null, "parentId": 0, "source": "", "itemType": "SoftCurrency", "itemId": null, "amount": 5})",
            "expected"));
}

TEST_F(ZarnInventoryTest, TheServerHearsWhenWhyAndByWhichRulesSomethingHappened)
{
    player.prefs->SetString(RemoteAppConfig::KeyLastConfigSignature, "signed");
    player.runtime.GetSignals().Get<GameSignals::UserChanged>().Dispatch();
    inventory.AddExperience(100, "LevelComplete");
    const std::int64_t experience = inventory.GetOperations().back()->id;
    inventory.LevelUp();
    std::vector<std::string> log;
    // Parents are shown relative to the experience operation. The level-up itself has parent 0,
    // printed as minus that id; the two after it print 1, so they name the level-up as their
    // parent.
    for (const std::unique_ptr<OperationBase>& operation : inventory.GetOperations())
        if (operation->id > experience)
            log.push_back(std::to_string(operation->parentId - experience) + " " + operation->desc + " " + operation->configSignature + " "
                + std::to_string(operation->time));
    EXPECT_THAT(log,
        ElementsAre("-" + std::to_string(experience) + " LevelUp 1 to 2 signed 1800000000000", "1  signed 1800000000000", "1  signed 1800000000000"));
    EXPECT_EQ(player.network->GetConnection().GetProfile().level, 2);

    // -210 minutes are -3.5 hours and become -3: whole hours, cut towards zero rather than down.
    player.runtime.GetClock().SetWallClock(std::make_shared<engine::SteppedWallClock>(GetNow(), -210min));
    EXPECT_EQ(ClaimGachaOperation({}, true, player.runtime.GetClock()).timezone, -3);
}

TEST_F(ZarnInventoryTest, WhatALaterVersionHasStoredLeavesTheRestAlone)
{
    player.Step();
    // Puts entries in front by replacing the opening bracket of the stored list. The list must not
    // be empty, or a comma would be left at its end; the Step above has filled it.
    const auto prepend = [this](const char* key, const std::string& entries) {
        player.prefs->SetString(key, "[" + entries + "," + player.prefs->GetString(key).substr(1));
    };
    // One entry has a known class but an unknown type, the other an unknown class. Loading has to
    // skip both and keep the rest, even with a version number above its own.
    prepend("Inventory", R"({"__type": "ConsumableInventoryItem", "type": "Balloon", "count": 3}, {"__type": "Pet", "name": "Rex"})");
    prepend("InventoryHistory", R"({"__type": "InventoryDeposit", "id": 1, "itemType": "Balloon", "amount": 3})");
    player.prefs->SetInt("InventoryVersion", InventoryBase::InventoryVersion + 1);
    const std::string everything = inventory.ToString();
    inventory.Load(*player.prefs);
    EXPECT_EQ(inventory.ToString(), everything);
    // A damaged log is no reason to lose the items, and the other way round.
    player.prefs->SetString("InventoryHistory", "[{");
    inventory.Load(*player.prefs);
    EXPECT_EQ(inventory.GetUnlockedCharactersCount(), 1);
}

TEST_F(ZarnInventoryTest, WhatFollowsAnUnreadableOperationOutlastsTheServersAnswer)
{
    player.Step();
    const std::int64_t known = inventory.GetOperations().back()->id;
    inventory.Apply<InventoryDepositOperation>("Gift", ItemType::PowerUp, 2, "hammer");
    inventory.Apply<InventoryDepositOperation>("Gift", ItemType::SoftCurrency, 50);
    inventory.Save(*player.prefs);
    std::string log = player.prefs->GetString("InventoryHistory");
    log.replace(log.find("PowerUp"), 7, "Balloon");
    player.prefs->SetString("InventoryHistory", log);
    inventory.Load(*player.prefs);
    // The server knows nothing beyond known, so both gifts have to be applied again on top of its
    // empty answer. The unreadable one is passed over, and the coins after it must not be lost
    // with it.
    inventory.UpdateFromData({}, known);
    EXPECT_EQ(inventory.GetSoftCurrency(), 50);
    EXPECT_EQ(inventory.GetBoostersAmount("hammer"), 0);
}

TEST_F(ZarnInventoryTest, EveryPlayerFindsTheirOwnThingsAgain)
{
    player.LogIn("first");
    SetLives(3, 60s);
    inventory.Apply<InventoryDepositOperation>("Gift", ItemType::PowerUp, 2, "hammer");
    inventory.Apply<InventoryDepositOperation>("Gift", ItemType::CharacterTokens, 50, "tirlo_dris");
    player.characters->AutoUpgradeCharacter("tirlo_dris", 0);
    const std::string everything = inventory.ToString();
    player.LogIn("second");
    EXPECT_EQ(inventory.GetLivesCount(), 5);
    EXPECT_EQ(inventory.GetBoostersAmount("hammer"), 0);
    EXPECT_EQ(inventory.GetUnlockedCharacterIds(), std::vector<std::string>{"tirlo_kavu"});
    player.LogIn("first");
    EXPECT_EQ(inventory.ToString(), everything);
}

TEST_F(ZarnInventoryTest, ABundleIsTakenOnce)
{
    SetLives(1, 0s);
    const std::vector<ItemBundle> bundles{
        {.id = "gift", .items = {{ItemType::Lives, "", 2}, {ItemType::Lives, "unlimited", 60}, {ItemType::SoftCurrency, "", 100}}}};
    inventory.SetUnclaimedBundles(bundles);
    inventory.Apply<ClaimBundleOperation>("gift");
    // The first claim has used the bundle up, so this one fails with a warning and adds nothing:
    // lives stay at 1 + 2 = 3.
    inventory.Apply<ClaimBundleOperation>("gift");
    EXPECT_TRUE(m_log.Has(engine::LogLevel::Warning, "Operation failed: ClaimBundle"));
    EXPECT_EQ(inventory.GetLivesCount(), 3);
    EXPECT_FALSE(inventory.HasCountDefined(ItemType::Lives, "unlimited")) << "the server counts these minutes";
    EXPECT_EQ(inventory.GetSoftCurrency(), 100);

    // An answer from before the server has heard of it.
    inventory.SetUnclaimedBundles(bundles);
    // An id one below the first operation says that the server has confirmed none, so the claim is
    // replayed against the bundle offered again. The totals must come out the same, not doubled.
    inventory.UpdateFromData({}, inventory.GetFirstOpId() - 1);
    EXPECT_EQ(inventory.GetLivesCount(), 3);
    EXPECT_EQ(inventory.GetSoftCurrency(), 100);
}

TEST_F(ZarnInventoryTest, ExperienceBuysLevelsWithTheirRewards)
{
    player.orvel.isOnline = true;
    inventory.AddExperience(350, "LevelComplete");
    // 350 pays for 100 and 200 and leaves 50. The coins of both levels make 7 + 9 = 16.
    EXPECT_EQ(inventory.GetAmountOfAvailableLevelUps(), 2);
    inventory.LevelUpAndDepositRewards();
    EXPECT_EQ(player.progress->GetPlayerLevel(), 3);
    EXPECT_EQ(inventory.GetCount(ItemType::Experience), 50);
    EXPECT_EQ(inventory.GetSoftCurrency(), 16);
    EXPECT_EQ(inventory.GetBoostersAmount("hammer"), 1);
    EXPECT_TRUE(inventory.IsUnlimitedLivesActive());
    // The makers hear what was paid and what it brought.
    std::vector<std::string> told;
    for (const TestAnalytics::Event& event : player.orvel.analytics.events)
        told.push_back(event.name + " " + event.parameters.at(event.name == "item_gain" ? "amount_item" : "amount_cur"));
    // For each level the price comes first, then its rewards in the order of the config. The level
    // gain itself is told once, at the end.
    EXPECT_THAT(told,
        ElementsAre("currency_use 100", "currency_gain 7", "item_gain 1", "currency_use 200", "currency_gain 9", "item_gain 30", "item_gain 2"));
    EXPECT_EQ(player.orvel.analytics.events[2].parameters.at("bal_coin"), "7") << "the coins before the hammer have arrived";
    EXPECT_EQ(player.orvel.analytics.events.back().parameters.at("item"), "player_lvl_3");
}

TEST_F(ZarnInventoryTest, TokensOfThoseWhoCannotGrowBecomeGems)
{
    player.characters->CheatSetCharacterLevel("tirlo_kavu", 99);
    const auto exchange = [this](const std::vector<BundleItem>& rewards) {
        std::string text;
        for (const BundleItem& item : inventory.GetRewardsWithMaxedOutCharactersExchanged(rewards))
            text += std::to_string(item.amount) + " " + (item.id.empty() ? "gems" : item.id) + " ";
        return text;
    };
    const BundleItem others{ItemType::CharacterTokens, "grob_tolk", 5};
    // 25 tokens make 2 gems, which join the 3 already there in one entry at the end. 7 are below
    // the rate and stay tokens. Each entry is rounded on its own: 15 and 15 give 1 + 1 = 2 gems,
    // not the 3 that 30 would.
    EXPECT_EQ(exchange({{ItemType::CharacterTokens, "tirlo_kavu", 25}, others, {ItemType::HardCurrency, "", 3}}), "5 grob_tolk 5 gems ");
    EXPECT_EQ(exchange({{ItemType::CharacterTokens, "tirlo_kavu", 7}}), "7 tirlo_kavu ");
    EXPECT_EQ(exchange({{ItemType::CharacterTokens, "tirlo_kavu", 15}, {ItemType::CharacterTokens, "tirlo_kavu", 15}}), "2 gems ");
    EXPECT_EQ(exchange({{ItemType::CharacterTokens, "tirlo_kavu", 25}, {ItemType::CharacterTokens, "tirlo_kavu", 7}}), "7 tirlo_kavu 2 gems ");
}

}
