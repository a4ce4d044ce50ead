#pragma once
#include "screens/gifts/PopupRewardScene.h"

namespace zarn {

class AnalyticsEvents;
class GameProgress;

// The player reaches a new level: its badge counts up, and then come the rewards.
class PopupLevelUpScene : public PopupRewardScene {
public:
    void Open() override;
    // Right after Open. Without enough experience, nothing happens.
    void LevelUpAndDepositRewards();
    void DebugOpen() override { Open(); }

private:
    void Inject(engine::Container& container) override;
    engine::Routine CoShowLevel();

    engine::TemplateName m_levelIcon;
    // In real seconds: until the badge comes, how long it stays, and how long it takes to go.
    float m_changeLevelDelay = 0;
    float m_levelIconLifeTime = 0;
    float m_outTransitionTime = 0;
    engine::Ref<engine::SceneObject> m_levelUpText;
    BOOST_DESCRIBE_CLASS(
        PopupLevelUpScene, (PopupRewardScene), (), (), (m_levelIcon, m_changeLevelDelay, m_levelIconLifeTime, m_outTransitionTime, m_levelUpText))

    GameProgress* m_gameProgress = nullptr;
    AnalyticsEvents* m_analytics = nullptr;
    int m_levelBefore = 0;
};

}
