/*
 * Lists today's quests, lets the player claim them and leads on to the master quest's reward.
 * UpdateView rebuilds everything from the quest manager when the popup is filled, when new quests
 * start and when a quest is completed; Refresh renews only the progress, the menu bar and the
 * choice between quests and countdown. A claim goes from OnButtonPress through CompleteQuest to
 * OnClaimSuccess, then to FlyReward and OnRewardArrived. m_viewDictionary finds the view of a
 * quest when the answer comes, and m_currencyFlowsRunning holds back the inventory sync until the
 * last flight has landed.
 */
#include "screens/quests/PopupDailyQuest.h"
#include "engine/core/Log.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "meta/gacha/GachaManager.h"
#include "meta/mailbox/Mailbox.h"
#include "meta/quests/QuestBase.h"
#include "screens/gifts/PopupPinata.h"
#include "screens/quests/PopupDailyMasterComplete.h"
#include "screens/quests/PopupMissedQuests.h"
#include "screens/quests/QuestView.h"
#include "services/ServiceSignals.h"
#include "ui/bars/MapMenuBar.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/ScrollList.h"
#include "ui/widgets/ValuesToText.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<PopupDailyQuest> TYPE;

void PopupDailyQuest::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_questManager, m_gachaManager, m_mailbox);
}

void PopupDailyQuest::OnCreated()
{
    Listen<GameSignals::DailyQuestsStarted>([this] { UpdateView(); });
    Listen<GameSignals::QuestCompleted>([this] { UpdateView(); });
}

void PopupDailyQuest::UpdateView()
{
    m_questManager->SetHasRefreshedQuests(false);
    AddRows();
    // First of all: a countdown only begins in what is seen.
    Refresh();
    ShowMasterQuest();
    OpenMissedQuests();
    // Covers a master reward that is already waiting when the view is filled. One that becomes due
    // through a claim is also handled in OnRewardArrived, after the coins.
    if (MasterQuestComplete())
        OpenMasterQuestComplete();
    if (const auto news = m_mailbox->GetMessage("dailyquests"))
        m_mailbox->MarkMessageRead(*news);
}

void PopupDailyQuest::AddRows()
{
    // Emptied together with the list, because its entries point to the rows that Clear removes.
    // The master quest's entry goes too and is put back by ShowMasterQuest.
    m_viewDictionary.clear();
    m_quests->Clear();
    for (const QuestManager::Quest& quest : m_questManager->GetQuests()) {
        if (quest->questType == QuestType::DailyMaster)
            continue;
        auto& row = m_quests->AddRow<QuestView>();
        row.SetQuest(*quest);
        // The callback holds its own copy of the quest, so it does not depend on the loop or on
        // the manager's list.
        row.SetClaimButtonCallback([this, quest] { OnButtonPress(quest); });
        m_viewDictionary[quest] = &row;
    }
}

void PopupDailyQuest::ShowMasterQuest()
{
    const QuestManager::Quest master = m_questManager->GetQuestByType(QuestType::DailyMaster);
    m_masterQuestView->GetObject().SetActive(master != nullptr);
    if (!master)
        return;
    m_masterQuestView->SetQuest(*master, m_questManager->GetNextDailyQuestCreateTime());
    m_masterQuestView->SetClaimButtonCallback([this, master] { OnButtonPress(master); });
    // Entered next to the ordinary rows, so OnClaimSuccess can mark the master quest as claimed in
    // the same way.
    m_viewDictionary[master] = m_masterQuestView;
}

void PopupDailyQuest::OpenMissedQuests()
{
    // An open one adds by itself what is new.
    if (m_questManager->HasPendingQuests() && !m_popupManager->IsPopupOpen<PopupMissedQuests>())
        m_popupManager->GetPopup<PopupMissedQuests>().Open();
}

void PopupDailyQuest::OpenMasterQuestComplete()
{
    const QuestManager::Quest master = m_questManager->GetQuestByType(QuestType::DailyMaster);
    // The reward is claimed and flown in the other popup. Its callback therefore passes empty
    // responses, which makes OnClaimSuccess mark the view and sync without a second flight.
    m_popupManager->GetPopup<PopupDailyMasterComplete>().Open({
        .quest = master,
        .claimedCallback = {*this, [this, master] { OnClaimSuccess({}, master); }},
        .nextQuests = m_questManager->GetNextDailyQuestCreateTime(),
    });
}

bool PopupDailyQuest::MasterQuestComplete() const
{
    const QuestManager::Quest master = m_questManager->GetQuestByType(QuestType::DailyMaster);
    // False when there is no master quest. Both callers of OpenMasterQuestComplete ask this first,
    // so that one has a quest to pass on.
    return master && master->IsRewardWaiting() && !m_questManager->HasUnrewardedDailyQuests();
}

