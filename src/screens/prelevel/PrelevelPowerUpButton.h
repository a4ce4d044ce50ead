#pragma once
#include "screens/level/PowerUpButton.h"
#include <vector>

namespace zarn {

struct GameStateObject;

// Takes a power-up along into the next level, or leaves it at home.
class PrelevelPowerUpButton : public PowerUpButton {
public:
    // Who pays for a power-up that the player gets free this time.
    enum class FreePowerUpSource { Tutorial = 1, Ad = 2 };

    void Setup(PowerUp powerUp, Tooltip& tooltip, float relativeTooltipOffsetFromMiddle) override;
    void Clicked() override;

    bool IsSelected() const { return m_selected; }
    void SetSelected(bool selected);
    // What is of no use in this level cannot be selected.
    void SetUsable(bool usable);
    // The player cannot leave it at home, then.
    void ForceSelectAsFreePowerUp(FreePowerUpSource source);

private:
    void Inject(engine::Container& container) override;
    float GetMaxTooltipArrowOffset() const override { return 210; }
    void UpdateCount() override;

    engine::Color m_inactiveColor{0.5F, 0.5F, 0.5F, 1};
    engine::Color m_activeColor;
    std::string m_inactiveTextPrefix = "<color=#888888>";
    engine::Ref<engine::SceneObject> m_adIcon;
    std::vector<engine::Ref<engine::SceneObject>> m_selectionIndicators;
    std::vector<engine::Ref<engine::Image>> m_imagesToDim;
    BOOST_DESCRIBE_CLASS(PrelevelPowerUpButton, (PowerUpButton), (), (),
        (m_inactiveColor, m_activeColor, m_inactiveTextPrefix, m_adIcon, m_selectionIndicators, m_imagesToDim))

    GameStateObject* m_gameState = nullptr;
    engine::Tween m_scaling;
    bool m_selected = false;
    bool m_forceSelected = false;
    bool m_usable = true;
};

}
