/*
 * Declares a popup that explains one badge from the view data it is opened with. UpdateView
 * spreads that data over the texts, the reward and the tiers. Taps on the tiers all lead to one
 * shared tooltip.
 */
#pragma once
#include "meta/badges/BadgeViewData.h"
#include "screens/profile/BadgeTierIndicator.h"
#include "ui/popups/Popup.h"

namespace engine {
class Text;
}

namespace zarn {

class BadgeItemView;
class BadgeManager;
class Tooltip;
class ValueToText;

// What a badge asks for, and what its next level brings.
class PopupBadgeDetail : public PopupWith<BadgeViewData> {
public:
    void DebugOpen() override;

private:
    void Inject(engine::Container& container) override;
    void UpdateView() override;

    void SetTexts();
    // Expects a tiered badge; UpdateView checks that before it calls this.
    void SetTiers(int badgeLevel);
    void ShowTooltip(BadgeTierIndicator::BadgeTierState state, int tier, int subLevel);
    std::string GetTooltipText(BadgeTierIndicator::BadgeTierState state, int tier, int subLevel) const;

    engine::Ref<BadgeItemView> m_badge;
    engine::Ref<engine::Text> m_title;
    engine::Ref<engine::Text> m_description;
    engine::Ref<engine::Text> m_progression;
    // Hidden when the level gives no experience.
    engine::Ref<engine::SceneObject> m_rewardContainer;
    engine::Ref<ValueToText> m_reward;
    engine::Ref<engine::SceneObject> m_tiersContainer;
    // The last one stands for mastery.
    std::vector<engine::Ref<BadgeTierIndicator>> m_tierIndicators;
    // Filled anew at each tap, so it shows one tier at a time.
    engine::Ref<Tooltip> m_tierTooltip;
    // Goes to the tooltip together with a relative offset between -1 and 1.
    float m_maxArrowOffSet = 280;
    BOOST_DESCRIBE_CLASS(PopupBadgeDetail, (Popup), (), (),
        (m_badge, m_title, m_description, m_progression, m_rewardContainer, m_reward, m_tiersContainer, m_tierIndicators, m_tierTooltip,
            m_maxArrowOffSet))

    BadgeManager* m_badgeManager = nullptr;
};

}
