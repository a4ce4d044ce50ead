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
    void OnChargingSequenceReady();

    engine::Ref<engine::Button> m_button;
    engine::OptionalRef<engine::SceneObject> m_activateTextObject;
    engine::Ref<engine::SceneObject> m_tutorialArrow;
    engine::Ref<Tooltip> m_tooltip;
    BOOST_DESCRIBE_CLASS(GrobBoosterChargeBar, (BoosterChargeBar), (), (), (m_button, m_activateTextObject, m_tutorialArrow, m_tooltip, OnPressed))

    ILocalization* m_localization = nullptr;
    // Not between buying a charge and the moment when he stands ready.
    bool m_allowInstantChargeClicking = true;
};

}
