#pragma once
#include "engine/core/Callback.h"
#include "level/powerups/ConsumablePowerUp.h"
#include "screens/level/PowerUpButton.h"

namespace engine {
class Button;
}

namespace zarn {

class GridView;
class LevelManager;
class PowerUpHandler;
struct GameStateObject;
enum class LevelTutorialType;

// Uses a power-up in the middle of a level. A second tap takes it back, as long as that is possible.
class InLevelPowerUpButton : public PowerUpButton {
public:
    void Setup(PowerUp powerUp, Tooltip& tooltip, float relativeTooltipOffsetFromMiddle) override;
    void Clicked() override;
    bool HasInfiniteAmount() const override;

    LevelManager& GetLevelManager() const { return *m_levelManager; }
    PowerUpHandler& GetPowerUpHandler() const { return *m_powerUpHandler; }
    const ConsumablePowerUp& GetConsumablePowerUp() const { return *m_consumablePowerUp; }

    // Only while the player may act at all.
    void SetUsable();
    void SetUnusable();
    void SetDimmed();
    void AskForConfirmation(engine::Callback<> onConfirmed);

    // What its power-up tells.
    void OnBoosterActivated();
    void OnDeactivated();

    // An arrow points to it while a lesson is about it.
    bool IsTutorialArrowEnabled() const { return m_tutorialArrowEnabled; }
    void EnableAndShowTutorialArrow();
    void DisableTutorialArrows();
    void HideButtonTutorialArrow();
    void ShowButtonTutorialArrowIfEnabledAndNotAlreadyActive();

private:
    void Inject(engine::Container& container) override;
    void OnUpdate() override;
    bool IsReached() const override;
    float GetMaxTooltipArrowOffset() const override { return 160; }
    void UpdateCount() override;

    void ListenToLevel();
    void OnBoosterCanceled();
    void Completed();

    engine::Color m_dimmedColor{0.5F, 0.5F, 0.5F, 1};
    engine::Ref<engine::SceneObject> m_activeEffect;
    // In place of the count when the power-up is free.
    engine::Ref<engine::SceneObject> m_infiniteCountObject;
    engine::Ref<engine::SceneObject> m_tutorialArrow;
    engine::Ref<engine::Image> m_inactiveTargetImage;
    engine::Ref<engine::Button> m_button;
    BOOST_DESCRIBE_CLASS(InLevelPowerUpButton, (PowerUpButton), (), (),
        (m_dimmedColor, m_activeEffect, m_infiniteCountObject, m_tutorialArrow, m_inactiveTargetImage, m_button))

    const GameStateObject* m_gameState = nullptr;
    GridView* m_gridView = nullptr;
    // A scene that only shows the buttons has none.
    LevelManager* m_levelManager = nullptr;
    PowerUpHandler* m_powerUpHandler = nullptr;
    std::unique_ptr<ConsumablePowerUp> m_consumablePowerUp;
    bool m_inputAllowed = false;
    bool m_tutorialArrowEnabled = false;
};

}
