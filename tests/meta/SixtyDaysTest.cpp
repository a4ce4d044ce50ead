#include "engine/core/Log.h"
#include "foundation/signals/LevelMeta.h"
#include "meta/inventory/ItemOperations.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/playfield/TileObject.h"
#include "tests/services/GameServer.h"
#include "tests/services/PlayerServices.h"
#include <gmock/gmock.h>
#include <random>

using namespace std::chrono;

namespace zarn {

namespace {

// Somebody who plays twice a day with a bad connection, wins two of three levels, and takes everything that there is to take.
class SixtyDaysTest : public testing::Test {
protected:
    SixtyDaysTest() { StartGame(); }

    void StartGame()
    {
        if (m_player) {
            m_player->Step();
            m_player->userFolder.Finish();
        }
        m_player = std::make_unique<PlayerServices>(m_folder.path, m_server.GetAddress());
        m_player->clock->SetUtc(m_now);
        m_player->levels->LoadLocalData();
        m_player->remoteConfig->LoadLocalData();
        m_player->gacha->EnsureStarPinataInitialState();
    }
    void PassTime(seconds time)
    {
        m_now += time;
        m_server.Pass(time.count());
        m_player->clock->SetUtc(m_now);
        // Quests look at the clock once in a second.
        for (int frame = 0; frame < 70; frame++)
            m_player->Step();
    }
    bool Happens(double chance) { return std::bernoulli_distribution(chance)(m_random); }
    template <class Signal, class... Arguments> void Dispatch(Arguments&&... arguments)
    {
        m_player->runtime.GetSignals().Get<Signal>().Dispatch(std::forward<Arguments>(arguments)...);
    }

    void PlayLevel()
    {
        GameManager& game = *m_player->gameManager;
        const int level = std::min(m_player->progress->GetHighestSagaLevelNumberReached(), m_player->levels->GetEndOfContentLevel());
        game.PrepareSagaLevel(level);
        m_player->gameState->stars = Stars{100, 200, 300};
        game.HandleLevelStart();
        Dispatch<GameSignals::NewLevelStarted>(LevelMeta());
        using enum TileObjectType;
        for (const auto& [type, count] :
            std::map<TileObjectType, int>{{BubbleColor1, 40}, {BubbleColor2, 40}, {BubbleColor3, 40}, {BubbleColor4, 40}, {Glass, 8}, {TNT, 3}})
            for (int i = 0; i < count; i++) {
                m_player->quests->HandleTileDestroyed(type);
                Dispatch<GameSignals::TileObjectDisposed>(type, DisposeReasons::Matched);
            }
        game.HandleTurnEnded();
        LevelWinCondition condition(10);
        if (Happens(2.0 / 3)) {
            game.HandleLevelCompleted(std::uniform_int_distribution(100, 399)(m_random));
            m_coins += m_player->gameState->results->coinsGained;
            m_wonLevels.push_back(m_player->gameState->results->didLevelUp ? level : 0);
            Dispatch<GameSignals::LevelCompleted>(condition);
        } else {
            game.HandleLevelFailed();
            Dispatch<GameSignals::LevelFailed>(condition);
        }
    }

    // What the map offers after a level.
    void VisitMap()
    {
        m_player->badges->AutoLevelUpBadges();
        ClaimQuests(m_player->quests->GetQuests());
        ClaimQuests(m_player->quests->GetPendingQuests());
        m_player->inventory->LevelUpAndDepositRewards();
        GachaManager& gacha = *m_player->gacha;
        while (m_player->progress->GetCurrentStarPinataState().HasEnoughStarsForClaiming(m_player->progress->GetTotalStarsCollected())) {
            OpenPinata(gacha.GetConfig().GetData().starPinata, false);
            gacha.ClaimStarPinata();
        }
        if (!gacha.GetFeatureUnlocked())
            return;
        const PinataOffer& paper = *gacha.GetBasicPinataOffer();
        if (gacha.HasFreeGacha()) {
            OpenPinata(paper.pinata, true);
            gacha.ConsumeFreeGacha();
        }
        while (gacha.HasEnoughTokensForBasicGacha()) {
            m_player->inventory->Apply<InventoryWithdrawOperation>("Gacha", ItemType::SoftCurrency, paper.cost);
            m_coins -= paper.cost;
            OpenPinata(paper.pinata, false);
        }
    }
    void OpenPinata(const Pinata& pinata, bool isFree)
    {
        GachaManager& gacha = *m_player->gacha;
        const auto rewards = gacha.GetLootTable(pinata.category)
                                 ->WithdrawItems(pinata.itemOrItemSetWithdrawCount, gacha, gacha.GetRewardTypesToFilterOut(pinata.category));
        std::vector<BundleItem> items;
        for (const GachaItem& reward : gacha.ExchangeMaxedOutCharacterTokens(rewards))
            items.push_back(reward.ToInventoryItem());
        const std::int64_t claim = m_player->inventory->Apply<ClaimGachaOperation>(items, isFree, m_player->runtime.GetClock());
        for (const BundleItem& item : items)
            if (item.type == ItemType::CharacterTokens)
                m_player->characters->AutoUpgradeCharacter(item.id, claim);
    }
    void ClaimQuests(const std::vector<QuestManager::Quest>& quests)
    {
        const auto pay = [this](const std::vector<QuestManager::QuestCompleteResponse>& gains) {
            m_paidQuests++;
            for (const QuestManager::QuestCompleteResponse& gain : gains)
                m_coins += gain.currencyType == CurrencyType::SoftCurrency ? gain.currencyGained : 0;
        };
        // Twice, as by an impatient finger.
        for (const QuestManager::Quest& quest : std::vector(quests))
            for (int taps = 0; taps < 2; taps++)
                m_player->quests->CompleteQuest(quest, pay, [](const std::string&) {});
    }
    // What the player's own levels have brought so far.
    int GetCoinsForPlayerLevels() const
    {
        int coins = 0;
        for (int level = 1; level < m_player->progress->GetPlayerLevel(); level++)
            for (const BundleItem& reward : m_player->config->GetPlayerProfileConfig().GetConfigForNextLevel(level).rewards)
                coins += reward.type == ItemType::SoftCurrency ? reward.amount : 0;
        return coins;
    }

