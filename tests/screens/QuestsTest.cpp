/*
 * Follows the quests of a day from the list on the map to their rewards, the master quest, the
 * change of day and the notices of completion. The fixture prepares a player with fresh quests,
 * and its helpers finish them and open the tab. What OpenTab brings up depends on the quests: the
 * daily list, the master reward once the daily ones are claimed, or the missed ones if an earlier
 * day left some. Rewards are checked twice, in the inventory at once and in the status bar after
 * they have flown, and m_syncs counts the InventorySync signals on the way.
 */
#include "engine/ui/Button.h"
#include "meta/quests/DailyQuest.h"
#include "meta/quests/QuestScreens.h"
#include "screens/gifts/PopupPinata.h"
#include "screens/quests/PopupDailyMasterComplete.h"
#include "screens/quests/PopupDailyQuest.h"
#include "screens/quests/PopupMissedQuests.h"
#include "screens/quests/PopupQuestComplete.h"
#include "screens/quests/QuestView.h"
#include "services/IServiceScreens.h"
#include "tests/screens/GiftsTest.h"
#include "ui/bars/MapMenuBar.h"
#include "ui/dialogs/PopupGenericMessage.h"
#include "ui/popups/ServiceScreens.h"
#include "ui/widgets/ValueToText.h"

using namespace engine;

namespace zarn {

namespace {

// A player on the map, with the quests of a day.
class QuestsTest : public GiftsTest {
protected:
    // The members below are initialized before this body runs, so m_manager can be used here and
    // m_counting is already listening.
    QuestsTest()
    {
        m_player.SetLevelReached(45);
        m_player.Step(2);
        // OpenTab needs the menu bar, and the reward test reads the counter in the status bar.
        m_player.Get<PopupManager>().InitializeAndShowStatusBarAndMapMenuBar();
        m_manager.SetNotificationsDisabled(true);
        m_manager.GenerateNewQuests();
        m_player.stage.GetRuntime().GetSignals().Get<GameSignals::InventorySync>().Dispatch();
        // The signal dispatched just above was counted too, so the tests start again from zero.
        m_syncs = 0;
    }

    // Fills the first objective to its full count and lets the quest itself notice that it is
    // complete. A quest without objectives must not be passed in, as front() needs one.
    void Finish(QuestBase& quest)
    {
        QuestObjective& objective = *quest.objectives.front();
        objective.SetProgress(objective.count);
        quest.CheckIfCompleted(m_player.stage.GetRuntime().GetSignals());
    }
    void FinishAll()
    {
        for (const QuestManager::Quest& quest : m_manager.GetQuests())
            Finish(*quest);
    }
    void OpenTab()
    {
        m_player.Get<PopupManager>().GetMapMenuBar().OpenQuests();
        m_player.Step(1);
    }
    template <class T> T* FindOpened() { return m_player.Get<PopupManager>().GetOpenedPopup<T>(); }

