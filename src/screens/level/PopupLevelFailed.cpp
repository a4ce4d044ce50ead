/*
 * Shows that a level is lost, ends the win streak and leads to another try. Both retry buttons end
 * in Retry, the one with the video carrying a power-up as a gift. Retry makes sure there is a life
 * to play with, then CloseAndReplay closes the popup and opens the replay dialog. Leaving through
 * Close runs m_onClose instead.
 */
#include "screens/level/PopupLevelFailed.h"
#include "engine/scene/ComponentType.h"
#include "engine/ui/Image.h"
#include "foundation/definitions/IconConfig.h"
#include "meta/events/CalendarEventManager.h"
#include "meta/features/FeatureUnlockConfig.h"
#include "meta/inventory/ZarnInventory.h"
#include "screens/RewardVideo.h"
#include "screens/level/PopupOutOfLives.h"
#include "services/ads/IAds.h"
#include "services/config/GameConfig.h"
#include "services/levels/GameManager.h"
#include "services/levels/GameStateObject.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/StreakProgressWidget.h"

using namespace engine;

namespace zarn {

static const ComponentType<PopupLevelFailed> TYPE;

void PopupLevelFailed::Inject(Container& container)
{
    Popup::Inject(container);
    container.Get(m_ads, m_calendarEvents, m_featureUnlocks, m_gameConfig, m_gameManager, m_gameStateObject, m_iconConfig, m_inventory);
}

void PopupLevelFailed::Open(Callback<> onClose)
{
    m_onClose = std::move(onClose);
    Open();
}

void PopupLevelFailed::UpdateView()
{
    m_retryWithBoosterImage->SetPicture(m_iconConfig->GetIconSprite(m_gameConfig->GetData().data.preLevelPowerUpFromAds));
    m_retryWithBoosterContent->SetActive(IsBoosterOffered());
    m_ads->OnAdButtonShowAttempted(IAds::PlacementVideoRewardRetryWithBoost);

    const bool isStreakLost = m_calendarEvents->IsWinStreakEventActive();
    m_streakWidgetTransform->SetActive(isStreakLost);
    if (isStreakLost) {
        // The level's first turn has already put the tier at stake.
        m_streakWidget->Setup(m_gameManager->GetWinStreakBeforeLevelStart(), 0);
        // The streak is gone as soon as the popup is filled, even if the player then retries.
        m_calendarEvents->GetCurrentWinStreakEvent()->ResetWinStreakTier();
    }
}

bool PopupLevelFailed::IsBoosterOffered() const
{
    // Asked while the view is filled, so the button does not follow an advertisement that becomes
    // ready later.
    return m_ads->IsAdsReady(IAds::PlacementVideoRewardRetryWithBoost) && m_featureUnlocks->HasUnlockedFeature(UnlockableFeature::RetryWithAdPowerUp);
}

void PopupLevelFailed::Close()
{
    if (IsOpened())
        Popup::Close(m_onClose);
}

void PopupLevelFailed::OnRetryWithBoosterTapped()
{
    // Read before the video and captured by value, so the gift stays the same if the configuration
    // changes meanwhile.
    const PowerUp gift = m_gameConfig->GetData().data.preLevelPowerUpFromAds;
    RewardVideo{*m_ads, *m_popupManager, *m_localization}.Show(IAds::PlacementVideoRewardRetryWithBoost, {*this, [this, gift] { Retry(gift); }});
}

void PopupLevelFailed::Retry(PowerUp adPowerUp)
{
    PlaySound("sfx/ui/ui_select");
    // Levels of events cost no life.
    if (!m_gameStateObject->isSagaLevel || m_inventory->CanPlayLevel())
        CloseAndReplay(adPowerUp);
    else
        m_popupManager->GetPopup<PopupOutOfLives>().Open({.onDidRefillLives = {*this, [this, adPowerUp] { CloseAndReplay(adPowerUp); }}});
}

void PopupLevelFailed::CloseAndReplay(PowerUp adPowerUp)
{
    // The callback belongs to the game manager and captures no part of this popup, as it runs on
    // closing. m_onClose is left out on this way.
    if (IsOpened())
        Popup::Close({*m_gameManager, [gameManager = m_gameManager, adPowerUp] { gameManager->OpenReplayLevelDialog(adPowerUp); }});
}

}
