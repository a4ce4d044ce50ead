/*
 * Lets the player try a lost level again, with or without a gift, or leave it. Both tap handlers
 * lead to Retry and from there to CloseAndReplay, while Close is the way that runs m_onClose.
 */
#pragma once
#include "foundation/definitions/PowerUp.h"
#include "ui/popups/Popup.h"

namespace engine {
class Image;
}

namespace zarn {

class CalendarEventManager;
class FeatureUnlockConfig;
class GameConfig;
class GameManager;
class IAds;
class IconConfig;
class StreakProgressWidget;
class ZarnInventory;
struct GameStateObject;

// The level is lost: once more, perhaps with a gift for watching an advertisement, or back to the map.
class PopupLevelFailed : public Popup {
public:
    using Popup::Open;
    // Called when it has closed without another try.
    void Open(engine::Callback<> onClose);
    // Does nothing unless the popup is opened.
    void Close() override;
    // PowerUp::None stands for a try without a gift.
    void OnRetryTapped() { Retry(PowerUp::None); }
    void OnRetryWithBoosterTapped();

private:
    void Inject(engine::Container& container) override;
    void UpdateView() override;

    bool IsBoosterOffered() const;
    // May open the popup for missing lives first and go on once they are refilled.
    void Retry(PowerUp adPowerUp);
    void CloseAndReplay(PowerUp adPowerUp);

    engine::Ref<engine::SceneObject> m_streakWidgetTransform;
    engine::Ref<StreakProgressWidget> m_streakWidget;
    engine::Ref<engine::SceneObject> m_retryWithBoosterContent;
    engine::Ref<engine::Image> m_retryWithBoosterImage;
    // Lists widgets and tap handlers for Boost.Describe; a new one has to be added here to be
    // found by name.
    BOOST_DESCRIBE_CLASS(PopupLevelFailed, (Popup), (), (),
        (m_streakWidgetTransform, m_streakWidget, m_retryWithBoosterContent, m_retryWithBoosterImage, OnRetryTapped, OnRetryWithBoosterTapped))

    IAds* m_ads = nullptr;
    CalendarEventManager* m_calendarEvents = nullptr;
    const FeatureUnlockConfig* m_featureUnlocks = nullptr;
    const GameConfig* m_gameConfig = nullptr;
    GameManager* m_gameManager = nullptr;
    const GameStateObject* m_gameStateObject = nullptr;
    const IconConfig* m_iconConfig = nullptr;
    ZarnInventory* m_inventory = nullptr;
    // Set by Open(onClose); the Open without arguments leaves it as it was.
    engine::Callback<> m_onClose;
};

}