    QuestManager& m_manager = m_player.Get<QuestManager>();
    int m_syncs = 0;
    // Declared after m_syncs, so the number exists before the listener can raise it.
    const Connection m_counting = m_player.stage.GetRuntime().GetSignals().Get<GameSignals::InventorySync>().Listen([this] { m_syncs++; });
};

}

TEST_F(QuestsTest, RewardIsPaidOnceAndTheCounterFollows)
{
    // Held by value, so the quest stays at hand whatever becomes of the manager's list when the
    // reward is claimed.
    const QuestManager::Quest quest = m_manager.GetQuests().front();
    Finish(*quest);
    OpenTab();
    auto* tab = FindOpened<PopupDailyQuest>();
    ASSERT_TRUE(tab);
    const int reward = quest->rewardItems.front().rewardCount;
    const ValueToText& counter = *m_player.Get<PopupManager>().GetStatusBar().GetCounter(ItemType::SoftCurrency).number;
    // The second tap comes 0.1 seconds later, while the first reward is still on its way, and must
    // not pay again.
    m_player.Tap("Quests/View/Rows/row(Copy)", 0.1);
    m_player.TapAnyway("Quests/View/Rows/row(Copy)", 0.1);
    // It belongs to the player before it has flown.
    EXPECT_EQ(m_player.Count(ItemType::SoftCurrency), reward);
    // One of the three daily quests now counts towards the master quest.
    EXPECT_EQ(m_player.GetText("Master/Bar/Text"), "1/3");
    m_player.Step(6);
    EXPECT_EQ(counter.GetValue(), reward);
    EXPECT_EQ(m_syncs, 1);
}

TEST_F(QuestsTest, UnfinishedOneLeadsBackToTheMap)
{
    // Any screen can stand for the map.
    m_player.Get<ServiceScreens>().Register<MainHubScreen>([](PopupManager& popups, const MainHubScreen& wish) -> Popup& {
        auto& popup = popups.GetPopup<PopupGenericMessage>();
        // Calls the Open of the base class with the wish's properties, since this popup merely
        // takes the place of the map and has no message to show.
        popup.Popup::Open(wish.properties);
        return popup;
    });
    OpenTab();
    m_player.Tap("Quests/View/Rows/row(Copy)");
    EXPECT_FALSE(FindOpened<PopupDailyQuest>());
    EXPECT_EQ(m_player.Get<PopupManager>().GetMapMenuBar().GetCurrentTab(), MapMenuBar::TabType::Map);
}

TEST_F(QuestsTest, LastRewardOfTheDayLeadsToTheMasterQuest)
{
    FinishAll();
    OpenTab();
    auto* tab = FindOpened<PopupDailyQuest>();
    for (const QuestManager::Quest& quest : m_manager.GetQuests()) {
        // The master quest is in the same list but is claimed in its own popup.
        if (quest->questType != QuestType::Daily)
            continue;
        // Checked before each press: the rewards before the last one must leave the input free,
        // and just the last one locks it.
        EXPECT_FALSE(m_player.Get<PopupManager>().IsInputLocked());
        tab->OnButtonPress(quest);
    }
    // Nothing else can be done until the coins are there. Several rewards at once end in one sync.
    EXPECT_TRUE(m_player.Get<PopupManager>().IsInputLocked());
    m_player.Step(7);
    EXPECT_EQ(m_syncs, 1);
    EXPECT_FALSE(m_player.Get<PopupManager>().IsInputLocked());
    ASSERT_TRUE(FindOpened<PopupDailyMasterComplete>());
    EXPECT_FALSE(m_player.IsShown("Frame/Complete"));

    // Taken before the claim, so that the check below sees what this one reward adds.
    const int gems = m_player.Count(ItemType::HardCurrency);
    m_player.Tap("Frame/Claim", 0.1);
    m_player.TapAnyway("Frame/Claim", 7);
    EXPECT_EQ(m_player.Count(ItemType::HardCurrency), gems + 5);
    EXPECT_FALSE(FindOpened<PopupDailyMasterComplete>());
    EXPECT_TRUE(m_player.IsShown("Frame/Complete"));
    EXPECT_FALSE(m_player.IsShown("Frame/Open"));

    // The day's coins pay for the piñata there.
    m_player.Tap("Complete/Pinata");
    EXPECT_TRUE(FindOpened<PopupPinata>());
}

TEST_F(QuestsTest, NewDayBeginsWhileAllIsDone)
{
    Clock& clock = m_player.stage.GetRuntime().GetClock();
    // The time left is compared at the end, so the clock is put on a stepped wall clock that
    // begins at the present time.
    clock.SetWallClock(std::make_shared<SteppedWallClock>(clock.GetUtc()));
    FinishAll();
    // Goes through a copy, because completing a quest may change the list that the loop would
    // otherwise walk.
    for (const QuestManager::Quest& quest : std::vector(m_manager.GetQuests()))
        m_manager.CompleteQuest(
            quest, [](const auto&) {}, [](const std::string& error) { FAIL() << error; });
    // Begins here, so that errors logged while the quests were completed do not count against the
    // tab.
    const LogCapture log;
    OpenTab();
    EXPECT_TRUE(m_player.IsShown("Frame/Complete"));
    EXPECT_FALSE(log.Has(LogLevel::Error, ""));
    // The tab stays open over the change of day and has to switch to the new quests by itself.
    m_manager.GenerateNewQuests();
    m_player.Step(1);
    EXPECT_TRUE(m_player.IsShown("Frame/Open"));
    const std::string left = m_player.GetText("Master/Time/Left");
    m_player.Step(2);
    EXPECT_NE(m_player.GetText("Master/Time/Left"), left);
}

TEST_F(QuestsTest, MasterRewardIsOfferedInOnePlaceWhenItsDayEnds)
{
    FinishAll();
    for (const QuestManager::Quest& quest : std::vector(m_manager.GetQuests()))
        if (quest->questType == QuestType::Daily)
            m_manager.CompleteQuest(
                quest, [](const auto&) {}, [](const std::string& error) { FAIL() << error; });
    OpenTab();
    ASSERT_TRUE(FindOpened<PopupDailyMasterComplete>());
    // The reward now belongs to a past day: its popup has to go, and the one for missed quests
    // offers it instead.
    m_manager.GenerateNewQuests();
    m_player.Step(1);
    EXPECT_FALSE(FindOpened<PopupDailyMasterComplete>());
    auto* missed = FindOpened<PopupMissedQuests>();
    ASSERT_TRUE(missed);
    missed->OnClaimButtonPressed(m_manager.GetPendingQuests().front());
    m_player.Step(6);
    EXPECT_EQ(m_player.Count(ItemType::HardCurrency), 5);
    EXPECT_FALSE(FindOpened<PopupMissedQuests>());
}

TEST_F(QuestsTest, RewardIsOfferedOnceTheQuestHasBegun)
{
    const QuestManager::Quest quest = m_manager.GetQuests().front();
    // The clock was set back.
    quest->startTime += std::chrono::hours(3);
    // Undoes the state as well, for moving the start time alone would leave a quest that is
    // already running.
    m_manager.SetQuestState(*quest, QuestState::NotStarted, false);
    Finish(*quest);
    OpenTab();
    // Looks the row up at each call, so no pointer to it is kept while time runs.
    const auto getState = [this] { return m_player.Find("Quests/View/Rows/row(Copy)")->Get<QuestView>()->GetState(); };
    EXPECT_EQ(getState(), QuestView::State::InProgress);
    // The start is in the past again. The open row has to notice this by itself within 1.5
    // seconds.
    quest->startTime -= std::chrono::hours(3);
    m_player.Step(1.5);
    EXPECT_EQ(getState(), QuestView::State::Claimable);
}

TEST_F(QuestsTest, ForgottenOnesStayUntilAllAreTaken)
{
    FinishAll();
    m_manager.GenerateNewQuests();
    // A copy, since each claim may shorten the manager's list. The four are three daily quests and
    // the master quest.
    const std::vector<QuestManager::Quest> pending = m_manager.GetPendingQuests();
    ASSERT_EQ(pending.size(), 4U);
    OpenTab();
    auto* missed = FindOpened<PopupMissedQuests>();
    ASSERT_TRUE(missed);
    for (const QuestManager::Quest& quest : pending) {
        // Holds before the last claim too: the popup closes after the fourth one, not earlier.
        EXPECT_TRUE(missed->IsOpened());
        missed->OnClaimButtonPressed(quest);
        m_player.Step(6);
    }
    EXPECT_FALSE(FindOpened<PopupMissedQuests>());
    EXPECT_EQ(m_player.Count(ItemType::HardCurrency), 5);
}

TEST_F(QuestsTest, NoticesComeOneAfterTheOther)
{
    for (const char* name : {"First", "Second"}) {
        auto quest = std::make_shared<DailyQuest>();
        quest->dailyQuestDisplayName = name;
        quest->iconId = "quest_red";
        quest->objectives.push_back(std::make_unique<QuestObjective>(5));
        m_player.Get<IServiceScreens>().Show(QuestCompleteScreen{.quest = quest});
    }
    // The first notice is still there after 3.5 seconds, the second one has replaced it by 5.5,
    // and both are gone by 9.5.
    m_player.Step(3.5);
    EXPECT_EQ(m_player.GetText("Frame/Description"), "First");
    m_player.Step(2);
    EXPECT_EQ(m_player.GetText("Frame/Description"), "Second");
    m_player.Step(4);
    EXPECT_FALSE(FindOpened<PopupQuestComplete>());
}

TEST_F(QuestsTest, NoticeLeavesUpwards)
{
    auto& notice = m_player.GetPopup<PopupQuestComplete>();
    notice.DebugOpen();
    m_player.Step(1);
    const SceneObject& frame = *notice.GetObject().Find("Frame");
    // The height at rest, read after a second so that the notice has finished coming in.
    const float rest = frame.GetPosition().y;
    notice.Close();
    m_player.Step(0.1);
    // The way out starts slowly and gathers speed: at most 60 units in the first tenth of a
    // second, more than 60 after the second.
    EXPECT_NEAR(frame.GetPosition().y, rest, 60);
    m_player.Step(0.1);
    EXPECT_GT(frame.GetPosition().y, rest + 60);
}

TEST_F(QuestsTest, RowShowsHowFarTheQuestIs)
{
    OpenTab();
    auto& row = *m_player.Find("Quests/View/Rows/row(Copy)")->Get<QuestView>();
    // Progress is kept between 0 and the goal: 7 of 5 reads "5/5", and -1 reads "0/5".
    row.SetProgression(7, 5);
    EXPECT_EQ(m_player.GetText("Rows/row(Copy)/Bar/Text"), "5/5");
    row.SetProgression(-1, 5);
    EXPECT_EQ(m_player.GetText("Rows/row(Copy)/Bar/Text"), "0/5");

    // This quest has no reward items, so the row must cope with an empty list and show no
    // experience.
    DailyQuest quest;
    quest.iconId = "quest_red";
    quest.objectives.push_back(std::make_unique<QuestObjective>(5));
    quest.state = QuestState::Rewarded;
    row.SetQuest(quest);
    EXPECT_FALSE(row.GetObject().Get<Button>()->IsInteractable());
    EXPECT_EQ(m_player.GetText("Rows/row(Copy)/Reward/Experience"), "");
}

}
