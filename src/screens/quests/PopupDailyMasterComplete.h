/*
 * Declares the popup for the master quest's reward together with the properties its opener passes
 * in. The quest supplies the amounts and is what gets claimed, the callback reports back to the
 * opener, and the time feeds the countdown.
 */
#pragma once
#include "engine/core/Clock.h"
#include "meta/quests/QuestManager.h"
#include "ui/popups/Popup.h"

namespace engine {
class Button;
class Element;
class Text;
}

namespace zarn {

class RewardFlow;
class ValueToText;

struct DailyMasterCompleteProperties {
    // Must not be null: UpdateView dereferences it, and so does the handler for a new day.
    QuestManager::Quest quest{};
    // Only when the reward was paid.
    engine::Callback<> claimedCallback{};
    // The end of the countdown, in UTC. A time that has already passed shows as zero.
    engine::UtcTime nextQuests{};
};

// All quests of the day are done, and the player gets what that brings. Only the button leads on.
class PopupDailyMasterComplete : public PopupWith<DailyMasterCompleteProperties> {
public:
    void OnClaimPressed();
    void DebugOpen() override;

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void UpdateView() override;

    void OnClaimSuccess(const std::vector<QuestManager::QuestCompleteResponse>& responses);
    void StartXpAnimation();
    void OnRewardArrived();

    engine::Ref<ValueToText> m_rewardAmount;
    engine::Ref<engine::Text> m_rewardIcon;
    engine::Ref<engine::Element> m_particleSource;
    engine::Ref<ValueToText> m_xpAmount;
    engine::Ref<engine::SceneObject> m_xpIconContainer;
    engine::Ref<engine::Element> m_xpParticleSource;
    engine::Ref<engine::Text> m_timerLeft;
    engine::Ref<engine::Button> m_claimButton;
    engine::Ref<RewardFlow> m_flowEffect;
    BOOST_DESCRIBE_CLASS(PopupDailyMasterComplete, (Popup), (), (),
        (m_rewardAmount, m_rewardIcon, m_particleSource, m_xpAmount, m_xpIconContainer, m_xpParticleSource, m_timerLeft, m_claimButton, m_flowEffect,
            OnClaimPressed))

    QuestManager* m_questManager = nullptr;
    // The quest's whole experience, set by UpdateView. It stays fixed while m_xpAmount counts down
    // on screen.
    int m_xpGained = 0;
};

}
