/*
 * Follows daily quests from being drawn to being paid, across the change of day, restarts, wrong
 * clocks and changes of player. The fixture fixes the time, unlocks the quests and supplies a
 * small pool; Pop reports destroyed tiles straight to the manager, PassTime moves the clock and
 * runs frames, and Claim asks for a reward. Show and ShowPurse put states and balances into text,
 * so one comparison covers them together.
 */
#include "engine/core/Log.h"
#include "engine/core/TemporaryFolder.h"
#include "meta/quests/DailyQuestGenerator.h"
#include "meta/quests/QuestScreens.h"
#include "puzzle/LevelSignals.h"
#include "puzzle/goals/LevelWinCondition.h"
#include "tests/services/PlayerServices.h"
#include <gtest/gtest.h>

namespace zarn {

namespace {

using namespace std::chrono;

// The pool has two quests for blue bubbles, and one that any bubble counts for.
const char* QUESTS = R"({"dailyQuestConfig": {
    "masterQuestRewardAmount": 5, "masterQuestRewardType": "HardCurrency", "dailyQuestXP": 10, "masterQuestXP": 20,
    "questsToPick": [{"difficulty": 1}, {"difficulty": 1}, {"difficulty": 2}, {"difficulty": 3}],
    "questConfigs": [
        {"questId": "blue", "questName": "quest.pop_blue", "difficulty": 1, "targetAmount": 2, "validGameObjects": ["BubbleColor4"],
            "rewards": [{"rewardType": "SoftCurrency", "rewardCount": 15}]},
        {"questId": "blue again", "questName": "quest.pop_blue", "difficulty": 1, "targetAmount": 2, "validGameObjects": ["BubbleColor4"],
            "rewards": [{"rewardType": "SoftCurrency", "rewardCount": 15}]},
        {"questId": "any", "questName": "no such text", "difficulty": 2, "targetAmount": 3, "validGameObjects": ["AnyBubble"],
            "rewards": [{"rewardType": "SoftCurrency", "rewardCount": 20}]}]}})";

// The quests change at 04:00: 4 h 30 min after this moment, and 28 h 30 min after it for the day
// that follows.
constexpr engine::UtcTime EVENING = sys_days(2027y / January / 4) + 23h + 30min;

// Its constructor sets the clock and the progress before the configuration brings the quests,
// since they begin at the current time and need a player who has unlocked them. m_quests refers
// into m_player and so has to be declared after it.
class QuestManagerTest : public testing::Test {
protected:
    QuestManagerTest()
        : m_player(m_folder.GetPath())
        , m_quests(*m_player.quests)
    {
        m_player.clock->SetUtc(EVENING);
        m_player.levels->LoadLocalData();
        m_player.progress->SetCurrentChapter(1);
        m_player.progress->SetLastLevel(20);
        m_player.remoteConfig->SetFromJson(QUESTS);
        m_player.Step();
    }

    // The default is the blue bubble, which counts for "blue" and "any" at once; another colour
    // counts for "any" alone.
    void Pop(int count, TileObjectType type = TileObjectType::BubbleColor4)
    {
        for (int i = 0; i < count; i++)
            m_quests.HandleTileDestroyed(type);
    }
    void PassTime(seconds time)
    {
        // The clock jumps in one go before the frames run, so no frame sees a time in between. A
        // negative time sets it back.
        m_player.clock->SetUtc(m_player.clock->GetUtc() + time);
        for (int frame = 0; frame < 70; frame++)
            m_player.Step();
    }
    // "blue Active 0/2, ..."
    static std::string Show(const std::vector<QuestManager::Quest>& quests)
    {
        std::string text;
        // The master quest is the one with an empty id. Four letters make "blue" and "blue again"
        // look alike, so the tests do not depend on which of the two was drawn; a shorter id such
        // as "any" is taken whole.
        for (const QuestManager::Quest& quest : quests)
            text += (text.empty() ? "" : ", ") + (quest->uniqueId.empty() ? "master" : quest->uniqueId.substr(0, 4)) + " "
                + std::string(engine::GetEnumeratorName(quest->state)) + " " + std::to_string(quest->GetObjectives().front()->progress) + "/"
                + std::to_string(quest->GetObjectives().front()->count);
        return text;
    }
    std::string Claim(const QuestManager::Quest& quest)
    {
        // Stays as it is if neither callback is called. Both write to this local variable, so they
        // must run before CompleteQuest returns.
        std::string result = "nothing";
        m_quests.CompleteQuest(
            quest,
            [&](const auto& response) {
                result.clear();
                for (const QuestManager::QuestCompleteResponse& gain : response)
                    result += std::to_string(gain.currencyGained) + " " + std::string(engine::GetEnumeratorName(gain.currencyType));
            },
            [&](const std::string& error) { result = error; });
        return result;
    }
    std::string ShowPurse() const
    {
        const ZarnInventory& inventory = *m_player.inventory;
        return std::to_string(inventory.GetSoftCurrency()) + " coins, " + std::to_string(inventory.GetHardCurrency()) + " gems, "
            + std::to_string(inventory.GetCount(ItemType::Experience)) + " xp";
    }

