/*
 * Makes closing the popup the moment at which a gift is claimed. The first Close deposits the
 * power-ups, reports the claim, starts the flight of icons and hides the frame. The popup really
 * closes only when that flight completes.
 */
#include "screens/profile/PopupPowerUpGift.h"
#include "engine/core/TextFormatter.h"
#include "engine/scene/Container.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "foundation/definitions/IconConfig.h"
#include "meta/inventory/ItemOperations.h"
#include "meta/inventory/ZarnInventory.h"
#include "ui/effects/ParticleFlowEffect.h"
#include "ui/popups/PopupManager.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupPowerUpGift> TYPE;

void PopupPowerUpGift::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_iconConfig, m_flowEffect, m_inventory);
}

void PopupPowerUpGift::UpdateView()
{
    // Left true from an earlier gift, this would make Close return at once.
    m_isClaimed = false;
    m_powerUpImage->SetPicture(m_iconConfig->GetIconSprite(m_props.gift.powerUp));
    m_amount->SetText(FormatText("x{0}", m_props.gift.amount));
}

void PopupPowerUpGift::Close()
{
    if (!IsOpened() || m_isClaimed)
        return;
    // Set before the deposit and onClaimed, so that a Close called from within them cannot deposit
    // again.
    m_isClaimed = true;
    m_inventory->Apply<InventoryDepositOperation>("Tutorial", ItemType::PowerUp, m_props.gift.amount, PowerUpMethods::GetId(m_props.gift.powerUp));
    m_props.onClaimed();
    StartFlight();
    m_frame->SetActive(false);
}

void PopupPowerUpGift::StartFlight()
{
    // A gift of 3 gets a time limit of 3 * 0.5 + 3 = 4.5.
    constexpr float RATE = 0.5F;
    constexpr float PROGRESS_ANIMATION_TIME = 3;
    // onComplete names Popup::Close because this class's own Close does nothing once the gift is
    // claimed.
    m_flowEffect->CreateEffect({
        .particle = m_flyIconTemplate,
        .parent = &m_popupManager->GetPopupRoot(),
        .spawnPosition = m_powerUpImage->GetObject().GetWorldPosition(),
        .attractionPoint = m_flightTarget->GetWorldCenter(),
        .particlesCount = m_props.gift.amount,
        .rate = RATE,
        .timeLimit = static_cast<float>(m_props.gift.amount) * RATE + PROGRESS_ANIMATION_TIME,
        .allowOrbiting = false,
        .maxVelocity = 10,
        .sizeByDistanceAndLifeTime = m_sizeByDistanceAndLifeTime,
        .onSpawnParticle = {*this, [this](SceneObject& icon) { icon.Get<Image>()->SetPicture(m_powerUpImage->GetPicture()); }},
        .onComplete = {*this, [this] { Popup::Close(); }},
    });
}

}
