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

// The player has none of a power-up left, and can buy a pack of them.
class PopupOutOfPowerUps : public Popup {
public:
    using Popup::Open;
    struct Properties {
        // When it has closed after a purchase.
        engine::Callback<> onContinueWithMoreBoosters = {};
        std::string inGameProductId = {};
    };

    void Open(const Properties& properties);
    void OnMorePowerupsTapped();
    void OnFinishTapped();
    // Sells hammers.
    void DebugOpen() override;

private:
    void Inject(engine::Container& container) override;
    void UpdateView() override;
    void OnAddedToHierarchy() override;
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
    Properties m_props;
    GameConfigData::InGameProduct m_product;
};

}
