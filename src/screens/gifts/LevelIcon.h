#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include <vector>

namespace engine {
class ClipPlayer;
class Templates;
class Text;
}

namespace zarn {

// The badge with the player's level. Its own animation, which plays when it appears, raises the level by one.
class LevelIcon : public engine::Component {
public:
    void SetLevel(int level);
    // Runs once, when the number changes.
    void SubscribeOnLevelNumberChanged(engine::Callback<> action) { m_onLevelNumberChanged.push_back(std::move(action)); }
    void PlayOutAnimation();

private:
    void Inject(engine::Container& container) override;

    // Called by the animations.
    void PlayLevelNumberAnimation();
    void PlaySunlightParticles();
    void ChangeLevelNumber();

    engine::Ref<engine::Text> m_levelText;
    engine::Ref<engine::ClipPlayer> m_animator;
    engine::Ref<engine::ClipPlayer> m_levelNumberAnimation;
    engine::TemplateName m_levelNumberParticle;
    std::vector<engine::TemplateName> m_sunlightParticles;
    BOOST_DESCRIBE_CLASS(LevelIcon, (Component), (), (),
        (m_levelText, m_animator, m_levelNumberAnimation, m_levelNumberParticle, m_sunlightParticles, PlayLevelNumberAnimation, PlaySunlightParticles,
            ChangeLevelNumber))

    engine::Templates* m_templates = nullptr;
    int m_levelNumber = 0;
    std::vector<engine::Callback<>> m_onLevelNumberChanged;
};

}
