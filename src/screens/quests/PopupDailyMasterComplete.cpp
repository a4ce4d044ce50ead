/*
 * Shows the reward of the daily master quest and lets the player claim it. UpdateView fills in the
 * amounts and starts the countdown to the next quests. A press on the button asks the quest
 * manager to complete the quest; on success, coins and experience fly off while the shown amounts
 * count down. When the coins have arrived, OnRewardArrived syncs the inventory, tells the opener
 * and closes. A failed claim is logged and closes the popup without that callback.
 */
#include "screens/quests/PopupDailyMasterComplete.h"
#include "engine/core/Log.h"
#include "engine/scene/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "meta/quests/DailyQuest.h"
#include "screens/quests/QuestView.h"
#include "services/ILocalization.h"
#include "services/ServiceSignals.h"
#include "ui/effects/RewardFlow.h"
#include "ui/widgets/TextSprite.h"
#include "ui/widgets/ValueToText.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupDailyMasterComplete> TYPE;

void PopupDailyMasterComplete::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_questManager);
}

void PopupDailyMasterComplete::OnCreated()
{
    // Once the day is over, the reward is offered among those that were missed.
    Listen<GameSignals::DailyQuestsStarted>([this] {
        if (m_props.quest->state == QuestState::Pending)
            Close();
    });
}

void PopupDailyMasterComplete::UpdateView()
{
    const QuestBase& quest = *m_props.quest;
    // Only the first reward item is shown; a quest without any shows a default one.
    const QuestRewardItem reward = quest.rewardItems.empty() ? QuestRewardItem() : quest.rewardItems.front();
    m_rewardAmount->SetValue(reward.rewardCount);
    m_rewardIcon->SetText(TextSprite::GetSprite(reward.rewardType));
    // Kept in a member because StartXpAnimation needs the full amount later, when the shown value
    // is being counted down.
    m_xpGained = quest.xpAmount;
    m_xpAmount->SetValue(m_xpGained);
    m_xpIconContainer->SetActive(m_xpGained > 0);
    const std::string format = m_localization->GetString("popup.dailyquest.next") + " " + QuestView::COUNTDOWN_FORMAT;
    BeginRoutine(QuestView::CoCountdown(GetClock(), m_props.nextQuests, m_timerLeft, format));
}

void PopupDailyMasterComplete::OnClaimPressed()
{
    m_questManager->CompleteQuest(
        m_props.quest, [this](const auto& responses) { OnClaimSuccess(responses); },
        [this](const std::string& message) {
            LogError("Failed to claim master quest: " + message);
            Close();
        });
}

void PopupDailyMasterComplete::OnClaimSuccess(const std::vector<QuestManager::QuestCompleteResponse>& responses)
{
    constexpr float FLOW_RATE = 0.02F;
    StartXpAnimation();
    m_claimButton->SetInteractable(false);
    // An empty answer still starts a flight with default values, because the end of that flight is
    // what leads to OnRewardArrived and closes the popup.
    const QuestManager::QuestCompleteResponse response = responses.empty() ? QuestManager::QuestCompleteResponse() : responses.front();
    // Each departure takes one off the shown amount, so a reward of 5 reads 0 after five of them.
    m_flowEffect->FlyCurrency({
        .type = response.currencyType,
        .amount = response.currencyGained,
        .from = m_particleSource->GetWorldCenter(),
        .rate = FLOW_RATE,
        .onDeparture = {*this, [this] { m_rewardAmount->SetValue(m_rewardAmount->GetValue() - 1); }},
        .onComplete = {*this, [this] { OnRewardArrived(); }},
    });
}

void PopupDailyMasterComplete::StartXpAnimation()
{
    // Here a departure reports how much experience it carries: 20 shown becomes 15 after one of 5.
    // No completion callback is given, so closing waits for the coins alone.
    m_flowEffect->FlyExperience({
        .amount = m_xpGained,
        .from = m_xpParticleSource->GetWorldCenter(),
        .onDeparture = {*this, [this](int experience) { m_xpAmount->SetValue(m_xpAmount->GetValue() - experience); }},
    });
}

void PopupDailyMasterComplete::OnRewardArrived()
{
    Dispatch<GameSignals::InventorySync>();
    m_props.claimedCallback();
    Close();
}

void PopupDailyMasterComplete::DebugOpen()
{
    const auto quest = std::make_shared<DailyMasterQuest>();
    quest->rewardItems = {{CurrencyType::HardCurrency, 5}};
    quest->xpAmount = 20;
    Open({.quest = quest, .nextQuests = GetClock().GetUtc() + std::chrono::hours(5)});
}

}