    // Everything but the lives, which only the device counts.
    std::map<std::string, int> GetPossessions() const
    {
        std::map<std::string, int> possessions;
        for (const auto& item : m_player->inventory->GetItems()) {
            const auto* character = dynamic_cast<const CharacterInventoryItem*>(item.get());
            const int amount = character ? character->level : item->count;
            if (item->type != ItemType::Lives && amount > 0)
                possessions[std::string(engine::GetEnumeratorName(item->type)) + " " + item->id] += amount;
        }
        return possessions;
    }
    // Neither an answer nor a missing one changes what the player has.
    void Synchronize()
    {
        m_player->orvel.isOnline = Happens(0.7);
        // The server has understood, but the player never learns.
        if (m_player->orvel.isOnline && Happens(0.2))
            m_server.SayInstead({{.status = 500}});
        const auto before = GetPossessions();
        ASSERT_TRUE(m_player->Synchronize());
        EXPECT_EQ(GetPossessions(), before);
        m_server.SayInstead({});
    }

    const engine::LogCapture m_log;
    const PlayerFolder m_folder;
    GameServer m_server;
    std::mt19937 m_random{60};
    engine::UtcTime m_now = sys_days(2027y / January / 4) + 8h;
    std::unique_ptr<PlayerServices> m_player;
    // By the test's own count.
    int m_coins = 0;
    int m_paidQuests = 0;
    // Each level that was won, or 0 when it had been won before.
    std::vector<int> m_wonLevels;
};

}

TEST_F(SixtyDaysTest, NothingIsLostAndNothingIsPaidTwice)
{
    std::map<int, int> friendsAtLevel;
    for (int session = 0; session < 120 && !HasFatalFailure(); session++) {
        for (int i = 0; i < 3 && m_player->inventory->CanPlayLevel(); i++) {
            PlayLevel();
            VisitMap();
            friendsAtLevel.emplace(m_player->progress->GetHighestSagaLevelNumberReached() - 1, m_player->inventory->GetUnlockedCharactersCount());
            Synchronize();
        }
        EXPECT_EQ(m_player->inventory->GetSoftCurrency(), m_coins + GetCoinsForPlayerLevels()) << "session " << session;
        PassTime(12h);
        if (Happens(0.3))
            StartGame();
    }
    EXPECT_GT(m_paidQuests, 100);
    std::erase(m_wonLevels, 0);
    EXPECT_EQ(std::set(m_wonLevels.begin(), m_wonLevels.end()).size(), m_wonLevels.size()) << "every level is new only once";

    m_player->orvel.isOnline = true;
    ASSERT_TRUE(m_player->Synchronize());
    EXPECT_EQ(m_player->inventory->GetOperationHistorySize(), 0);
    EXPECT_EQ(m_server.GetCount(ItemType::SoftCurrency), m_player->inventory->GetSoftCurrency());
    // Another device knows only what the server tells.
    const auto possessions = GetPossessions();
    m_player->inventory->ClearEverything();
    ASSERT_TRUE(m_player->Synchronize());
    EXPECT_EQ(GetPossessions(), possessions);
    EXPECT_FALSE(m_log.Has(engine::LogLevel::Error, "Server discarded"));

    // Friends come every seven or eight levels.
    for (const auto& [level, friends] : std::map<int, int>{{25, 4}, {55, 8}, {85, 12}, {115, 16}}) {
        ASSERT_TRUE(friendsAtLevel.contains(level));
        EXPECT_NEAR(friendsAtLevel.at(level), friends, 1) << "after level " << level;
    }
}

}
