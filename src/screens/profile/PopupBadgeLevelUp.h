#pragma once
#include "meta/badges/BadgeScreens.h"
#include "meta/badges/BadgeState.h"
#include "ui/popups/Popup.h"

namespace engine {
class Element;
class Image;
class Particles;
class Text;
}

namespace zarn {

class BadgeItemView;
class BadgeManager;
class RewardFlow;
class ValueToText;
class ValuesToText;

// Celebrates a badge that has reached its next level: its bar fills up, everything changes to the new level, and the experience flies to the
// player's profile. It closes by itself, and changes nothing of what the player has.
class PopupBadgeLevelUp : public PopupWith<BadgeLevelUpScreen> {
public:
    // The level-up animation calls these at its own time.
    void SetLeveledUpTitle();
    void SetLeveledUpXpReward();
    void SetLeveledUpProgress();
    void SetLeveledUpBadge();

    void DebugOpen() override;

private:
    void Inject(engine::Container& container) override;
    void UpdateView() override;
    void OnAddedToHierarchy() override;

    void ShowOldLevel(int count);
    void ShowBadge(const std::shared_ptr<const BadgeState>& state);
    void ShowProgress(int count, int requirement);
    engine::Routine CoFlyExperience();
    engine::Routine CoCelebrate();

    engine::Ref<BadgeItemView> m_badge;
    engine::Ref<engine::Text> m_title;
    engine::Ref<engine::Text> m_description;
    engine::Ref<ValuesToText> m_progress;
    engine::Ref<engine::Image> m_progressBar;
    engine::Ref<ValueToText> m_experience;
    engine::Ref<engine::Element> m_experienceSource;
    engine::Ref<RewardFlow> m_flowEffect;
    engine::Ref<engine::Particles> m_burst;
    std::shared_ptr<const UIAnimSequence> m_levelUpAnimation;
    // In real seconds.
    float m_progressMeterFillDuration = 1;
    float m_particlesDelay = 2;
    float m_animationDelay = 0.6F;
    float m_lifeTime = 2.5F;
    BOOST_DESCRIBE_CLASS(PopupBadgeLevelUp, (Popup), (), (),
        (m_badge, m_title, m_description, m_progress, m_progressBar, m_experience, m_experienceSource, m_flowEffect, m_burst, m_levelUpAnimation,
            m_progressMeterFillDuration, m_particlesDelay, m_animationDelay, m_lifeTime, SetLeveledUpTitle, SetLeveledUpXpReward,
            SetLeveledUpProgress, SetLeveledUpBadge))

    BadgeManager* m_badgeManager = nullptr;
    std::shared_ptr<BadgeState> m_badgeStateBefore;
    std::shared_ptr<BadgeState> m_badgeStateAfter;
    int m_xpGained = 0;
};

}
