#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Name.h"
#include "engine/scene/SceneObject.h"
#include "level/hud/HudElement.h"
#include <optional>

namespace engine {
class Button;
class Element;
class ElementGroup;
class Image;
class Templates;
class Text;
class TouchTarget;
}

namespace zarn {

class AnimatedTextEffect;
class BoosterChargeBar;
class CounterValueAnimator;
class FeatureUnlockConfig;
class GameConfig;
class GameProgress;
class GoodShotFeedback;
class GridView;
class IChapterDatabase;
class ILocalization;
class InLevelPowerUpButton;
class LevelManager;
class LevelStarBar;
class Tooltip;
class ValuesToText;
struct GameStateObject;
struct GoalConfig;
enum class AnimatedlyGainableType;
enum class CharacterPosition;
enum class ComboTextEffectTier;

// Everything around the grid that tells how the level goes: the goal, the score with its stars, what the characters have charged, and
// the power-ups. Both halves can slide out of the screen.
class GameHud : public engine::Component {
public:
    // For each level, once its rules are there.
    void ResetToInitialState(GameStateObject& gameState);

    // 0.6 seconds; at once when it is so already.
    void HideBottomHud(engine::Callback<> onDone = {});
    void ShowBottomHud(engine::Callback<> onDone = {});
    void HideTopHud(engine::Callback<> onDone = {});
    void ShowTopHud(engine::Callback<> onDone = {});

    // The upper half makes way for a look at the grid.
    bool GetFadeTopHud() const { return m_fadeTopHud; }
    void SetFadeTopHud(bool fade) { m_fadeTopHud = fade; }
    void SetComboFeedBackDisabled(bool disabled) { m_comboFeedBackDisabled = disabled; }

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
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnEnabled() override;
    void OnUpdate() override;

    bool IsAnyPowerUpUnlocked() const;
    bool IsInstantChargeUnlockedForPlayer() const;
    void SetCollectTargets();
    void SetupPowerUps();
    void RefreshScore();
    void RefreshBoosterChargeBars();
    void ShowComboText(ComboTextEffectTier textEffectTier);
    void ShowCloseToLevelEndText();
    void OnGridObjectActionsFinished();
    void OnGainableReachedHudTarget(AnimatedlyGainableType type);
    void CheatSetBoostersFull(CharacterPosition position);
    // A counter jumps; not while it still does.
    void Boink(engine::SceneObject& counter, engine::Tween& boinking);

    engine::Ref<CounterValueAnimator> m_scoreCounter;
    engine::Ref<LevelStarBar> m_levelStarBar;
    engine::Ref<engine::SceneObject> m_goalBar;
    engine::Ref<engine::Image> m_goalIcon;
    engine::Ref<ValuesToText> m_goalValuesToText;
    engine::Ref<engine::SceneObject> m_collectibleText;
    // Takes the place of the stars in levels of events.
    engine::ImageName m_trophySprite;
    engine::Ref<BoosterChargeBar> m_leftChargeBar;
    engine::Ref<BoosterChargeBar> m_rightChargeBar;
    engine::Ref<engine::Element> m_remainingTurnsEffectTarget;
    engine::Ref<engine::SceneObject> m_powerUpContainer;
    std::vector<engine::Ref<InLevelPowerUpButton>> m_powerUpButtons;
    engine::Ref<Tooltip> m_powerUpTooltip;
    engine::Ref<engine::SceneObject> m_pauseButton;
    engine::Ref<engine::Button> m_skipButton;
    engine::Ref<engine::TouchTarget> m_topBlocker;
    engine::Ref<engine::SceneObject> m_topHud;
    engine::Ref<engine::ElementGroup> m_hudCanvasGroup;
    engine::Ref<engine::SceneObject> m_bottomHud;
    engine::TemplateName m_comboFeedbackTemplate;
    engine::TemplateName m_closeToFinishTemplate;
    BOOST_DESCRIBE_CLASS(GameHud, (Component), (), (),
        (m_scoreCounter, m_levelStarBar, m_goalBar, m_goalIcon, m_goalValuesToText, m_collectibleText, m_trophySprite, m_leftChargeBar,
            m_rightChargeBar, m_remainingTurnsEffectTarget, m_powerUpContainer, m_powerUpButtons, m_powerUpTooltip, m_pauseButton, m_skipButton,
            m_topBlocker, m_topHud, m_hudCanvasGroup, m_bottomHud, m_comboFeedbackTemplate, m_closeToFinishTemplate))

    std::optional<HudElement> m_topHudElement;
    std::optional<HudElement> m_bottomHudElement;
    bool m_fadeTopHud = false;
    bool m_comboFeedBackDisabled = false;

    engine::Templates* m_templates = nullptr;
    const ILocalization* m_localization = nullptr;
    const GoalConfig* m_goalConfig = nullptr;
    // A scene that only shows the display has no level.
    LevelManager* m_levelManager = nullptr;
    GridView* m_gridView = nullptr;
    GameStateObject* m_gameState = nullptr;
    const GameConfig* m_gameConfig = nullptr;
    const GameProgress* m_gameProgress = nullptr;
    const IChapterDatabase* m_chapterDatabase = nullptr;
    const FeatureUnlockConfig* m_featureUnlockConfig = nullptr;
    int* m_goalsCollectedAmount = nullptr;
    int* m_collectiblesCollectedAmount = nullptr;
    engine::Ref<GoodShotFeedback> m_comboFeedback;
    engine::Ref<AnimatedTextEffect> m_closeToFinishingLevelFeedback;
    // How often the end has come close since the grid last stood still.
    int m_closeToEndCount = 0;
    engine::Tween m_goalBoinking;
    engine::Tween m_collectibleBoinking;
};

}
