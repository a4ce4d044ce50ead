#pragma once
#include "engine/core/Name.h"
#include "engine/scene/Component.h"
#include <array>
#include <string>

namespace engine {
class Button;
class ClipPlayer;
class Image;
class Text;
}

namespace zarn {

class GameConfig;
class IAudioWrapper;
class IconConfig;
class ILocalization;
class PopupMainHub;
class TooltipSpawner;
struct LevelInChapter;

// One level on the map: its number, its stars, how hard it is, and what is new there. The level to be won next pulses; the others grow
// towards the middle of the screen.
class MainHubLevelSelector : public engine::Component {
public:
    struct State {
        bool isLocked = true;
        int stars = 0;
        // In the whole saga, the level to be won next.
        int progressLevel = 0;
    };

    void Setup(PopupMainHub& hub, const LevelInChapter& level, const State& state);

    // From where a reward flies that this level has brought.
    engine::SceneObject& GetSpawnPoint() const { return *m_spawnPoint; }

private:
    void Inject(engine::Container& container) override;
    void OnUpdate() override;

    void ShowLook(const State& state, bool isNext);
    void ShowPulse(bool isNext);
    void ShowNewFeature(int sagaLevel, int progressLevel);
    std::string DescribeFeature(const std::string& feature) const;
    void OnPlayTapped();
    void OnTooltipTapped();

    engine::Ref<engine::Text> m_levelNumberText;
    engine::Ref<engine::Image> m_face;
    engine::ImageName m_lockedPicture;
    engine::ImageName m_openPicture;
    engine::ImageName m_nextPicture;
    engine::ImageName m_wonPicture;
    std::array<engine::Ref<engine::SceneObject>, 3> m_stars;
    engine::Ref<engine::SceneObject> m_blackStars;
    engine::Ref<engine::SceneObject> m_scaledElement;
    engine::Ref<engine::Button> m_enterLevelButton;
    engine::Ref<engine::SceneObject> m_hardTag;
    engine::Ref<engine::SceneObject> m_extremeTag;
    engine::Ref<engine::SceneObject> m_spawnPoint;
    engine::Ref<engine::SceneObject> m_newFeature;
    engine::Ref<engine::Image> m_featureIcon;
    engine::Ref<TooltipSpawner> m_featureTooltip;
    engine::Ref<engine::ClipPlayer> m_pulse;
    engine::ClipName m_pulseClip;
    // Distances count in the world's units, from the middle of the screen.
    float m_scrollSizeMin = 0.9F;
    float m_scrollSizeAffectingDist = 50;
    float m_scrollSizeAffectingDist2 = 40;
    BOOST_DESCRIBE_CLASS(MainHubLevelSelector, (Component), (), (),
        (m_levelNumberText, m_face, m_lockedPicture, m_openPicture, m_nextPicture, m_wonPicture, m_stars, m_blackStars, m_scaledElement,
            m_enterLevelButton, m_hardTag, m_extremeTag, m_spawnPoint, m_newFeature, m_featureIcon, m_featureTooltip, m_pulse, m_pulseClip,
            m_scrollSizeMin, m_scrollSizeAffectingDist, m_scrollSizeAffectingDist2, OnPlayTapped, OnTooltipTapped))

    IAudioWrapper* m_audio = nullptr;
    const GameConfig* m_gameConfig = nullptr;
    const IconConfig* m_iconConfig = nullptr;
    const ILocalization* m_localization = nullptr;
    engine::Ref<PopupMainHub> m_hub;
    // In its chapter.
    int m_levelNumber = 0;
    // The level to be won next keeps its size.
    bool m_animated = false;
};

}
