/*
 * Shows the daily quests and the master quest with buttons that push them forward through the
 * quest manager. The manager holds the quests, and this page keeps only a status line, which is
 * set when a reward arrives and counted down while the page is drawn. Completing the master quest
 * answers through callbacks, so its outcome appears in a later state of the page and not in the
 * click itself.
 */
#include "tools/menu/QuestTester.h"
#include "engine/core/Enumeration.h"
#include "engine/core/TextFormatter.h"
#include "foundation/TimeUtils.h"
#include "meta/quests/DailyQuest.h"
#include "meta/quests/QuestManager.h"
#include "puzzle/tiles/TileObjectType.h"
#include "services/ServiceSignals.h"
#include "tools/menu/DebugControls.h"

using namespace engine;

namespace zarn {

namespace {

constexpr float STATUS_SECONDS = 5;

const char* GetStateWord(QuestState state)
{
    switch (state) {
    case QuestState::Active:
        return "Active";
    case QuestState::Completed:
        return "Completed";
    case QuestState::Rewarded:
        return "Rewarded";
    case QuestState::NotStarted:
        return "Not started";
    // Any state not named above reads as expired.
    default:
        return "Expired";
    }
}

}

void QuestTester::Inject(Container& container)
{
    DebugPage::Inject(container);
    container.Get(m_questManager);
}

// A new text replaces the old one and starts the five seconds again.
void QuestTester::SetStatusText(std::string text)
{
    m_statusText = std::move(text);
    m_statusTextTimeOut = STATUS_SECONDS;
}

void QuestTester::Draw(DebugControls& controls)
{
    // Time passes only in Draw, so a text stays while the page is not drawn. The count may sink
    // below 0, which does no harm, as SetStatusText sets it anew.
    m_statusTextTimeOut -= GetClock().GetRealDelta();
    if (m_statusTextTimeOut <= 0)
        m_statusText.clear();
    for (const QuestManager::Quest& quest : m_questManager->GetQuests())
        if (quest->questType == QuestType::Daily)
            controls.Row().Label(MakeGoalDebugString(quest.get())).SimpleButton("Complete progress", [this, quest] {
                m_questManager->DebugComplete(*quest);
            });
    DrawMasterQuest(controls);
    controls.Row().SimpleButton("Expire daily timer", [this] { ExpireDailyTimer(); });
    if (!m_statusText.empty())
        controls.Row().Label(m_statusText);
    controls.Row().Label(TimeUtils::TimeLeftToString(m_questManager->GetNextDailyQuestCreateTime() - GetClock().GetUtc()));
}

void QuestTester::DrawMasterQuest(DebugControls& controls)
{
    const QuestManager::Quest master = m_questManager->GetQuestByType(QuestType::DailyMaster);
    if (!master)
        return;
    controls.Row().Label(MakeGoalDebugString(master.get()));
    // The reward can be claimed only once the goals are met, and not a second time.
    if (master->CalculateIsCompleted() && master->state != QuestState::Rewarded)
        controls.SimpleButton("Complete master quest", [this] { CompleteMasterQuest(); });
}

// Looks the quest up again at the click. On success only the first reward is named in the status
// line, but the inventory sync is sent even when the list is empty. A failure is written to the
// log alone.
void QuestTester::CompleteMasterQuest()
{
    m_questManager->CompleteQuest(
        m_questManager->GetQuestByType(QuestType::DailyMaster),
        [this](const std::vector<QuestManager::QuestCompleteResponse>& rewards) {
            if (!rewards.empty())
                SetStatusText(FormatText("You have been rewarded {0} {1}", rewards[0].currencyGained, GetEnumeratorName(rewards[0].currencyType)));
            Dispatch<GameSignals::InventorySync>();
        },
        [](const std::string& message) { LogError("Could not complete master quest: " + message); });
}

// Moves the next creation time to two seconds from now, so the countdown at the foot of the page
// runs out shortly.
void QuestTester::ExpireDailyTimer() { m_questManager->SetNextDailyQuestCreateTime(GetClock().GetUtc() + std::chrono::seconds(2)); }

// Gives an empty text for a null quest. Each objective ends with a line break, so the state word
// stands on a line of its own.
std::string QuestTester::MakeGoalDebugString(const QuestBase* quest)
{
    if (!quest)
        return {};
    std::string text = quest->GetDisplayName();
    for (const std::unique_ptr<QuestObjective>& objective : quest->GetObjectives())
        text += objective->ToString() + "\n";
    return text + GetStateWord(quest->state);
}

// The quest runs for 24 hours from now and has one objective. It is only returned, not given to
// the manager.
std::shared_ptr<DailyQuest> QuestTester::CreateDailyQuestPop(TileObjectType type, int amount) const
{
    auto quest = std::make_shared<DailyQuest>();
    quest->startTime = GetClock().GetUtc();
    quest->endTime = quest->startTime + std::chrono::hours(24);
    quest->objectives.push_back(std::make_unique<QuestDestroyObjective>(type, amount));
    return quest;
}

std::shared_ptr<DailyQuest> QuestTester::CreateDailyQuest() const { return CreateDailyQuestPop(TileObjectType::BubbleColor1, 500); }

void QuestTester::GenerateMockDailyQuests()
{
    // Removes the manager's present quests first, so the mock ones do not mix with them.
    m_questManager->Clear();
    m_questManager->AddQuest(CreateDailyQuestPop(TileObjectType::BubbleColor1, 50));
    m_questManager->AddQuest(CreateDailyQuestPop(TileObjectType::BubbleColor2, 100));
    m_questManager->AddQuest(CreateDailyQuestPop(TileObjectType::BubbleColor3, 150));
}

}
