/*
 * Plays through sixty days, as 120 sessions twelve hours apart, and compares the game's books with
 * the test's own. A session is up to three levels, each followed by a visit to the map; PlayLevel,
 * ClaimQuests and VisitMap keep m_coins up to date, so the inventory is checked against a sum it
 * has not made itself. One test synchronizes with the server after each level, one does so once at
 * the end, and the third moves the clock far ahead and back. Chance comes from one seeded
 * generator, so an added or removed draw changes everything after it.
 */
#include "engine/core/Log.h"
#include "engine/core/TemporaryFolder.h"
#include "foundation/signals/LevelMeta.h"
#include "meta/gacha/PinataDraw.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "puzzle/playfield/TileObject.h"
#include "tests/services/PlayerServices.h"
#include "tools/cloud/GameServer.h"
#include <gmock/gmock.h>
#include <random>

using namespace std::chrono;

namespace zarn {

namespace {

// Somebody who plays twice a day with a bad connection, wins two of three levels, and takes everything that there is to take.
class SixtyDaysTest : public testing::Test {
protected:
    SixtyDaysTest() { StartGame(); }

    // Also serves as a restart. The new services open the same folder while the old ones still
    // exist, so the old ones must finish with it first. The clock is set before the local data is
    // loaded, so that loading sees the test's time.
    void StartGame()
    {
        if (m_player) {
            m_player->Step();
            m_player->userFolder.Finish();
        }
        m_player = std::make_unique<PlayerServices>(m_folder.GetPath(), m_server.GetAddress());
        m_player->clock->SetUtc(m_now);
        m_player->levels->LoadLocalData();
        m_player->remoteConfig->LoadLocalData();
        m_player->gacha->EnsureStarPinataInitialState();
    }
    // Moves the test's time, the server and the device together. The time may be negative, as when
    // a wrong clock is put right.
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
        // After the end of the content the last level is played again, and such a win is noted as
        // 0 in m_wonLevels.
        const int level = std::min(m_player->progress->GetHighestSagaLevelNumberReached(), m_player->levels->GetEndOfContentLevel());
        game.PrepareSagaLevel(level);
        // Scores are drawn from 100 to 399, so a win earns one, two or three stars with equal
        // chance: 199 gives one, 200 gives two.
        m_player->gameState->stars = Stars{100, 200, 300};
        game.HandleLevelStart();
        Dispatch<GameSignals::NewLevelStarted>(LevelMeta());
        using enum TileObjectType;
        for (const auto& [type, count] :
            std::map<TileObjectType, int>{{BubbleColor1, 40}, {BubbleColor2, 40}, {BubbleColor3, 40}, {BubbleColor4, 40}, {Glass, 8}, {TNT, 3}})
            for (int i = 0; i < count; i++) {
                // Quests are told by a call and other listeners by the signal, so both are needed
                // for each of the 171 tiles.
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
        // Comes after the badges because they pay experience, which may lift the player's level.
        // Coins from such levels are not added to m_coins; GetCoinsForPlayerLevels works them out
        // from the config.
        m_player->inventory->LevelUpAndDepositRewards();
        GachaManager& gacha = *m_player->gacha;
        // The loop below relies on this callback: claiming uses up the stars, and without it the
        // condition would go on being true.
        const engine::Callback<> payWithStars{*m_player->gameManager, [&gacha] { gacha.ClaimStarPinata(); }};
        while (m_player->progress->GetCurrentStarPinataState().HasEnoughStarsForClaiming(m_player->progress->GetTotalStarsCollected()))
            OpenPinata(gacha.GetConfig().GetData().starPinata, {.onStarPinataOpened = payWithStars});
        // Star pinatas do not depend on this feature, so they are opened before the check.
        if (!gacha.GetFeatureUnlocked())
            return;
        const PinataOffer& paper = *gacha.GetBasicPinataOffer();
        if (gacha.HasFreeGacha())
            OpenPinata(paper.pinata, {.isFree = true});
        while (gacha.HasEnoughTokensForBasicGacha()) {
            m_coins -= paper.cost;
            OpenPinata(paper.pinata, {.currency = paper.currency, .cost = paper.cost});
        }
    }
    void OpenPinata(const Pinata& pinata, const PinataPrice& price)
    {
        // Free and paid draws use the same pinata, so its category alone could not tell them apart
        // in the count.
        m_openedPinatas[price.isFree ? LootTableCategory::FreeDailyPinata : pinata.category]++;
        PinataDraw draw(m_player->runtime, pinata, price);
        draw.Inject(m_player->services);
        draw.WithdrawFromLootTable();
    }
    // Runs over a copy of the list, so that completing a quest may change the original meanwhile.
    // The payment callback counts completions rather than taps, and adds to m_coins the gains in
    // soft currency alone.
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
        // Level 1 is where the player starts, so someone at level 4 has had the rewards of configs
        // 1, 2 and 3.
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
            // A character counts by its level, anything else by its number. Amounts of zero are
            // left out, so an item that is listed with none equals one that is not listed.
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
        // Of 100 calls about 30 find no network, 14 get an error instead of an answer, and 56 go
        // well. Synchronize must return true in all three cases.
        m_player->orvel.isOnline = Happens(0.7);
        // The server has understood, but the player never learns.
        if (m_player->orvel.isOnline && Happens(0.2))
            m_server.SayInstead({{.status = 500}});
        const auto before = GetPossessions();
        ASSERT_TRUE(m_player->Synchronize());
        EXPECT_EQ(GetPossessions(), before);
        // Ends the replacement, so that later calls get real answers again.
        m_server.SayInstead({});
    }

