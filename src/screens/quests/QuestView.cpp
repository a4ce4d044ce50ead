/*
 * Shows one quest with its reward, progress, claim button and, where the layout has one, a
 * countdown. SetQuest is the entry point: it fills the texts and derives one of three states, and
 * SetState applies the look configured for it. The static helpers for description, progression and
 * countdown are shared with the quest popups. CreateParticleEffect sends off the reward after a
 * claim and uses the experience amount that SetReward stored, so SetQuest has to come first.
 */
#include "screens/quests/QuestView.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/ComponentType.h"
#include "engine/scene/Container.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/definitions/IconMappingGroup.h"
#include "meta/quests/QuestBase.h"
#include "services/ILocalization.h"
#include "ui/effects/RewardFlow.h"
#include "ui/widgets/TextSprite.h"
#include "ui/widgets/ValuesToText.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<QuestView> TYPE;

void QuestView::Inject(Container& container) { container.Get(m_localization, m_questIcons); }

std::string QuestView::GetDescription(const QuestBase& quest, const ILocalization& localization)
{
    const std::string name = quest.GetDisplayName();
    // The master quest's display name is a fixed marker, not a text for the player, so it is
    // replaced by a localized one.
    return name == "DailyMaster" ? localization.GetString("popup.missedquests.dailymaster") : name;
}

std::pair<int, int> QuestView::GetProgression(const QuestBase& quest)
{
    // Only the first objective counts as the quest's progress; a quest without objectives gives 0
    // of 0.
    if (quest.GetObjectives().empty())
        return {0, 0};
    const QuestObjective& objective = *quest.GetObjectives().front();
    return {objective.progress, objective.count};
}

void QuestView::SetQuest(const QuestBase& quest, std::optional<UtcTime> endTime)
{
    m_description->SetText(GetDescription(quest, *m_localization));
    SetReward(quest);
    if (m_questIcon)
        m_questIcon->SetPicture(m_questIcons->GetIcon(quest.iconId));
    const auto [progress, target] = GetProgression(quest);
    SetProgression(progress, target);
    // Rewarded is tested first, so a paid quest shows as claimed whatever IsRewardWaiting says.
    SetState(quest.state == QuestState::Rewarded ? State::Claimed : quest.IsRewardWaiting() ? State::Claimable : State::InProgress);
    // A view can be given a quest repeatedly, and an old countdown would otherwise go on writing
    // to the same text.
    m_countdown.Stop();
    // While all is done for today, nobody sees it.
    if (m_timeLeft && endTime && IsRunning())
        m_countdown = BeginRoutine(CoCountdown(GetClock(), *endTime, m_timeLeft.Get(), COUNTDOWN_FORMAT));
}

void QuestView::SetReward(const QuestBase& quest)
{
    const QuestRewardItem reward = quest.rewardItems.empty() ? QuestRewardItem() : quest.rewardItems.front();
    const std::string_view sprite = TextSprite::GetSprite(reward.rewardType);
    // The localized pattern is used only in views that have a countdown text; the others show just
    // sprite and amount.
    const std::string pattern = m_timeLeft ? m_localization->GetString("popup.dailyquest.rewards") : "{0} {1}";
    m_rewardAmount->SetText(FormatText(pattern, sprite, reward.rewardCount));
    // Quests of earlier days are paid without experience.
    m_xpGained = quest.state == QuestState::Pending ? 0 : quest.xpAmount;
    m_rewardAmountXP->SetText(m_xpGained > 0 ? FormatText("{0} {1}", TextSprite::XP_SPRITE, m_xpGained) : "");
}

void QuestView::SetProgression(int progress, int target)
{
    // Progress of 95 towards 80 is shown as 80 with a full bar. The inner max keeps the upper
    // bound from falling below zero, which std::clamp does not allow.
    const int shown = std::clamp(progress, 0, std::max(target, 0));
    if (m_progress) {
        m_progress->SetValue1(shown);
        m_progress->SetValue2(target);
    }
    if (m_progressBar)
        m_progressBar->SetFill(target > 0 ? static_cast<float>(shown) / static_cast<float>(target) : 0);
}

void QuestView::SetState(State state)
{
    m_state = state;
    const auto found = std::ranges::find(m_states, state, &QuestStateConfig::state);
    // A state without a configuration is remembered, but the look stays as it was.
    if (found == m_states.end())
        return;
    if (!found->buttonSprite.IsEmpty())
        m_claimButtonImage->SetPicture(found->buttonSprite);
    m_claimButtonText->SetText(found->buttonText.empty() ? "" : m_localization->GetString(found->buttonText));
    m_claimButton->SetInteractable(found->buttonInteractable);
    if (m_progress)
        m_progress->GetObject().SetActive(found->showProgress);
    if (m_timeLeft)
        m_timeLeft->GetObject().SetActive(found->showTimer);
    // All decorations go off before the chosen ones go on, so a part shared by several states ends
    // up visible.
    for (const QuestStateConfig& other : m_states)
        for (const Ref<SceneObject>& part : other.decoration)
            part->SetActive(false);
    for (const Ref<SceneObject>& part : found->decoration)
        part->SetActive(true);
}

void QuestView::SetClaimButtonCallback(std::function<void()> callback)
{
    // The same view gets a new callback at each update; without this, one click would run the
    // earlier ones as well.
    m_claimButton->ForgetClicks();
    Listen(m_claimButton->GetClicked(), std::move(callback));
}

void QuestView::CreateParticleEffect(const QuestManager::QuestCompleteResponse& response, Callback<> finishedCallback, float rate)
{
    const Vec2 from = m_rewardAmount->GetObject().GetWorldPosition();
    // The empty callback means that only the currency flight below reports the end.
    StartXpGainingAnimation(from, {});
    m_rewardFlow->FlyCurrency({
        .type = response.currencyType,
        .amount = response.currencyGained,
        .from = from,
        .rate = rate,
        .onComplete = std::move(finishedCallback),
    });
}

void QuestView::StartXpGainingAnimation(Vec2 spawnPoint, Callback<> onComplete)
{
    m_rewardFlow->FlyExperience({.amount = m_xpGained, .from = spawnPoint, .onComplete = std::move(onComplete)});
}

// The format is taken by value because the routine outlives the call, and callers may pass a local
// string. The clock is held by reference and must outlive the routine.
Routine QuestView::CoCountdown(const Clock& clock, UtcTime endTime, Ref<Text> text, std::string format)
{
    // No clamped time equals -1, so the first pass always writes the text; after that it is
    // written only when the second changes.
    std::chrono::seconds shown{-1};
    while (text && text->GetObject().IsActive()) {
        // Rounds down, so 4.9 seconds read as 4, and a time that has passed stays at 0.
        const auto left = std::max(std::chrono::floor<std::chrono::seconds>(endTime - clock.GetUtc()), std::chrono::seconds(0));
        if (left != shown) {
            shown = left;
            // Whole days are dropped: 26 hours and 5 minutes give 2, 5 and 0.
            const std::chrono::hh_mm_ss time(left % std::chrono::days(1));
            text->SetText(FormatText(format, time.hours().count(), time.minutes().count(), time.seconds().count()));
        }
        co_await NextFrame();
    }
}

}