    const engine::LogCapture m_log;
    const engine::TemporaryFolder m_folder;
    PlayerServices m_player;
    QuestManager& m_quests;
};

}

TEST_F(QuestManagerTest, DrawsNoTwoQuestsForTheSameTiles)
{
    // The second quest for blue bubbles is refused, and for the last slot there is none in the pool.
    EXPECT_EQ(Show(m_quests.GetQuests()), "blue Active 0/2, any Active 0/3, master Active 0/2");
    EXPECT_EQ(m_quests.GetQuests()[0]->GetDisplayName(), "Pop 2 blue bubbles");
    // A name without a translation is shown as it stands.
    EXPECT_EQ(m_quests.GetQuests()[1]->GetDisplayName(), "no such text");
    EXPECT_TRUE(m_quests.HasQuestChangesAvailable());
    EXPECT_NE(m_player.mailbox->GetMessage(Mailbox::ID_DAILY_QUESTS), nullptr);
}

TEST_F(QuestManagerTest, CountsTilesTellsOfItAndPaysOnce)
{
    Pop(1, TileObjectType::BubbleColor1);
    Pop(1);
    // The other colour gave "any" its first bubble; the blue one then counted for both quests.
    EXPECT_EQ(Show(m_quests.GetQuests()), "blue Active 1/2, any Active 2/3, master Active 0/2");
    // The last blue bubble completes both quests, and with them the master quest, which is not told of.
    Pop(2);
    // "any" was given four bubbles and needs three: progress stops at the target.
    EXPECT_EQ(Show(m_quests.GetQuests()), "blue Completed 2/2, any Completed 3/3, master Completed 2/2");
    EXPECT_EQ(m_player.screens.GetOpenCount(), 2u);
    ASSERT_NE(m_player.screens.GetFirst<QuestCompleteScreen>(), nullptr);
    EXPECT_EQ(m_player.screens.GetFirst<QuestCompleteScreen>()->quest, m_quests.GetQuests().front());

    EXPECT_EQ(Claim(m_quests.GetQuests()[0]), "15 SoftCurrency");
    EXPECT_EQ(Claim(m_quests.GetQuests()[0]), "Quest state was Rewarded");
    EXPECT_EQ(Claim(m_quests.GetQuestByType(QuestType::DailyMaster)), "5 HardCurrency");
    // Experience is 10 for the quest and 20 for the master quest. The 20 coins of "any" have not
    // been claimed, which is why a reward is still waiting below.
    EXPECT_EQ(ShowPurse(), "15 coins, 5 gems, 30 xp");
    EXPECT_TRUE(m_quests.HasUnrewardedDailyQuests());
}

TEST_F(QuestManagerTest, GivesNewQuestsEveryDayAndKeepsRewardsThatWait)
{
    Pop(2);
    EXPECT_EQ(m_quests.GetNextDailyQuestCreateTime(), EVENING + 4h + 30min);
    PassTime(4h + 29min);
    EXPECT_FALSE(m_quests.HasPendingQuests());
    PassTime(1min);
    // Now it is 04:00. The finished quest waits for its reward, while "any", left at 2/3, is gone,
    // and a new set has begun.
    EXPECT_EQ(Show(m_quests.GetPendingQuests()), "blue Pending 2/2");
    EXPECT_EQ(Show(m_quests.GetQuests()), "blue Active 0/2, any Active 0/3, master Active 0/2");
    EXPECT_EQ(m_quests.GetNextDailyQuestCreateTime(), EVENING + 28h + 30min);

    // A quest from the day before still pays its coins, but its experience is lost.
    EXPECT_EQ(Claim(m_quests.GetPendingQuests().front()), "15 SoftCurrency");
    EXPECT_EQ(ShowPurse(), "15 coins, 0 gems, 0 xp") << "too late for experience";
    EXPECT_FALSE(m_quests.HasPendingQuests());
}