    const engine::LogCapture m_log;
    // Folder and server are declared before the player, which uses both and so has to be destroyed
    // before them.
    const engine::TemporaryFolder m_folder;
    GameServer m_server;
    std::mt19937 m_random{60};
    // A Monday at eight in the morning, so sessions fall at 8:00 and 20:00 UTC.
    engine::UtcTime m_now = sys_days(2027y / January / 4) + 8h;
    std::unique_ptr<PlayerServices> m_player;
    // By the test's own count.
    int m_coins = 0;
    int m_paidQuests = 0;
    std::map<LootTableCategory, int> m_openedPinatas;
    // Each level that was won, or 0 when it had been won before.
    std::vector<int> m_wonLevels;
};

}

TEST_F(SixtyDaysTest, NothingIsLostAndNothingIsPaidTwice)
{
    std::map<int, int> friendsAtLevel;
    // A failed ASSERT in Synchronize leaves just that method, so the loop has to ask for it.
    for (int session = 0; session < 120 && !HasFatalFailure(); session++) {
        for (int i = 0; i < 3 && m_player->inventory->CanPlayLevel(); i++) {
            PlayLevel();
            VisitMap();
            // The highest level reached, less one, is the last one won. Since emplace keeps an
            // existing entry, the number of friends stays that of the first time.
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
    // The history is empty by now, so nothing unsent is lost and all that returns must come from
    // the server.
    m_player->inventory->ClearEverything();
    ASSERT_TRUE(m_player->Synchronize());
    EXPECT_EQ(GetPossessions(), possessions);
    EXPECT_FALSE(m_log.Has(engine::LogLevel::Error, "Server discarded"));

    // Friends come every seven or eight levels.
    for (const auto& [level, friends] : std::map<int, int>{{25, 4}, {55, 8}, {85, 12}, {115, 16}}) {
        // Checked first because at() throws for a missing level. A tolerance of 1 accepts 3 to 5
        // friends after level 25.
        ASSERT_TRUE(friendsAtLevel.contains(level));
        EXPECT_NEAR(friendsAtLevel.at(level), friends, 1) << "after level " << level;
    }
}

TEST_F(SixtyDaysTest, WithoutANetworkNothingIsMissing)
{
    for (int session = 0; session < 120; session++) {
        for (int i = 0; i < 3 && m_player->inventory->CanPlayLevel(); i++) {
            PlayLevel();
            VisitMap();
        }
        PassTime(12h);
        if (Happens(0.3))
            StartGame();
    }
    // Sixty days bring about one free pinata each, with two days to spare.
    EXPECT_GE(m_openedPinatas[LootTableCategory::FreeDailyPinata], 58);
    EXPECT_GT(m_openedPinatas[LootTableCategory::Basic], 50);
    EXPECT_GT(m_openedPinatas[LootTableCategory::Star], 10);
    EXPECT_GT(m_paidQuests, 100);
    EXPECT_GT(m_player->progress->GetPlayerLevel(), 10);
    // Up to 360 levels have been played without sending anything, besides quests and pinatas, so
    // the waiting history must stay far shorter than the list of all that happened.
    EXPECT_LT(m_player->inventory->GetOperationHistorySize(), 500);

    // A server that has never heard of the player takes it all.
    const auto possessions = GetPossessions();
    m_player->orvel.isOnline = true;
    ASSERT_TRUE(m_player->Synchronize());
    EXPECT_EQ(GetPossessions(), possessions);
    EXPECT_EQ(m_player->inventory->GetOperationHistorySize(), 0);
    EXPECT_FALSE(m_log.Has(engine::LogLevel::Error, "Server discarded"));
}

TEST_F(SixtyDaysTest, AClockThatIsSetRightKeepsNobodyWaiting)
{
    // Lives are refilled each time, so that lost levels cannot stop the climb to level 30.
    while (m_player->progress->GetHighestSagaLevelNumberReached() < 30) {
        m_player->inventory->RefillLives();
        PlayLevel();
    }
    const auto takeEverything = [this] {
        m_player->inventory->RefillLives();
        m_player->inventory->ConsumeLives(3);
        m_player->gacha->ConsumeFreeGacha();
        m_player->quests->SetHasRefreshedQuests(false);
    };
    // Everything is taken while the clock is 400 days ahead, so after the correction the notes of
    // when it happened lie in the future. Two lives are left of five; the third, the free pinata
    // and fresh quests must be there at once, not after 400 days.
    PassTime(days(400));
    takeEverything();
    PassTime(-days(400));
    EXPECT_EQ(m_player->inventory->GetLivesCount(), 3);
    EXPECT_TRUE(m_player->gacha->HasFreeGacha() && m_player->quests->GetHasRefreshedQuests());

    // From here on, everything takes its usual time.
    takeEverything();
    // Five minutes are too short for a new life, so two remain; a day then brings back all five.
    PassTime(5min);
    EXPECT_EQ(m_player->inventory->GetLivesCount(), 2);
    EXPECT_FALSE(m_player->gacha->HasFreeGacha() || m_player->quests->GetHasRefreshedQuests());
    PassTime(24h);
    EXPECT_EQ(m_player->inventory->GetLivesCount(), 5);
    EXPECT_TRUE(m_player->gacha->HasFreeGacha() && m_player->quests->GetHasRefreshedQuests());
}

}
