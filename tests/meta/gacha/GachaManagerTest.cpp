/*
 * Checks the rules behind the piñatas: when the free one returns, which loot table applies, what
 * the player can afford, and where the contents go. The tests drive a set of player services kept
 * in a temporary folder, and change the situation through the remote config, the clock, the
 * progress and the inventory. Results are read back through the manager, the balances or the
 * operation log. Effects that need a frame, such as the return of the free piñata, are checked
 * after a call to Step.
 */
#include "meta/gacha/GachaManager.h"
#include "engine/core/TemporaryFolder.h"
#include "meta/gacha/PinataDraw.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ProgressOperations.h"
#include "services/ServiceSignals.h"
#include "tests/services/PlayerServices.h"
#include <gtest/gtest.h>

using namespace engine;
using namespace std::chrono;

namespace zarn {

namespace {

class GachaManagerTest : public testing::Test {
protected:
    GachaManagerTest() { player.levels->LoadLocalData(); }

    // Local time is two hours ahead of UTC.
    void SetLocalTime(minutes sinceMidnight) { clock->SetUtc(sys_days(2027y / March / 5) + sinceMidnight - hours(2)); }
    void SetConfig(const std::string& json) { player.remoteConfig->SetFromJson(R"({"gachaConfig": )" + json + "}"); }

    const LogCapture log;
    const TemporaryFolder folder;
    // Must stay below the folder: members are built in the order of declaration, and this one
    // needs the path. Destruction runs the other way, so the services go before the folder does.
    PlayerServices player{folder.GetPath()};
    std::shared_ptr<SteppedWallClock> clock = std::make_shared<SteppedWallClock>(UtcTime(), hours(2));
};

}

TEST_F(GachaManagerTest, TheFreePinataReturnsAtItsHour)
{
    player.runtime.GetClock().SetWallClock(clock);
    SetConfig(R"({"freeGachaRegenerateTime": 9})");
    int announced = 0;
    const Connection listening = player.runtime.GetSignals().Get<GameSignals::FreeGachaStateUpdated>().Listen([&] { announced++; });

    // The hour in the config is local: 9 o'clock at two hours ahead of UTC is 7h UTC. At 8:30 that
    // moment is still to come today; at 9:30 it has passed, and the answer moves to the next day.
    SetLocalTime(8h + 30min);
    EXPECT_EQ(player.gacha->GetNextFreeGachaTime(), UtcTime(sys_days(2027y / March / 5) + 7h));
    SetLocalTime(9h + 30min);
    EXPECT_EQ(player.gacha->GetNextFreeGachaTime(), UtcTime(sys_days(2027y / March / 6) + 7h));

    player.gacha->ConsumeFreeGacha();
    EXPECT_EQ(std::exchange(announced, 0), 1);
    SetLocalTime(24h + 8h + 59min);
    player.Step();
    EXPECT_FALSE(player.gacha->HasFreeGacha());
    EXPECT_EQ(announced, 0);
    SetLocalTime(24h + 9h + 1min);
    // Two frames but one announcement: the signal marks the change to available and is not
    // repeated while the piñata waits.
    player.Step();
    player.Step();
    EXPECT_TRUE(player.gacha->HasFreeGacha());
    EXPECT_EQ(announced, 1);
}

TEST_F(GachaManagerTest, EveryPlayerHasAFreePinataOfTheirOwn)
{
    EXPECT_FALSE(player.gacha->HasFreeGacha()) << "the first one comes with the next morning";
    player.LogIn("first");
    player.gacha->CheatSetFreeGachaTimer(-1);
    player.gacha->SaveLootTableProgress("star", 3);
    player.LogIn("second");
    EXPECT_FALSE(player.gacha->HasFreeGacha());
    EXPECT_EQ(player.gacha->GetLootTableProgress("star"), 0);
    player.LogIn("first");
    EXPECT_TRUE(player.gacha->HasFreeGacha());
    EXPECT_EQ(player.gacha->GetLootTableProgress("star"), 3);
}

TEST_F(GachaManagerTest, TheFirstTableThatFitsTheSagaIsTaken)
{
    SetConfig(R"({"lootTables": [{"tableName": "early", "category": "Basic", "levelRangeFrom": 1, "levelRangeTo": 10},
        {"tableName": "late", "category": "Basic", "levelRangeFrom": 5}, {"tableName": "star", "category": "Star"}]})");
    const auto getName = [&](int level) {
        const std::shared_ptr<const GachaLootTable> table = player.gacha->GetConfig().GetLootTable(LootTableCategory::Basic, level);
        return table ? table->tableName : "none";
    };
    // The upper end belongs to a range, and a missing levelRangeTo leaves it open. Level 0 lies
    // before both tables. Level 10 fits early (1 to 10) and late (from 5) and takes early, which
    // is listed first. Level 11 is left to late.
    EXPECT_EQ(getName(0), "none");
    EXPECT_EQ(getName(10), "early");
    EXPECT_EQ(getName(11), "late");

    EXPECT_EQ(player.gacha->GetLootTable(LootTableCategory::Basic), nullptr);
    player.progress->SetCurrentChapter(1);
    player.progress->SetLastLevel(12);
    // Holding the shared pointer keeps the table alive when the config it came from is replaced.
    const std::shared_ptr<const GachaLootTable> table = player.gacha->GetLootTable(LootTableCategory::Basic);
    SetConfig("{}");
    EXPECT_EQ(table->tableName, "late") << "a screen may still show it";
}

