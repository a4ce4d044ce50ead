/*
 * Animates a charge bar with four states. Callers set a target percentage and a state, and
 * OnUpdate moves the fill towards it frame by frame: Increasing ends in Idle or, when full, in
 * Pulsing, and Draining ends in Idle or in a new rise if a surplus is waiting. The glow runs
 * beside this on its own timer. The same class opens the offer of an instant charge and shows the
 * full bar once it is bought.
 */
#include "level/hud/BoosterChargeBar.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"
#include "foundation/definitions/CharacterType.h"
#include "foundation/signals/LevelTutorialType.h"
#include "level/LevelManager.h"
#include "puzzle/LevelSignals.h"
#include "screens/level/PopupInstantChargePurchase.h"
#include "services/levels/GameStateObject.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

namespace zarn {

static const ComponentType<BoosterChargeBar> TYPE;
static const ComponentType<TirloBoosterChargeBar> TIRLO_TYPE;

namespace {

constexpr int FULL = 100;
// Shares of the bar, or of the glow's light, in a second.
constexpr float RISE = 2;
// A full bar empties in one second, though it fills in half a second.
constexpr float DRAIN = 1;
constexpr float GLOW = 2;
constexpr float GLOW_WHILE_DRAINING = 1;
// How long the light of a rise lasts, in seconds.
constexpr float RISE_LIGHT = 1;
// What is left of the light's timer counts as nothing below this.
constexpr float OVER = 0.0001F;

// The cast comes before the division, so 45 gives 0.45 and not 0.
float ToShare(int percent) { return static_cast<float>(percent) / FULL; }

}

void BoosterChargeBar::Inject(Container& container)
{
    m_gameStateObject = container.Find<GameStateObject>();
    m_levelManager = container.Find<LevelManager>();
    m_popupManager = container.Find<PopupManager>();
}

void BoosterChargeBar::OnCreated()
{
    // From now on GridInputAllowed works as a refusal, so input does not come back after the win.
    Listen<GameSignals::LevelCompleted>([this](LevelWinCondition&) { m_anyFurtherInputDenied = true; });
    Listen<GameSignals::GridInputAllowed>([this] { m_inputAllowed = !m_anyFurtherInputDenied; });
    Listen<GameSignals::GridInputDenied>([this] { m_inputAllowed = false; });
    Listen<GameSignals::LevelTutorialActivated>([this](LevelTutorialType type) { OnLevelTutorialActivated(type); });
}

// Fill, target and state are set together, which leaves OnUpdate no way to go. A full bar starts
// its pulse from the dark.
void BoosterChargeBar::SetChargeImmediatelyTo(int percent)
{
    m_barFill->SetFill(ToShare(percent));
    SetCurrentPercentage(percent);
    SetGlow(0);
    SetState(percent >= FULL ? State::Pulsing : State::Idle);
}

void BoosterChargeBar::IncreaseChargePercentTo(int newPercent)
{
    // Compared with the target, not with the visible fill. DrainBar sets the target to 0 at once,
    // so a new charge is accepted while the bar is still going down.
    if (m_currentPercentage >= newPercent)
        return;
    // What the last shot has left is part of it.
    m_surplus = 0;
    // At 2 a second this light is gone after half a second, but the timer set in BeginRise holds
    // the pulse back for a whole one.
    SetGlow(1);
    BeginRise(newPercent);
}

// Does not light the glow itself, so a rise out of a surplus comes without the flash of an
// ordinary one.
void BoosterChargeBar::BeginRise(int percent)
{
    SetCurrentPercentage(percent);
    m_increaseTimerLeft = RISE_LIGHT;
    SetState(State::Increasing);
}

void BoosterChargeBar::DrainBar()
{
    // Tested before the target is cleared, so an empty bar does not start to drain. The fill stays
    // where it is, and ShowDrain lowers it.
    if (m_currentPercentage > 0)
        SetState(State::Draining);
    m_currentPercentage = 0;
}

void BoosterChargeBar::SetCurrentPercentage(int percent) { m_currentPercentage = std::clamp(percent, 0, FULL); }

void BoosterChargeBar::SetGlow(float alpha)
{
    m_glow->SetAlpha(alpha);
    m_extraGlow->SetColor(m_glow->GetColor());
}

void BoosterChargeBar::FadeGlow(float by)
{
    if (m_glow->GetAlpha() >= 0)
        SetGlow(m_glow->GetAlpha() - by);
}

void BoosterChargeBar::SetState(State state)
{
    m_state = state;
    // A full bar has nothing to sell. While it rises or drains, the button stays as it was, and it
    // returns with Idle.
    if (state == State::Pulsing || !m_instantChargeUnlocked)
        m_instantLoadButton->SetActive(false);
    else if (state == State::Idle)
        m_instantLoadButton->SetActive(true);
}

void BoosterChargeBar::SetIcon(ImageName icon) { m_icon->SetPicture(icon); }

void BoosterChargeBar::SetInstantChargeVisibilityByUnlocked(bool value)
{
    m_instantChargeUnlocked = value;
    m_instantLoadButton->SetActive(value);
}

void BoosterChargeBar::OnUpdate()
{
    const float seconds = GetClock().GetDelta();
    // For a surplus that is reported after the drain has ended. The exchange uses it up, so it is
    // added once: 0 with a surplus of 30 rises to 30. Standing before the state checks, it lets
    // the rise begin in this same frame.
    if (m_state == State::Idle && m_surplus > 0)
        BeginRise(m_currentPercentage + std::exchange(m_surplus, 0));
    const bool isLit = m_increaseTimerLeft > OVER;
    if (isLit) {
        FadeGlow(GLOW * seconds);
        m_increaseTimerLeft = std::max(0.0F, m_increaseTimerLeft - seconds);
    }
    if (m_state == State::Increasing)
        ShowRise(seconds);
    else if (m_state == State::Draining)
        ShowDrain(seconds);
    else if (m_state == State::Pulsing && m_increaseTimerLeft <= OVER)
        ShowPulse(seconds);
}

void BoosterChargeBar::ShowRise(float seconds)
{
    const float target = ToShare(m_currentPercentage);
    // A frame of 0.1 seconds adds 0.2, so a fill of 0.4 with a target of 0.5 would pass it. The
    // minimum stops it exactly there, and the comparison for equality below relies on that.
    if (m_barFill->GetFill() < target)
        m_barFill->SetFill(std::min(target, m_barFill->GetFill() + RISE * seconds));
    // It may still be draining from higher up: then it stays there until a later rise reaches it.
    if (m_barFill->GetFill() == target)
        SetState(m_currentPercentage >= FULL ? State::Pulsing : State::Idle);
}

void BoosterChargeBar::ShowDrain(float seconds)
{
    FadeGlow(GLOW_WHILE_DRAINING * seconds);
    m_barFill->SetFill(std::max(0.0F, m_barFill->GetFill() - DRAIN * seconds));
    if (m_barFill->GetFill() > 0)
        return;
    // The bar is empty here, so the surplus alone is the new target.
    if (m_surplus > 0)
        BeginRise(std::exchange(m_surplus, 0));
    else
        SetState(State::Idle);
}

void BoosterChargeBar::ShowPulse(float seconds)
{
    // Swings between 0 and 1, half a second each way. The clamp makes it reach both ends exactly,
    // where the direction turns.
    SetGlow(std::clamp(m_glow->GetAlpha() + (m_increasing ? GLOW : -GLOW) * seconds, 0.0F, 1.0F));
    if (m_glow->GetAlpha() >= 1)
        m_increasing = false;
    else if (m_glow->GetAlpha() <= 0)
        m_increasing = true;
}

const CharacterConfig* BoosterChargeBar::GetCharacterConfig() const { return m_gameStateObject ? m_gameStateObject->leftCharacter : nullptr; }

void BoosterChargeBar::OnInstantChargePressed()
{
    if (m_inputAllowed && m_levelManager)
        OfferToPurchaseMore();
}

void BoosterChargeBar::OfferToPurchaseMore()
{
    m_instantChargeTutorialArrow->SetActive(false);
    m_popupManager->GetPopup<PopupInstantChargePurchase>().Open({.onInstantChargePurchased = {*this, [this] { FullBoosterCharge(); }},
        .characterConfig = GetCharacterConfig(),
        .isFree = m_levelManager->AreInstantChargesFree(),
        .forceUse = m_levelManager->GetForceInstantChargeUse()});
    // Cleared after the popup has been given it, so the force holds for one offer.
    m_levelManager->SetForceInstantChargeUse(false);
}

void BoosterChargeBar::FullBoosterCharge()
{
    // The rules hear of it by signal, and the bar rises to full without waiting for an answer.
    Dispatch<GameSignals::InstantBoosterCharge>(CharacterPosition::Left);
    IncreaseChargePercentTo(FULL);
}

void BoosterChargeBar::OnLevelTutorialActivated(LevelTutorialType tutorialType)
{
    // The opponent's charge is the better deal, if there is one.
    const bool hasOpponent = m_gameStateObject && m_gameStateObject->rightCharacter;
    // The arrow shows on one side only: with an opponent on the bar that answers true, without one
    // on the bar that answers false. Other tutorials leave it alone.
    if (tutorialType == LevelTutorialType::InstantChargeTutorial)
        m_instantChargeTutorialArrow->SetActive(hasOpponent == IsOpponentSide());
}

}
