#pragma once
#include "engine/core/Name.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class Image;
}

namespace zarn {

class CharacterConfig;
class LevelManager;
class PopupManager;
struct GameStateObject;
enum class LevelTutorialType;

// Shows how far a character's booster is charged: it rises, pulses when it is full, and drains when the booster is fired. A small button
// beside it sells a full charge.
class BoosterChargeBar : public engine::Component {
public:
    // In percent. At once, without any show.
    void SetChargeImmediatelyTo(int percent);
    // Nothing happens when it stands higher already.
    void IncreaseChargePercentTo(int newPercent);
    void DrainBar();
    // What is left after the booster was fired; the bar rises to it when it has drained.
    void SetSurplus(int surplus) { m_surplus = surplus; }

    // What the character will shoot.
    void SetIcon(engine::ImageName icon);
    void SetInstantChargeVisibilityByUnlocked(bool value);
    void OnInstantChargePressed();
    void OfferToPurchaseMore();

protected:
    enum class State { Idle, Increasing, Draining, Pulsing };

    void Inject(engine::Container& container) override;
    void OnCreated() override;

    virtual void SetState(State state);
    virtual const CharacterConfig* GetCharacterConfig() const;
    // The player has bought a full charge.
    virtual void FullBoosterCharge();
    virtual bool IsOpponentSide() const { return false; }

    State GetState() const { return m_state; }
    void StoreState(State state) { m_state = state; }
    bool IsInputAllowed() const { return m_inputAllowed; }
    bool IsInstantChargeUnlocked() const { return m_instantChargeUnlocked; }
    engine::SceneObject& GetInstantLoadButton() const { return *m_instantLoadButton; }
    const GameStateObject* GetGameState() const { return m_gameStateObject; }

private:
    void OnUpdate() override;
    void ShowRise(float seconds);
    void ShowDrain(float seconds);
    void ShowPulse(float seconds);
    void BeginRise(int percent);
    void SetCurrentPercentage(int percent);
    void FadeGlow(float by);
    void SetGlow(float alpha);
    void OnLevelTutorialActivated(LevelTutorialType tutorialType);

    engine::Ref<engine::Image> m_barFill;
    engine::Ref<engine::Image> m_glow;
    // Shines as the glow does.
    engine::Ref<engine::Image> m_extraGlow;
    engine::Ref<engine::Image> m_icon;
    engine::Ref<engine::SceneObject> m_instantLoadButton;
    engine::Ref<engine::SceneObject> m_instantChargeTutorialArrow;
    BOOST_DESCRIBE_CLASS(BoosterChargeBar, (Component), (), (),
        (m_barFill, m_glow, m_extraGlow, m_icon, m_instantLoadButton, m_instantChargeTutorialArrow, OnInstantChargePressed))

    // A scene that only shows the bars has none of these.
    const GameStateObject* m_gameStateObject = nullptr;
    LevelManager* m_levelManager = nullptr;
    PopupManager* m_popupManager = nullptr;
    bool m_inputAllowed = true;
    // The level is won.
    bool m_anyFurtherInputDenied = false;
    bool m_instantChargeUnlocked = false;
    int m_currentPercentage = 0;
    int m_surplus = 0;
    State m_state = State::Idle;
    float m_increaseTimerLeft = 0;
    // Which way the pulse goes.
    bool m_increasing = true;
};

// The shooter's.
class TirloBoosterChargeBar : public BoosterChargeBar {
    BOOST_DESCRIBE_CLASS(TirloBoosterChargeBar, (BoosterChargeBar), (), (), ())
};

}