void PopupDailyQuest::Refresh()
{
    m_popupManager->GetMapMenuBar().UpdateView();
    ShowProgress();
    const bool isAllDone = AreAllQuestsRewarded();
    // Switched before the countdown begins, because CoCountdown ends at once when its text is not
    // active.
    m_allQuestsComplete->SetActive(isAllDone);
    m_questsContainer->SetActive(!isAllDone);
    // Refresh runs after each claim and each update; without this, an earlier countdown would go
    // on writing to the same text beside the new one.
    m_countdown.Stop();
    if (isAllDone)
        m_countdown
            = BeginRoutine(QuestView::CoCountdown(GetClock(), m_questManager->GetNextDailyQuestCreateTime(), m_timer, QuestView::COUNTDOWN_FORMAT));
}

bool PopupDailyQuest::AreAllQuestsRewarded() const
{
    // The master quest counts here as well, so the countdown waits until its reward is taken too.
    // An empty list also counts as all done.
    return std::ranges::all_of(m_questManager->GetQuests(),
        [](const QuestManager::Quest& quest) { return quest->CalculateIsCompleted() && quest->state == QuestState::Rewarded; });
}

void PopupDailyQuest::ShowProgress()
{
    int total = 0;
    int claimed = 0;
    for (const QuestManager::Quest& quest : m_questManager->GetQuests()) {
        // Leaves out the master quest: with three daily quests of which two are paid, the bar
        // stands at two thirds and the text gets 2 and 3.
        if (quest->questType != QuestType::Daily)
            continue;
        total++;
        claimed += quest->state == QuestState::Rewarded ? 1 : 0;
    }
    m_progressBar->SetFill(total > 0 ? static_cast<float>(claimed) / static_cast<float>(total) : 0);
    m_valuesToText->SetValue1(claimed);
    m_valuesToText->SetValue2(total);
}

void PopupDailyQuest::OnButtonPress(const QuestManager::Quest& quest)
{
    if (!quest->IsRewardWaiting())
        return m_popupManager->GetMapMenuBar().OpenCurrentHub(MapDirection::BackFromOtherMenu);
    // A failed claim is only logged. The popup stays open and the row is left as it was.
    m_questManager->CompleteQuest(
        quest, [this, quest](const Responses& responses) { OnClaimSuccess(responses, quest); },
        [](const std::string& message) { LogError("Failed to claim daily quest: " + message); });
}

void PopupDailyQuest::OnClaimSuccess(const Responses& responses, const QuestManager::Quest& quest)
{
    PlaySound("sfx/ui/ui_claimreward");
    // Looked up now instead of being captured with the claim, since UpdateView may have rebuilt
    // the rows in the meantime. A quest that is no longer listed has no view, and then nothing
    // flies.
    const auto found = m_viewDictionary.find(quest);
    QuestView* view = found == m_viewDictionary.end() ? nullptr : found->second.Get();
    if (view)
        view->SetState(QuestView::State::Claimed);
    if (quest->questType == QuestType::Daily && view && !responses.empty()) {
        // Paying a daily quest can change the state of the master quest, so its view is set again.
        if (const QuestManager::Quest master = m_questManager->GetQuestByType(QuestType::DailyMaster))
            m_masterQuestView->SetQuest(*master, m_questManager->GetNextDailyQuestCreateTime());
        FlyReward(responses.front(), *view);
    } else {
        // With no flight to wait for, the inventory is synced right away; otherwise
        // OnRewardArrived does it.
        Dispatch<GameSignals::InventorySync>();
    }
    Refresh();
}

void PopupDailyQuest::FlyReward(const QuestManager::QuestCompleteResponse& response, QuestView& view)
{
    // The player sees the last coins arrive before the master quest's reward covers them.
    const std::shared_ptr<GlobalInputLock> lock = MasterQuestComplete() ? GetInputLock() : nullptr;
    // Raised before the flight starts, so that its end finds it counted.
    m_currencyFlowsRunning++;
    view.CreateParticleEffect(response, {*this, [this, lock] { OnRewardArrived(lock); }}, 0);
}

void PopupDailyQuest::OnRewardArrived(const std::shared_ptr<GlobalInputLock>& lock)
{
    m_currencyFlowsRunning--;
    // With two flights under way, the first arrival leaves 1 and sends nothing; the second reaches
    // 0 and syncs once.
    if (m_currencyFlowsRunning == 0)
        Dispatch<GameSignals::InventorySync>();
    if (!lock)
        return;
    // Asked again because the quests may have changed while the coins were flying.
    if (MasterQuestComplete())
        OpenMasterQuestComplete();
    // Comes after the master popup is opened, so input stays locked until that popup is up.
    ReleaseInputLock(lock);
}

// Closing during a flight sends the sync that OnRewardArrived would otherwise have sent at the
// last arrival.
void PopupDailyQuest::OnExitClosing()
{
    Popup::OnExitClosing();
    // What still flies is no longer counted.
    if (m_currencyFlowsRunning > 0)
        Dispatch<GameSignals::InventorySync>();
}

void PopupDailyQuest::OpenPinataViewIfOnlineAndEnoughTokens()
{
    // Does nothing when there is no basic offer or when the tokens do not suffice.
    const PinataOffer* offer = m_gachaManager->GetBasicPinataOffer();
    if (offer && m_gachaManager->HasEnoughTokensForBasicGacha())
        m_popupManager->GetPopup<PopupPinata>().Open(*offer);
}

}
