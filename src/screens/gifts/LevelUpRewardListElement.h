/*
 * Declares a list row that is driven entirely by its owner, which sets the number, the look and
 * the rewards after creating it.
 */
#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"

namespace engine {
class Templates;
class Text;
}

namespace zarn {

class ZarnInventory;
struct PlayerLevelConfig;

// One of the player's levels with what it brings.
class LevelUpRewardListElement : public engine::Component {
public:
    void SetElementLevel(int level);
    // Call it after SetIsLevelAchieved, which overwrites the checkbox.
    void SetCheckboxOn(bool on);
    void SetIsLevelAchieved(bool achieved);
    void SetIsCurrentPlayerLevel(bool current);
    void AddRewardElements(const PlayerLevelConfig& levelConfig);

private:
    void Inject(engine::Container& container) override;

    engine::Ref<engine::Text> m_level;
    // One element is made from this template for each reward, as a child of m_rewards.
    engine::TemplateName m_reward;
    engine::Ref<engine::SceneObject> m_rewards;
    engine::Ref<engine::SceneObject> m_checkbox;
    engine::Ref<engine::SceneObject> m_completedBackground;
    // It is switched apart from the completed and not completed backgrounds, so it can be on
    // together with either.
    engine::Ref<engine::SceneObject> m_currentBackground;
    engine::Ref<engine::SceneObject> m_notCompletedBackground;
    engine::Ref<engine::SceneObject> m_completedOverlay;
    BOOST_DESCRIBE_CLASS(LevelUpRewardListElement, (Component), (), (),
        (m_level, m_reward, m_rewards, m_checkbox, m_completedBackground, m_currentBackground, m_notCompletedBackground, m_completedOverlay))

    engine::Templates* m_templates = nullptr;
    const ZarnInventory* m_inventory = nullptr;
};

}
