#pragma once
#include "engine/core/Callback.h"
#include "engine/scene/Component.h"
#include "meta/badges/BadgeViewData.h"

namespace engine {
class Image;
class Text;
}

namespace zarn {

class BadgeManager;
class BadgeTierView;
class ILocalization;
class PopupManager;
class ValuesToText;

// A badge with the player's progress towards its next level, or the level of the saga that opens it. Badges of 15 levels rise through tiers
// of three.
class BadgeItemView : public engine::Component {
public:
    static constexpr int LEVELS_PER_TIER = 3;
    static constexpr int TIERED_BADGE_LEVEL_COUNT = 15;
    static constexpr int TIERED_BADGE_TIER_COUNT = 6;
    static bool IsTiered(const Badge& badge) { return badge.GetMaxLevel() == TIERED_BADGE_LEVEL_COUNT; }

    void Initialize(const BadgeViewData& data);
    // A tap on one that is unlocked tells more about it.
    void InitializeAsListingElement(const BadgeViewData& data, PopupManager& popupManager);

    void SetRelativeProgress(float relativeProgress);
    float GetRelativeProgress() const { return m_relativeProgress; }
    void SetTier(const Badge& badge, int badgeLevel);
    void AnimateProgressFromZero(float duration);
    void OnTapped() { m_onTapAction(); }

private:
    void Inject(engine::Container& container) override;

    // From the lowest on.
    std::vector<engine::Ref<BadgeTierView>> m_tiers;
    engine::Ref<engine::Image> m_achievementImage;
    engine::Ref<engine::Image> m_progressOld;
    engine::Ref<engine::Image> m_progressNew;
    engine::OptionalRef<ValuesToText> m_progressValues;
    engine::Ref<engine::SceneObject> m_lockedElement;
    engine::Ref<engine::Text> m_lockLevel;
    BOOST_DESCRIBE_CLASS(BadgeItemView, (Component), (), (),
        (m_tiers, m_achievementImage, m_progressOld, m_progressNew, m_progressValues, m_lockedElement, m_lockLevel, OnTapped))

    const ILocalization* m_localization = nullptr;
    BadgeManager* m_badgeManager = nullptr;
    BadgeViewData m_data;
    engine::Callback<> m_onTapAction;
    float m_relativeProgress = 0;
};

}
