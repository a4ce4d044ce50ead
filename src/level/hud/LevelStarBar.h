#pragma once
#include "engine/core/Easing.h"
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include <array>

namespace engine {
class Element;
class Image;
class Templates;
}

namespace zarn {

class ParticleFlowEffect;
struct PlayerShot;

// Shows how far the score has come on its way to the three stars. Stars that have been earned fly in from the grid and light their marks.
class LevelStarBar : public engine::Component {
public:
    // The scores that earn the stars. The count of earned ones begins anew.
    void SetupLimits(int goal1, int goal2, int goal3);
    // How many stars the score has earned.
    int UpdateFillAmount(int score);
    // Levels of events give trophies instead.
    void SetSpriteForStars(engine::ImageName sprite);
    void SetStarStreamDisabled(bool disabled) { m_starStreamDisabled = disabled; }

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnStarted() override;

    // From 0 to 1, the same share of the way to a star for the same share of its points.
    float GetProgressBarPosition(int score) const;
    int GetStars(int score) const;
    void AnimateStarStream(int starCount);
    void IncrementVisualStars();
    void ScoreSourceUpdated(const PlayerShot& shot);

    engine::Ref<engine::Image> m_barFill;
    // Place the marks along the bar.
    std::array<engine::Ref<engine::Element>, 3> m_starParents;
    std::array<engine::Ref<engine::Image>, 3> m_stars;
    // Seen until the star is there.
    std::array<engine::Ref<engine::Image>, 3> m_emptyPlaces;
    engine::ImageName m_emptyTrophy;
    engine::Curve m_starSizeByLifeDistance;
    engine::TemplateName m_trophyParticle;
    engine::TemplateName m_starParticle;
    engine::TemplateName m_starReceivedEffect;
    BOOST_DESCRIBE_CLASS(LevelStarBar, (Component), (), (),
        (m_barFill, m_starParents, m_stars, m_emptyPlaces, m_emptyTrophy, m_starSizeByLifeDistance, m_trophyParticle, m_starParticle,
            m_starReceivedEffect))

    engine::Templates* m_templates = nullptr;
    ParticleFlowEffect* m_particleFlow = nullptr;
    // Shares of the bar.
    std::array<float, 3> m_starPositions{};
    std::array<int, 3> m_limits{};
    bool m_useTrophiesInsteadOfStars = false;
    int m_lastUpdatedScore = 0;
    int m_gainedStars = 0;
    int m_gainedStarsVisual = 0;
    // Where the last shot won its points; stars come from there.
    engine::Vec2 m_scoreSourceMidPoint;
    bool m_starStreamDisabled = false;
};

}
