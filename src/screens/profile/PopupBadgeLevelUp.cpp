/*
 * Plays a badge's level-up on copies of its state. UpdateView prepares one state before the
 * level-up and one after it, and shows the old level at zero. Once the popup is in the hierarchy
 * two routines run side by side: one flies the experience to the profile, the other fills the bar,
 * starts the burst and the animation, and closes the popup. The SetLeveledUp methods move the view
 * to the later state part by part, so UpdateView must have run before them.
 */
#include "screens/profile/PopupBadgeLevelUp.h"
#include "engine/draw/Particles.h"
#include "engine/scene/Container.h"
#include "engine/ui/Element.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "meta/badges/BadgeManager.h"
#include "screens/profile/BadgeItemView.h"
#include "services/ILocalization.h"
#include "ui/animseq/UIAnimSequencePlayer.h"
#include "ui/bars/PlayerProfileEntryPoint.h"
#include "ui/effects/RewardFlow.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/ValueToText.h"
#include "ui/widgets/ValuesToText.h"
#include <algorithm>

using namespace engine;

namespace zarn {

static const ComponentType<PopupBadgeLevelUp> TYPE;

void PopupBadgeLevelUp::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_badgeManager);
}

void PopupBadgeLevelUp::UpdateView()
{
    m_badgeStateBefore = m_badgeManager->GetOrCreateBadgeState(m_props.achievementType)->Copy();
    // Copied and levelled up before ShowOldLevel(0) clears the count in the first state; a later
    // copy would lack the count that the level takes.
    m_badgeStateAfter = m_badgeStateBefore->Copy();
    // The only place where m_xpGained can get its value, which CoFlyExperience later hands to the
    // profile.
    m_badgeStateAfter->TryToLevelUp(m_xpGained);

    m_description->SetText(m_localization->GetString(m_badgeStateBefore->GetBadge()->titleKey));
    m_experience->SetValue(m_badgeStateBefore->GetCurrentBadgeLevel().xpReward);
    ShowOldLevel(0);
}

// The player has all that the old level takes, or more. So it is counted once again, from the beginning.
void PopupBadgeLevelUp::ShowOldLevel(int count)
{
    // The level is written back as it was; only the count changes.
    m_badgeStateBefore->ApplyValues(m_badgeStateBefore->GetLevel(), count);
    ShowBadge(m_badgeStateBefore);
    ShowProgress(count, m_badgeStateBefore->GetCurrentBadgeLevel().requirement);
}

void PopupBadgeLevelUp::ShowBadge(const std::shared_ptr<const BadgeState>& state)
{
    const std::shared_ptr<const Badge>& badge = state->GetBadge();
    m_badge->Initialize({.badge = badge, .badgeState = state, .unlocked = m_props.highestSagaLevelNumberReached >= badge->unlockLevel});
}

void PopupBadgeLevelUp::ShowProgress(int count, int requirement)
{
    m_progress->SetValue1(count);
    m_progress->SetValue2(requirement);
    // A count of 3 out of 4 fills 0.75, and a count beyond the requirement stays at 1. Without a
    // requirement the bar is full and nothing is divided by zero.
    m_progressBar->SetFill(requirement > 0 ? std::min(static_cast<float>(count) / static_cast<float>(requirement), 1.0F) : 1);
}

void PopupBadgeLevelUp::OnAddedToHierarchy()
{
    BeginRoutine(CoFlyExperience());
    BeginRoutine(CoCelebrate());
}

Routine PopupBadgeLevelUp::CoFlyExperience()
{
    constexpr float TIME_LIMIT = 10;
    PlayerProfileEntryPoint& profile = m_popupManager->GetStatusBar().GetProfileEntryPoint();
    profile.SetParticleBurstActive(true);
    co_await RealSeconds(m_particlesDelay);
    // The profile hears of it even when this screen has already closed.
    const Callback<> onComplete(profile, [&profile, xp = m_xpGained, onComplete = m_props.onComplete] {
        // The experience and onComplete were copied into the callback, so it reads nothing from
        // this popup.
        profile.SetParticleBurstActive(false);
        profile.AddExperience(static_cast<float>(xp));
        onComplete();
    });
    m_flowEffect->FlyExperience(
        {.amount = m_xpGained, .from = m_experienceSource->GetWorldCenter(), .timeLimit = TIME_LIMIT, .onComplete = onComplete});
}

Routine PopupBadgeLevelUp::CoCelebrate()
{
    co_await RealSeconds(m_animationDelay);
    // Counts from zero to the old level's requirement. The cast drops fractions, so 7.9 still
    // shows as 7.
    const Tween filling = Change(0.0F, static_cast<float>(m_badgeStateBefore->GetCurrentBadgeLevel().requirement),
        {.seconds = m_progressMeterFillDuration, .realTime = true}, [this](float count) { ShowOldLevel(static_cast<int>(count)); });
    co_await Until([&filling] { return !filling.IsRunning(); });
    m_burst->Play();
    GetObject().Get<UIAnimSequencePlayer>()->PlaySequence(m_levelUpAnimation);
    // Counted from the start of the animation, which has to make its SetLeveledUp calls within
    // this time for them to be seen.
    co_await RealSeconds(m_lifeTime);
    Close();
}

void PopupBadgeLevelUp::SetLeveledUpTitle() { m_title->SetText(m_localization->GetString("popup.title.badge.levelup")); }
void PopupBadgeLevelUp::SetLeveledUpXpReward() { m_experience->SetValue(m_badgeStateAfter->GetCurrentBadgeLevel().xpReward); }

void PopupBadgeLevelUp::SetLeveledUpProgress()
{
    const int requirement = m_badgeStateAfter->GetCurrentBadgeLevel().requirement;
    // Nothing is left to do after the last level.
    m_progress->GetObject().SetActive(requirement > 0);
    ShowProgress(m_badgeStateAfter->GetCount(), requirement);
}

void PopupBadgeLevelUp::SetLeveledUpBadge() { ShowBadge(m_badgeStateAfter); }

void PopupBadgeLevelUp::DebugOpen()
{
    BadgeState& state = *m_badgeManager->GetOrCreateBadgeState(AchievementType::EnterPortal);
    // Adds a whole level's requirement to the manager's own state, not to a copy, so that the
    // copies made in UpdateView have enough to level up.
    state.AddCount(state.GetCurrentBadgeLevel().requirement);
    Open({.achievementType = AchievementType::EnterPortal, .highestSagaLevelNumberReached = 30});
}

}
