#pragma once
#include "ui/popups/Popup.h"

namespace engine {
class Figure;
class Figures;
class Text;
}

namespace zarn {

class AnalyticsEvents;
class CharacterConfig;
class CharacterDatabase;
class GameConfig;
class ZarnInventory;

struct InstantChargePurchaseProperties {
    // When it has closed after the purchase.
    engine::Callback<> onInstantChargePurchased = {};
    const CharacterConfig* characterConfig = nullptr;
    bool isFree = false;
    // The player cannot leave without it.
    bool forceUse = false;
};

// Sells a character's full charge, in the middle of a level.
class PopupInstantChargePurchase : public PopupWith<InstantChargePurchaseProperties> {
public:
    void OnBuyChargeTapped();
    void OnFinishTapped();
    void OnBackButtonPress() override { OnFinishTapped(); }
    // Does nothing while the player has to buy.
    void Close() override;
    // Shows the first shooter.
    void DebugOpen() override;

private:
    void Inject(engine::Container& container) override;
    void UpdateView() override;
    int GetGemCostThisTime() const;
    void Buy();

    engine::Ref<engine::Text> m_powerUpExplanationText;
    engine::Ref<engine::Text> m_buyButtonText;
    engine::Ref<engine::Figure> m_character;
    engine::Ref<engine::SceneObject> m_closeFooter;
    BOOST_DESCRIBE_CLASS(PopupInstantChargePurchase, (Popup), (), (),
        (m_powerUpExplanationText, m_buyButtonText, m_character, m_closeFooter, OnBuyChargeTapped, OnFinishTapped))

    AnalyticsEvents* m_analytics = nullptr;
    const CharacterDatabase* m_characterDatabase = nullptr;
    engine::Figures* m_figures = nullptr;
    const GameConfig* m_gameConfig = nullptr;
    ZarnInventory* m_inventory = nullptr;
};

}
