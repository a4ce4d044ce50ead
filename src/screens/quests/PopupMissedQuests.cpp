/*
 * Lists finished quests of earlier days and lets the player claim each one. UpdateView only adds
 * rows, so it can run again at the start of a new day. A successful claim starts a flight from the
 * row, and OnRewardArrived removes the row and closes the popup once nothing is flying or pending.
 * m_effectsRunning counts the flights between those two steps.
 */
#include "screens/quests/PopupMissedQuests.h"
#include "engine/core/Log.h"
#include "engine/scene/Container.h"
#include "meta/quests/QuestBase.h"
#include "screens/quests/QuestView.h"
#include "services/ServiceSignals.h"
#include "ui/widgets/ScrollList.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupMissedQuests> TYPE;

void PopupMissedQuests::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_questManager);
}

void PopupMissedQuests::OnCreated()
{
    // Today's quests have just become those of yesterday.
    Listen<GameSignals::DailyQuestsStarted>([this] { UpdateView(); });
}

void PopupMissedQuests::UpdateView()
{
    for (const QuestManager::Quest& quest : m_questManager->GetPendingQuests()) {
        // Quests that already have a row are skipped, so a row whose reward is still flying is
        // neither doubled nor reset.
        if (m_viewDictionary.contains(quest))
            continue;
        auto& row = m_quests->AddRow<QuestView>();
        row.SetQuest(*quest);
        row.SetClaimButtonCallback([this, quest] { OnClaimButtonPressed(quest); });
        m_viewDictionary[quest] = &row;
    }
}

void PopupMissedQuests::OnClaimButtonPressed(const QuestManager::Quest& quest)
{
    constexpr float FLOW_RATE = 0.02F;
    const auto onSuccess = [this, quest](const std::vector<QuestManager::QuestCompleteResponse>& responses) {
        const Ref<QuestView> row = m_viewDictionary[quest];
        row->SetState(QuestView::State::Claimed);
        m_effectsRunning++;
        // An empty answer flies a default reward, because the arrival must still lower the count
        // and remove the row.
        row->CreateParticleEffect(
            responses.empty() ? QuestManager::QuestCompleteResponse() : responses.front(), {*this, [this, row] { OnRewardArrived(row); }}, FLOW_RATE);
    };
    // A failure closes the popup even if other quests are still waiting.
    m_questManager->CompleteQuest(quest, onSuccess, [this](const std::string& message) {
        LogError("Failed to claim daily quest: " + message);
        Close();
    });
}

void PopupMissedQuests::OnRewardArrived(const Ref<QuestView>& row)
{
    if (row)
        row->GetObject().Destroy();
    m_effectsRunning--;
    // Both conditions are needed: a claimed quest may still have coins in flight, and an unclaimed
    // one has no flight to count.
    if (m_effectsRunning > 0 || m_questManager->HasPendingQuests())
        return;
    Dispatch<GameSignals::InventorySync>();
    Close();
}

void PopupMissedQuests::OnExitClosing()
{
    Popup::OnExitClosing();
    // What still flies is no longer counted.
    if (m_effectsRunning > 0)
        Dispatch<GameSignals::InventorySync>();
}

}
