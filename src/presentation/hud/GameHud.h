#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Name.h"
#include "engine/scene/SceneObject.h"
#include "presentation/hud/HudElement.h"
#include <optional>

namespace engine {
class Button;
class Element;
class TouchTarget;
}

namespace zarn {

class BoosterChargeBar;
class CounterValueAnimator;
class LevelStarBar;
struct GameStateObject;
enum class AnimatedlyGainableType;

// Everything around the grid that tells how the level goes: the goal, the score with its stars, what the characters have charged, and
// the power-ups. Both halves can slide out of the screen.
class GameHud : public engine::Component {
public:
    // For each level, once its rules are there.
    void ResetToInitialState(const GameStateObject& gameState);

    // 0.6 seconds; at once when it is so already.
    void HideBottomHud(engine::Callback<> onDone = {});
    void ShowBottomHud(engine::Callback<> onDone = {});
    void HideTopHud(engine::Callback<> onDone = {});
    void ShowTopHud(engine::Callback<> onDone = {});

    // The upper half makes way for a look at the grid.
    bool GetFadeTopHud() const { return m_fadeTopHud; }
    void SetFadeTopHud(bool fade) { m_fadeTopHud = fade; }
    void SetComboFeedBackDisabled(bool disabled) { m_comboFeedBackDisabled = disabled; }

    // Where things fly that were gained on the grid, as the level's camera sees it.
    engine::Vec2 GetFlyTarget(AnimatedlyGainableType type) const;

    CounterValueAnimator& GetScoreCounter() const { return *m_scoreCounter; }
    LevelStarBar& GetStarBar() const { return *m_levelStarBar; }
    engine::SceneObject& GetGoalBar() const { return *m_goalBar; }
    BoosterChargeBar& GetLeftChargeBar() const { return *m_leftChargeBar; }
    BoosterChargeBar& GetRightChargeBar() const { return *m_rightChargeBar; }
    engine::Element& GetRemainingTurnsEffectTarget() const { return *m_remainingTurnsEffectTarget; }
    engine::SceneObject& GetPowerUpContainer() const { return *m_powerUpContainer; }
    engine::SceneObject& GetPauseButton() const { return *m_pauseButton; }
    engine::Button& GetSkipButton() const { return *m_skipButton; }
    // Keeps touches on the upper half from the grid behind it; it is disabled while the hammer waits for its target.
    engine::TouchTarget& GetTopBlocker() const { return *m_topBlocker; }

private:
    void OnCreated() override;

    engine::Ref<CounterValueAnimator> m_scoreCounter;
    engine::Ref<LevelStarBar> m_levelStarBar;
    engine::Ref<engine::SceneObject> m_goalBar;
    engine::Ref<BoosterChargeBar> m_leftChargeBar;
    engine::Ref<BoosterChargeBar> m_rightChargeBar;
    engine::Ref<engine::Element> m_remainingTurnsEffectTarget;
    engine::Ref<engine::SceneObject> m_powerUpContainer;
    engine::Ref<engine::SceneObject> m_pauseButton;
    engine::Ref<engine::Button> m_skipButton;
    engine::Ref<engine::TouchTarget> m_topBlocker;
    engine::Ref<engine::SceneObject> m_topHud;
    engine::Ref<engine::SceneObject> m_bottomHud;
    BOOST_DESCRIBE_CLASS(GameHud, (Component), (), (),
        (m_scoreCounter, m_levelStarBar, m_goalBar, m_leftChargeBar, m_rightChargeBar, m_remainingTurnsEffectTarget, m_powerUpContainer,
            m_pauseButton, m_skipButton, m_topBlocker, m_topHud, m_bottomHud))

    std::optional<HudElement> m_topHudElement;
    std::optional<HudElement> m_bottomHudElement;
    bool m_fadeTopHud = false;
    bool m_comboFeedBackDisabled = false;
};

}
