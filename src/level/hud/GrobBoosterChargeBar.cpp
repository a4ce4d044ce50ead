/*
 * Makes a charge bar that is pressed like a button. A press goes out as a signal, while three
 * signals from the level bring the tutorial arrow, the tooltip and the end of a charging sequence.
 * An instant charge locks the bar, and GrobChargingSequenceReady opens it again.
 */
#include "level/hud/GrobBoosterChargeBar.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "foundation/definitions/CharacterType.h"
#include "puzzle/LevelSignals.h"
#include "services/ILocalization.h"
#include "services/levels/GameStateObject.h"
#include "ui/popups/Tooltip.h"

using namespace engine;

namespace zarn {

static const ComponentType<GrobBoosterChargeBar> TYPE;

void GrobBoosterChargeBar::Inject(Container& container)
{
    BoosterChargeBar::Inject(container);
    container.Get(m_localization);
}

void GrobBoosterChargeBar::OnCreated()
{
    BoosterChargeBar::OnCreated();
    Listen<GameSignals::ShowGrobBoosterTutorialArrow>([this] { m_tutorialArrow->SetActive(true); });
    Listen<GameSignals::GrobBoosterActivationDenied>([this] { ShowNoValidTargetsTooltip(); });
    Listen<GameSignals::GrobChargingSequenceReady>([this] { OnChargingSequenceReady(); });
}

void GrobBoosterChargeBar::OnPressed()
{
    // The hammer may be falling.
    if (!IsInputAllowed())
        return;
    Dispatch<GameSignals::GrobBoosterButtonPressed>();
    m_tutorialArrow->SetActive(false);
}

void GrobBoosterChargeBar::SetState(State state)
{
    StoreState(state);
    if (m_activateTextObject)
        m_activateTextObject->SetActive(state == State::Pulsing);
    // A pulsing bar offers no instant charge, nor does one that still waits for its charging
    // sequence.
    GetInstantLoadButton().SetActive(IsInstantChargeUnlocked() && m_allowInstantChargeClicking && state != State::Pulsing);
}

const CharacterConfig* GrobBoosterChargeBar::GetCharacterConfig() const { return GetGameState() ? GetGameState()->rightCharacter : nullptr; }

void GrobBoosterChargeBar::FullBoosterCharge()
{
    // Both locks last until OnChargingSequenceReady, so a second charge cannot be started in
    // between.
    m_button->SetEnabled(false);
    m_allowInstantChargeClicking = false;
    Dispatch<GameSignals::InstantBoosterCharge>(CharacterPosition::Right);
    IncreaseChargePercentTo(100);
}

void GrobBoosterChargeBar::OnChargingSequenceReady()
{
    m_button->SetEnabled(true);
    m_allowInstantChargeClicking = true;
    // The state itself stays. Setting it again makes the instant load button follow the flag
    // changed above.
    SetState(GetState());
}

void GrobBoosterChargeBar::ShowNoValidTargetsTooltip()
{
    m_tooltip->SetData({.text = m_localization->GetString("booster.no_valid_targets"), .autoCloseTime = 1});
    m_tooltip->Open();
}

}
