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
    Listen<GameSignals::GridInputAllowed>([this] { OnGridInputAllowed(); });
    Listen<GameSignals::GrobBoosterFired>([this] { OnGrobBoosterFired(); });
    Listen<GameSignals::GrobChargingSequenceReady>([this] { OnChargingSequenceReady(); });
}

void GrobBoosterChargeBar::OnPressed()
{
    Dispatch<GameSignals::GrobBoosterButtonPressed>();
    m_tutorialArrow->SetActive(false);
}

void GrobBoosterChargeBar::SetState(State state)
{
    StoreState(state);
    if (m_activateTextObject)
        m_activateTextObject->SetActive(state == State::Pulsing);
    if (!IsInstantChargeUnlocked() || state == State::Pulsing)
        GetInstantLoadButton().SetActive(false);
    else if (m_allowInstantChargeClicking)
        GetInstantLoadButton().SetActive(true);
}

const CharacterConfig* GrobBoosterChargeBar::GetCharacterConfig() const { return GetGameState() ? GetGameState()->rightCharacter : nullptr; }

void GrobBoosterChargeBar::FullBoosterCharge()
{
    m_button->SetEnabled(false);
    m_instantButton->SetEnabled(false);
    m_awaitsInput = m_awaitsShot = m_awaitsCharging = true;
    Dispatch<GameSignals::InstantBoosterCharge>(CharacterPosition::Right);
    m_allowInstantChargeClicking = false;
    IncreaseChargePercentTo(100);
}

void GrobBoosterChargeBar::OnGridInputAllowed()
{
    if (!std::exchange(m_awaitsInput, false))
        return;
    m_allowInstantChargeClicking = true;
    SetState(GetState());
}

void GrobBoosterChargeBar::OnGrobBoosterFired()
{
    if (!std::exchange(m_awaitsShot, false))
        return;
    GetInstantLoadButton().SetActive(false);
    m_instantButton->SetEnabled(false);
}

void GrobBoosterChargeBar::OnChargingSequenceReady()
{
    if (!std::exchange(m_awaitsCharging, false))
        return;
    m_button->SetEnabled(true);
    m_instantButton->SetEnabled(true);
}

void GrobBoosterChargeBar::ShowNoValidTargetsTooltip()
{
    m_tooltip->SetData({.text = m_localization->GetString("booster.no_valid_targets"), .autoCloseTime = 1});
    m_tooltip->Open();
}

}
