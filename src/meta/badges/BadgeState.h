#pragma once
#include "meta/badges/Badge.h"
#include "services/gameserver/ServerReplies.h"
#include <memory>

namespace zarn {

// How far the player has come with one badge. What the running level has counted is kept apart until the level ends.
class BadgeState {
public:
    // There may be no badge, when the configuration does not know it; then there is nothing to reach.
    BadgeState(AchievementState achievement, std::shared_ptr<const Badge> badge);

    const std::shared_ptr<const Badge>& GetBadge() const { return m_badge; }
    void SetBadge(std::shared_ptr<const Badge> badge) { m_badge = std::move(badge); }
    const AchievementState& GetAchievement() const { return m_achievement; }
    AchievementType GetBadgeType() const { return static_cast<AchievementType>(m_achievement.id); }
    int GetAchievementId() const { return m_achievement.id; }

    // How many levels of the badge are complete.
    int GetLevel() const { return m_achievement.level; }
    // Towards the next level, with and without the running level.
    int GetCount() const { return m_achievement.value + m_countDiff; }
    int GetSyncedCount() const { return m_achievement.value; }
    bool IsMastered() const { return m_badge && GetLevel() >= m_badge->GetMaxLevel(); }
    // None when there is no next level.
    const BadgeLevel* GetNextBadgeLevelConfig() const;
    BadgeLevel GetCurrentBadgeLevel() const;
    bool ReadyToLevelUp() const;
    bool Changed() const { return m_countDiff > 0; }
    int GetExperienceAfterLevelingUp() const;

    void AddCount(int count) { m_countDiff += count; }
    // Forgets what the running level has counted.
    void Discard() { m_countDiff = 0; }
    void ApplyValues(int level, int value);
    // The server's state wins when it is further.
    void ApplyLatestValues(int level, int value);
    // Several levels at once, if there is enough for them; what is left over counts towards the next one.
    bool TryToLevelUp(int& xp);
    // Goes its own way from here on.
    std::shared_ptr<BadgeState> Copy() const;

    // The player whom it belongs to is gone.
    bool IsDisposed() const { return m_isDisposed; }
    void Dispose() { m_isDisposed = true; }

private:
    AchievementState m_achievement;
    std::shared_ptr<const Badge> m_badge;
    int m_countDiff = 0;
    bool m_isDisposed = false;
};

}
