/*
 * Lets the player toggle one power-up for the next level and keeps the game state in step with the
 * choice. Clicked decides between the tooltip, toggling and an offer to buy more; every change of
 * selection goes through SetSelected. SetUsable and ForceSelectAsFreePowerUp add two states in
 * which tapping no longer toggles.
 */
#include "screens/prelevel/PrelevelPowerUpButton.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "services/ILocalization.h"
#include "services/levels/GameStateObject.h"

using namespace engine;

namespace zarn {

static const ComponentType<PrelevelPowerUpButton> TYPE;

void PrelevelPowerUpButton::Inject(Container& container)
{
    PowerUpButton::Inject(container);
    container.Get(m_gameState);
}

void PrelevelPowerUpButton::Setup(PowerUp powerUp, Tooltip& tooltip, float relativeTooltipOffsetFromMiddle)
{
    SetSelected(false);
    PowerUpButton::Setup(powerUp, tooltip, relativeTooltipOffsetFromMiddle);
    // Explains why a tap does not select it when the chosen characters are at their maximum;
    // Clicked turns to the tooltip then.
    if (powerUp == PowerUp::SuperCharge && IsUnlocked())
        SetTooltipText(GetLocalization().GetString("powerup.super_charge.selected_characters_at_max"));
}

void PrelevelPowerUpButton::Clicked()
{
    // Checked first, so that a forced power-up does not reach the purchase offer even if the
    // player owns none.
    if (!IsUnlocked() || !m_usable || m_forceSelected)
        ToggleOrOpenTooltip();
    else if (HasAtLeastOneBoosterToUse())
        SetSelected(!m_selected);
    else
        OfferToPurchaseMore();
}

void PrelevelPowerUpButton::SetSelected(bool selected)
{
    constexpr float UNSELECTED_SCALE = 0.9F;
    m_selected = selected;
    m_gameState->SetPrelevelPowerUpSelectedStatus(GetType(), selected);
    for (const Ref<SceneObject>& indicator : m_selectionIndicators)
        indicator->SetActive(selected);
    // Quick taps would otherwise leave two tweens pulling at the same scale.
    m_scaling.Cancel();
    m_scaling = ScaleTo(GetObject(), selected ? 1 : UNSELECTED_SCALE, {.seconds = 0.2F, .easing = Easing::InOutBack, .realTime = true});
}

void PrelevelPowerUpButton::SetUsable(bool usable)
{
    m_usable = usable;
    // Becoming usable again does not bring the old selection back.
    if (!usable)
        SetSelected(false);
    for (const Ref<Image>& image : m_imagesToDim)
        image->SetColor(usable ? m_activeColor : m_inactiveColor);
    UpdateCount();
}

void PrelevelPowerUpButton::UpdateCount()
{
    PowerUpButton::UpdateCount();
    if (!m_usable)
        GetCountText().SetText(m_inactiveTextPrefix + std::to_string(GetAmount()));
    // What is free need not be bought.
    if (m_forceSelected)
        GetPlusIcon().SetActive(false);
}

void PrelevelPowerUpButton::ForceSelectAsFreePowerUp(FreePowerUpSource source)
{
    SetSelected(true);
    m_forceSelected = true;
    // Comes after the flag is set, because UpdateCount reads it to hide the plus icon.
    UpdateCount();
    const bool isFromAd = source == FreePowerUpSource::Ad;
    SetTooltipText(GetLocalization().GetString(isFromAd ? "powerup.prelevel.this_time_earned_with_ad" : "powerup.prelevel.this_time_free"));
    if (isFromAd)
        m_adIcon->SetActive(true);
}

}
