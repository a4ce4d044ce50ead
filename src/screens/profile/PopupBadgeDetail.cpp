/*
 * Fills a popup about one badge from the data it was opened with: texts, reward and, for a tiered
 * badge, a row of tier indicators. SetTiers splits the badge level into a tier and a sub-level and
 * gives each indicator a callback that holds them. A tap comes back through that callback to
 * ShowTooltip, which takes its words from GetTooltipText.
 */
#include "screens/profile/PopupBadgeDetail.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/Container.h"
#include "engine/ui/Text.h"
#include "meta/badges/BadgeManager.h"
#include "screens/profile/BadgeItemView.h"
#include "services/ILocalization.h"
#include "ui/popups/Tooltip.h"
#include "ui/widgets/ValueToText.h"
#include <array>

using namespace engine;

namespace zarn {

static const ComponentType<PopupBadgeDetail> TYPE;

using BadgeTierState = BadgeTierIndicator::BadgeTierState;

void PopupBadgeDetail::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_badgeManager);
}

void PopupBadgeDetail::UpdateView()
{
    m_badge->Initialize(m_props);
    SetTexts();
    const bool hasTiers = BadgeItemView::IsTiered(*m_props.badge);
    m_tiersContainer->SetActive(hasTiers);
    // For a badge without tiers the indicators keep what they were last given, hidden with their
    // container.
    if (hasTiers)
        SetTiers(m_props.badgeState->GetLevel());
}

void PopupBadgeDetail::SetTexts()
{
    const BadgeLevel level = m_props.badgeState->GetCurrentBadgeLevel();
    m_title->SetText(m_localization->GetString(m_props.badge->titleKey));
    m_description->SetText(m_localization->GetString(m_props.badge->descriptionKey));
    // A requirement of zero or less means that no level is left to count towards.
    m_progression->SetText(
        level.requirement <= 0 ? m_localization->GetString("badge.maxed") : FormatText("{0}/{1}", m_props.badgeState->GetCount(), level.requirement));
    m_rewardContainer->SetActive(level.xpReward > 0);
    m_reward->SetValue(level.xpReward);
}

void PopupBadgeDetail::SetTiers(int badgeLevel)
{
    // Three levels make a tier: level 7 gives tier 2 and sub-level 1, while level 15 gives tier 5
    // and sub-level 0, the mastery indicator.
    const int current = badgeLevel / BadgeItemView::LEVELS_PER_TIER;
    const int subLevel = badgeLevel % BadgeItemView::LEVELS_PER_TIER;
    for (int tier = 0; const Ref<BadgeTierIndicator>& indicator : m_tierIndicators) {
        const BadgeTierState state = current < tier ? BadgeTierState::Upcoming
            : current == tier                       ? BadgeTierState::Current
                                                    : BadgeTierState::Completed;
        // The callback holds copies, since tier moves on with the loop.
        indicator->Initialize(state, {*this, [this, state, tier, subLevel] { ShowTooltip(state, tier, subLevel); }});
        tier++;
    }
}

void PopupBadgeDetail::ShowTooltip(BadgeTierState state, int tier, int subLevel)
{
    constexpr float AUTO_CLOSE_TIME = 4;
    // Spreads the tiers over arrow offsets from -1 to 1: with six indicators, tier 2 gives 2 / 5 *
    // 2 - 1 = -0.2 and tier 5 gives 1.
    const auto last = static_cast<float>(m_tierIndicators.size() - 1);
    m_tierTooltip->SetData({
        .activator = this,
        .text = GetTooltipText(state, tier, subLevel),
        .relativeArrowOffset = static_cast<float>(tier) / last * 2 - 1,
        .maxArrowOffset = m_maxArrowOffSet,
        .autoCloseTime = AUTO_CLOSE_TIME,
        .location = Tooltip::ToolTipLocation::Bottom,
    });
    m_tierTooltip->Open();
}

std::string PopupBadgeDetail::GetTooltipText(BadgeTierState state, int tier, int subLevel) const
{
    constexpr std::array ROMAN_STRINGS = {"I", "II", "III"};
    // The text keys count tiers from 1, so tier 2 reads "badge.tier.3.color".
    const std::string color = m_localization->GetString(FormatText("badge.tier.{0}.color", tier + 1));
    if (state == BadgeTierState::Upcoming)
        return m_localization->GetString("badge.info.beat_earlier_levels_first");
    if (state == BadgeTierState::Completed)
        return color + m_localization->GetString("badge.info.tier_already_complete");
    // Only the current tier gets this far. The last one is reached at the top level and has no
    // sub-level to name.
    if (tier == BadgeItemView::TIERED_BADGE_TIER_COUNT - 1)
        return color + m_localization->GetString("badge.info.master_level_reached");
    const std::string name = "<size=+5>" + color + m_localization->GetString(FormatText("badge.tier.{0}.name", tier + 1));
    // The sub-level is a remainder of three, so it stays within the array: level 7 shows "II".
    return FormatText(m_localization->GetString("badge.info.level_is"), name, ROMAN_STRINGS[static_cast<std::size_t>(subLevel)]);
}

void PopupBadgeDetail::DebugOpen()
{
    const std::shared_ptr<const Badge> badge = m_badgeManager->GetConfig().FindBadge(AchievementType::EnterPortal);
    // In a tiered badge, level 7 shows every indicator state: tiers 0 and 1 completed, 2 current,
    // the rest upcoming.
    const AchievementState reached{.id = static_cast<int>(badge->type), .level = 7, .value = 3};
    Open({.badge = badge, .badgeState = std::make_shared<BadgeState>(reached, badge), .unlocked = true});
}

}
