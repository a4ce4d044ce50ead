/*
 * Reckons a badge's progress from its stored level and value plus what the running level has
 * counted. Changes go through ApplyValues, which sets that extra count to zero, so callers pass in
 * a value that already includes it.
 */
#include "meta/badges/BadgeState.h"
#include <algorithm>

namespace zarn {

BadgeState::BadgeState(AchievementState achievement, std::shared_ptr<const Badge> badge)
    : m_achievement(achievement)
    , m_badge(std::move(badge))
{
}

const BadgeLevel* BadgeState::GetNextBadgeLevelConfig() const
{
    // The number of complete levels is also the index of the next one: at level 2 the third entry
    // is next.
    return m_badge && !IsMastered() && GetLevel() >= 0 ? &m_badge->badgeLevels[static_cast<std::size_t>(GetLevel())] : nullptr;
}

BadgeLevel BadgeState::GetCurrentBadgeLevel() const { return m_badge ? m_badge->GetBadgeLevel(GetLevel()) : BadgeLevel(); }

bool BadgeState::ReadyToLevelUp() const
{
    const BadgeLevel* next = GetNextBadgeLevelConfig();
    return next && GetCount() >= next->requirement;
}

int BadgeState::GetExperienceAfterLevelingUp() const
{
    int xp = 0;
    // Levels up a copy, so asking for the experience changes nothing here.
    Copy()->TryToLevelUp(xp);
    return xp;
}

void BadgeState::ApplyValues(int level, int value)
{
    m_achievement.level = level;
    m_achievement.value = value;
    m_countDiff = 0;
}

// At level 3 with a count of 8, a reply of level 3 and 5 keeps the 8, and level 4 with 0 replaces
// both.
void BadgeState::ApplyLatestValues(int level, int value)
{
    if (GetLevel() < level)
        ApplyValues(level, value);
    else
        ApplyValues(GetLevel(), GetLevel() == level ? std::max(value, GetCount()) : GetCount());
}

bool BadgeState::TryToLevelUp(int& xp)
{
    xp = 0;
    const int before = GetLevel();
    while (ReadyToLevelUp()) {
        // Has to be read before the values change, because the level picks the entry. With
        // requirements of 10, 20 and 30, a count of 35 ends at level 2 with 5 left.
        const BadgeLevel reached = GetCurrentBadgeLevel();
        ApplyValues(GetLevel() + 1, GetCount() - reached.requirement);
        xp += reached.xpReward;
    }
    return GetLevel() > before;
}

std::shared_ptr<BadgeState> BadgeState::Copy() const
{
    return std::make_shared<BadgeState>(AchievementState{.id = GetAchievementId(), .level = GetLevel(), .value = GetCount()}, m_badge);
}

}