TEST_F(GachaManagerTest, KnowsWhatThePlayerCanOpen)
{
    // The premium offer costs 0, so a check that looked at every offer would say yes from the
    // start. Only the basic one counts, and 59 coins are one too few for it.
    player.remoteConfig->SetFromJson(R"({"gameConfig": {"featureUnlocks": [{"sagaLevel": 8, "unlockedFeature": "Pinata_Premium"}]},
        "gachaConfig": {"pinataMenuOffers": [{"currency": "HardCurrency", "cost": 0, "pinata": {"category": "Premium"}},
            {"currency": "SoftCurrency", "cost": 60, "pinata": {"category": "Basic"}}]}})");
    EXPECT_FALSE(player.gacha->GetAffordableBasicGachaAvailable());
    player.inventory->Apply<InventoryDepositOperation>("Quest", ItemType::SoftCurrency, 60);
    EXPECT_TRUE(player.gacha->GetAffordableBasicGachaAvailable());
    player.inventory->Apply<InventoryWithdrawOperation>("Gacha", ItemType::SoftCurrency, 1);
    EXPECT_FALSE(player.gacha->GetAffordableBasicGachaAvailable());
    player.gacha->CheatSetFreeGachaTimer(-1);
    EXPECT_TRUE(player.gacha->GetAffordableBasicGachaAvailable());

    player.progress->SetCurrentChapter(1);
    // The unlock level is reported in both cases, not just when the feature is open. The variable
    // starts at 0 each time, so that an old 8 cannot pass the check.
    for (const int level : {7, 8}) {
        player.progress->SetLastLevel(level);
        int unlockLevel = 0;
        EXPECT_EQ(player.gacha->GetPremiumPinataUnlocked(unlockLevel), level == 8);
        EXPECT_EQ(unlockLevel, 8);
    }
}

TEST_F(GachaManagerTest, AStarPinataLeadsToTheNextGoal)
{
    const auto getLog = [&] {
        std::string steps;
        for (const std::unique_ptr<OperationBase>& operation : player.inventory->GetOperations())
            if (const auto* claim = dynamic_cast<const ClaimStarGachaOperation*>(operation.get()))
                steps += std::to_string(claim->prevStarRequirement) + "-" + std::to_string(claim->curStarRequirement) + " ";
        return steps;
    };
    SetConfig(R"({"starPinataInterval": 10})");
    player.gacha->EnsureStarPinataInitialState();
    // The second call must add nothing, since the log already holds the step from 0 to 10.
    player.gacha->EnsureStarPinataInitialState();
    EXPECT_EQ(getLog(), "0-10 ");
    player.gacha->ClaimStarPinata();
    EXPECT_EQ(getLog(), "0-10 10-20 ");
    player.Step();
    // The second set of services opens the same folder while the first still exists, so whatever
    // the first has to write must be finished by then.
    player.userFolder.Finish();
    const PlayerServices later(folder.GetPath());
    EXPECT_EQ(later.progress->GetCurrentStarPinataState(), (StarPinataState{10, 20, 1}));
}

