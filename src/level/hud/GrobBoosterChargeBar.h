#pragma once
#include "level/hud/BoosterChargeBar.h"

namespace engine {
class Button;
}

namespace zarn {

class ILocalization;
class Tooltip;

// The opponent's bar. It is itself the button that calls him once he is ready.
class GrobBoosterChargeBar : public BoosterChargeBar {
public:
    void OnPressed();

protected:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void SetState(State state) override;
    const CharacterConfig* GetCharacterConfig() const override;
    void FullBoosterCharge() override;
    bool IsOpponentSide() const override { return true; }

private:
    void ShowNoValidTargetsTooltip();
    void OnGridInputAllowed();
    void OnGrobBoosterFired();
    void OnChargingSequenceReady();

    engine::Ref<engine::Button> m_button;
    engine::Ref<engine::Button> m_instantButton;
    engine::OptionalRef<engine::SceneObject> m_activateTextObject;
    engine::Ref<engine::SceneObject> m_tutorialArrow;
    engine::Ref<Tooltip> m_tooltip;
    BOOST_DESCRIBE_CLASS(
        GrobBoosterChargeBar, (BoosterChargeBar), (), (), (m_button, m_instantButton, m_activateTextObject, m_tutorialArrow, m_tooltip, OnPressed))

    ILocalization* m_localization = nullptr;
    bool m_allowInstantChargeClicking = true;
    // What a bought charge still waits for; each comes once.
    bool m_awaitsInput = false;
    bool m_awaitsShot = false;
    bool m_awaitsCharging = false;
};

}
