/*
 * Offers the product named in the properties. UpdateView has to run before a purchase, because it
 * fills m_product, from which the tap handler and Buy take price and contents.
 */
#pragma once
#include "services/config/GameConfig.h"
#include "ui/popups/Popup.h"

namespace engine {
class Image;
class Text;
}

namespace zarn {

class AnalyticsEvents;
class IconConfig;
class ZarnInventory;
struct GameStateObject;

struct OutOfPowerUpsProperties {
    // When it has closed after a purchase.
    engine::Callback<> onContinueWithMoreBoosters = {};
    // Has to name a product in the configuration, or UpdateView throws.
    std::string inGameProductId = {};
};

// The player has none of a power-up left, and can buy a pack of them.
class PopupOutOfPowerUps : public PopupWith<OutOfPowerUpsProperties> {
public:
    void OnMorePowerupsTapped();
    void OnFinishTapped();
    // Going back counts as declining the offer.
    void OnBackButtonPress() override { OnFinishTapped(); }
    // Sells hammers.
    void DebugOpen() override;

private:
    void Inject(engine::Container& container) override;
    void UpdateView() override;
    // Pays and hands over the pack without asking for the balance again.
    void Buy();

    engine::Ref<engine::Text> m_title;
    engine::Ref<engine::Text> m_powerUpExplanationText;
    engine::Ref<engine::Text> m_powerUpsPerPurchaseText;
    engine::Ref<engine::Text> m_buyButtonText;
    engine::Ref<engine::Image> m_icon;
    BOOST_DESCRIBE_CLASS(PopupOutOfPowerUps, (Popup), (), (),
        (m_title, m_powerUpExplanationText, m_powerUpsPerPurchaseText, m_buyButtonText, m_icon, OnMorePowerupsTapped, OnFinishTapped))

    AnalyticsEvents* m_analytics = nullptr;
    const GameConfig* m_gameConfig = nullptr;
    const GameStateObject* m_gameStateObject = nullptr;
    const IconConfig* m_iconConfig = nullptr;
    ZarnInventory* m_inventory = nullptr;
    // A copy, not a pointer, so a change of configuration cannot alter the offer while it is on
    // display.
    GameConfigData::InGameProduct m_product;
};

}