TEST_F(GachaManagerTest, WhatFallsOutOfAPinataBelongsToThePlayer)
{
    // Star has no table here, which the last check relies on. The premium table weighs the tokens
    // a million to one against the hammer, so a hammer can be expected only if the tokens are left
    // out of the draw.
    SetConfig(R"({"tokensToGemsExchangeRate": 5, "lootTables": [
        {"tableName": "paper", "category": "Basic", "items": [{"weight": 1, "rewardType": "Lives", "amount": 2}]},
        {"tableName": "free", "category": "FreeDailyPinata", "items": [{"weight": 1, "rewardType": "UnlimitedLives", "amount": 30}]},
        {"tableName": "royal", "category": "Premium", "items": [{"weight": 1000000, "rewardType": "CharacterTokensTirloKavu", "amount": 20},
            {"weight": 1, "rewardType": "BoosterHammer", "amount": 1}]}]})");
    ZarnInventory& inventory = *player.inventory;
    inventory.Apply<InventoryDepositOperation>("Quest", ItemType::SoftCurrency, 30);
    const auto open = [&](LootTableCategory category, bool isFree = false) {
        PinataDraw draw(player.runtime, {.category = category, .itemOrItemSetWithdrawCount = 1},
            {.currency = CurrencyType::SoftCurrency, .cost = 10, .isFree = isFree});
        draw.Inject(player.services);
        draw.WithdrawFromLootTable();
        return inventory.GetSoftCurrency();
    };
    const int lives = inventory.GetLivesCount();
    EXPECT_EQ(open(LootTableCategory::Basic), 20);
    EXPECT_EQ(inventory.GetLivesCount(), lives + 2);
    // Asks for Basic, yet the reward comes from the FreeDailyPinata table: isFree changes the
    // table as well as the price.
    EXPECT_EQ(open(LootTableCategory::Basic, true), 20);
    EXPECT_EQ(inventory.GetUnlimitedLivesTime(), 30min);

    player.characters->CheatSetCharacterLevel("tirlo_kavu", 99);
    EXPECT_EQ(open(LootTableCategory::Premium), 10);
    EXPECT_EQ(inventory.GetBoostersAmount("hammer"), 1) << "whoever cannot grow any more makes room for others";
    EXPECT_EQ(open(LootTableCategory::Star), 10) << "nobody pays for nothing";
}

TEST_F(GachaManagerTest, NoTokensAreLostOnThoseWhoCannotGrow)
{
    const CharacterConfig& kavu = *player.characters->FindByType(CharacterType::TirloKavu);
    player.characters->CheatSetCharacterLevel("tirlo_kavu", kavu.GetMaxLevel());
    ASSERT_EQ(player.inventory->GetMaxedOutCharacters(), std::vector{CharacterType::TirloKavu});

    // Looks only at the first resulting item. Gems carry no id, which tells them from tokens in
    // the text.
    const auto exchange = [&](GachaRewardType type, int amount) {
        GachaItem item;
        item.rewardType = type;
        item.amount = amount;
        const BundleItem got = player.gacha->ExchangeMaxedOutCharacterTokens({item}).at(0).ToInventoryItem();
        return std::to_string(got.amount) + " " + (got.id.empty() ? "gems" : got.id);
    };
    SetConfig(R"({"tokensToGemsExchangeRate": 5})");
    // Only whole gems are given: 14 / 5 makes 2. Four tokens would make none, so they stay tokens.
    // The other character can still grow and keeps its 14.
    EXPECT_EQ(exchange(GachaRewardType::CharacterTokensTirloKavu, 14), "2 gems");
    EXPECT_EQ(exchange(GachaRewardType::CharacterTokensTirloKavu, 4), "4 tirlo_kavu");
    EXPECT_EQ(exchange(GachaRewardType::CharacterTokensTirloDris, 14), "14 tirlo_dris");
    // A rate of 0 cannot be divided by, so the tokens come back unchanged and an error is logged.
    SetConfig(R"({"tokensToGemsExchangeRate": 0})");
    EXPECT_EQ(exchange(GachaRewardType::CharacterTokensTirloKavu, 14), "14 tirlo_kavu");
    EXPECT_TRUE(log.Has(LogLevel::Error, "Tokens to gems exchange rate not configured"));
}

}
