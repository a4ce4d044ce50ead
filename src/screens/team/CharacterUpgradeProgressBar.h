#pragma once
#include "engine/scene/Component.h"

namespace engine {
class Image;
class Text;
}

namespace zarn {

class ILocalization;

// How many tokens of a character the player has, and how many it needs to come along or to grow.
class CharacterUpgradeProgressBar : public engine::Component {
public:
    void SetValues(int materialsNow, int materialsReq);
    // The character cannot grow any more.
    void SetToMax();
    int GetMaterialsNow() const { return m_materialsNow; }
    int GetMaterialsRequired() const { return m_materialsReq; }

    // The sign for enough tokens. From now on the bar leaves it alone.
    void SetArrowIconActive(bool active);

private:
    void Inject(engine::Container& container) override;
    void ShowEnough(bool isEnough);

    engine::Ref<engine::Image> m_progressBarFill;
    // Lies over the fill while there are enough tokens.
    engine::Ref<engine::SceneObject> m_fullBar;
    engine::Ref<engine::Text> m_counterText;
    engine::Ref<engine::SceneObject> m_arrowIcon;
    // Shines around the bar, or what it belongs to, while there are enough tokens.
    engine::OptionalRef<engine::SceneObject> m_glow;
    bool m_showUpgradeTextWhenFull = false;
    bool m_autoArrowIcon = true;
    BOOST_DESCRIBE_CLASS(CharacterUpgradeProgressBar, (Component), (), (),
        (m_progressBarFill, m_fullBar, m_counterText, m_arrowIcon, m_glow, m_showUpgradeTextWhenFull, m_autoArrowIcon))

    const ILocalization* m_localization = nullptr;
    int m_materialsNow = 0;
    int m_materialsReq = 0;
};

}