TEST_F(QuestManagerTest, AreDoneAndPaidNoEarlierThanTheyBegin)
{
    // Back to 21:30, two hours before the quests begin, as when a player corrects a clock that ran
    // ahead.
    PassTime(-2h);
    Pop(2);
    // Bubbles count already, but the state does not move on and the master quest takes no notice
    // of a quest that is full.
    EXPECT_EQ(Show(m_quests.GetQuests()), "blue NotStarted 2/2, any NotStarted 2/3, master NotStarted 0/2");
    EXPECT_FALSE(m_quests.HasUnrewardedQuests());
    EXPECT_EQ(Claim(m_quests.GetQuests().front()), "Quest state was NotStarted");
    EXPECT_EQ(m_player.screens.GetOpenCount(), 0u);
    PassTime(2h);
    // Once the start is reached, the progress made before it completes the quest, which is
    // announced and now pays in full.
    EXPECT_EQ(Show(m_quests.GetQuests()), "blue Completed 2/2, any Active 2/3, master Active 1/2");
    EXPECT_EQ(m_player.screens.GetOpenCount(), 1u);
    EXPECT_EQ(Claim(m_quests.GetQuests().front()), "15 SoftCurrency");
    EXPECT_EQ(ShowPurse(), "15 coins, 0 gems, 10 xp");
}

TEST_F(QuestManagerTest, StayDoneAlthoughTheGameEndsAtOnce)
{
    PassTime(1s);
    Pop(2);
    // A single frame after the last bubble has to be enough to store the result; Finish then
    // completes the writing before the folder is opened again.
    m_player.Step();
    m_player.userFolder.Finish();
    EXPECT_EQ(PlayerServices(m_folder.GetPath()).quests->GetQuests().front()->state, QuestState::Completed);
    Claim(m_quests.GetQuests().front());
    m_player.Step();
    m_player.userFolder.Finish();
    EXPECT_EQ(PlayerServices(m_folder.GetPath()).quests->GetQuests().front()->state, QuestState::Rewarded) << "it would be paid again";
}

TEST_F(QuestManagerTest, WhatWasDoneBeforeItBeganIsNotForgottenWhileTheGameIsClosed)
{
    PassTime(-2h);
    Pop(2);
    // From 21:30 to 04:30 in one jump, over the change at 04:00. No frame falls into the quests'
    // own day, and still the finished one must end up waiting for its reward.
    PassTime(7h);
    EXPECT_EQ(Show(m_quests.GetPendingQuests()), "blue Pending 2/2");
}

TEST_F(QuestManagerTest, AreStillTheSameAfterARestart)
{
    // In the middle of a level.
    Pop(2);
    PassTime(1s);
    m_player.userFolder.Finish();
    const PlayerServices later(m_folder.GetPath());
    // Compares with the quests still in memory, so progress in the middle of a level has to be
    // stored without the level's end.
    EXPECT_EQ(Show(later.quests->GetQuests()), Show(m_quests.GetQuests()));
    EXPECT_EQ(later.quests->GetNextDailyQuestCreateTime(), m_quests.GetNextDailyQuestCreateTime());
    EXPECT_TRUE(later.quests->GetHasRefreshedQuests()) << "the player has not looked at them yet";
}

TEST_F(QuestManagerTest, BelongToOnePlayer)
{
    // Gives the nameless player a name, so the quests drawn by the fixture now belong to anna.
    m_player.LogIn("anna");
    Pop(2);
    LevelWinCondition lost(10);
    m_player.runtime.GetSignals().Get<GameSignals::LevelFailed>().Dispatch(lost);
    const QuestManager::Quest quest = m_quests.GetQuests().front();
    m_player.LogIn("ben");
    EXPECT_EQ(Show(m_quests.GetQuests()), "");
    // A quest held from before the login must not pay into the purse of the player who came after.
    EXPECT_EQ(Claim(quest), "The quest is another player's");
    m_player.LogIn("anna");
    EXPECT_EQ(Show(m_quests.GetQuests()), "blue Completed 2/2, any Active 2/3, master Active 1/2");
    EXPECT_EQ(m_quests.GetNextDailyQuestCreateTime(), EVENING + 4h + 30min);
    EXPECT_EQ(Claim(m_quests.GetQuests().front()), "15 SoftCurrency");
}

TEST_F(QuestManagerTest, ComeWithTheLevelThatUnlocksThem)
{
    m_player.LogIn("anna");
    // The second name is a different player, one without the progress set by the fixture, so even
    // a configuration with quests gives ben none.
    m_player.LogIn("ben");
    m_player.remoteConfig->SetFromJson(QUESTS);
    PassTime(1s);
    EXPECT_EQ(Show(m_quests.GetQuests()), "");

    // The signal carries just the win condition; what the level unlocked is read from the game
    // state, which must be filled in before the dispatch.
    m_player.gameState->results = GameStateObject::LevelResults{.featuresUnlockedAfterLevel = {UnlockableFeature::Quests}, .didLevelUp = true};
    LevelWinCondition won(10);
    m_player.runtime.GetSignals().Get<GameSignals::LevelCompleted>().Dispatch(won);
    EXPECT_EQ(m_quests.GetQuests().size(), 3u);
    // Nothing has stepped since the signal, so the new quests are both drawn and stored while it
    // is being handled.
    EXPECT_TRUE(m_player.prefs->HasString("QuestData"));
}

}
