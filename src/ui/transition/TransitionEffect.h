#pragma once
#include "engine/core/Callback.h"
#include "engine/scene/Component.h"
#include "ui/transition/TransitionScreenConfig.h"
#include <memory>

namespace engine {
class ElementGroup;
class Image;
class Text;
}

namespace zarn {

class IAudioWrapper;
class ILocalization;
class Iris;

// The curtain between two scenes, with a tip to read. It moves in real time, whatever the game does behind it.
class TransitionEffect : public engine::Component {
public:
    // From the moment at which it begins to close until it is open again.
    bool IsActive() const;
    // While it closes or opens.
    bool IsFading() const { return m_fading.IsRunning(); }
    // Its alpha is 1 while the scene is seen, and 0 while all is covered.
    engine::Color GetColor() const;

    void FadeFromSceneToBlank(engine::Callback<> onDone);
    // Leaves some time to read the tip.
    void FadeFromBlankToScene(engine::Callback<> onDone = {});

private:
    void Inject(engine::Container& container) override;
    void PickTip();
    void Fade(float from, float to, float delay, const char* sound, engine::Callback<> onDone);
    void Show(float progress);

    engine::Ref<Iris> m_graphic;
    std::shared_ptr<const TransitionScreenConfig> m_transitionScreenConfig;
    engine::Ref<engine::ElementGroup> m_loadingTip;
    engine::Ref<engine::Image> m_loadingTipImage;
    engine::Ref<engine::Text> m_loadingTipText;
    // In seconds.
    float m_fadeTime = 0.5F;
    engine::Color m_color;
    BOOST_DESCRIBE_CLASS(TransitionEffect, (Component), (), (),
        (m_graphic, m_transitionScreenConfig, m_loadingTip, m_loadingTipImage, m_loadingTipText, m_fadeTime, m_color))

    ILocalization* m_localization = nullptr;
    IAudioWrapper* m_audio = nullptr;
    engine::Tween m_fading;
};

}
