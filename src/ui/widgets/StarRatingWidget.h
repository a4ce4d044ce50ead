#pragma once
#include "engine/core/Easing.h"
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include <array>

namespace engine {
class Templates;
}

namespace zarn {

class IAudioWrapper;

// The three stars of a level, of which some are lit. New ones fall into their places.
class StarRatingWidget : public engine::Component {
public:
    // From 0 to 3. Stars that are taken away go at once.
    void UpdateState(int numActive, bool animateStars);

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnStarted() override { ShowStars(); }

    void ShowStars();
    void LetFall(std::size_t star);

    std::array<engine::Ref<engine::SceneObject>, 3> m_stars;
    engine::TemplateName m_starParticle;
    float m_starAppearTime = 0.5F;
    engine::Easing m_starTweenType = engine::Easing::OutElastic;
    BOOST_DESCRIBE_CLASS(StarRatingWidget, (Component), (), (), (m_stars, m_starParticle, m_starAppearTime, m_starTweenType))

    engine::Templates* m_templates = nullptr;
    IAudioWrapper* m_audio = nullptr;
    int m_numActive = 0;
    std::array<engine::Tween, 3> m_tweens;
    engine::Vec2 m_starStartScale{1, 1};
};

}
