#pragma once
#include "engine/scene/SceneObject.h"
#include "foundation/definitions/PowerUp.h"
#include "ui/popups/Tooltip.h"

namespace engine {
class Image;
class Text;
}

namespace zarn {

class FeatureUnlockConfig;
class GameConfig;
class GameProgress;
class IconConfig;
class ILocalization;
class PopupManager;
class ZarnInventory;

// Offers one power-up: how many the player has, when it can be used first, and more of it when there is none.
class PowerUpButton : public engine::Component {
public:
    // The tooltip belongs to all buttons of a row; the offset leads from its middle to this button, from -1 to 1.
    virtual void Setup(PowerUp powerUp, Tooltip& tooltip, float relativeTooltipOffsetFromMiddle);
    PowerUp GetType() const { return m_powerUp; }

    // The player has tapped it.
    virtual void Clicked() = 0;
    void Refresh();
    virtual bool HasInfiniteAmount() const { return false; }
    bool HasAtLeastOneBoosterToUse() const { return GetAmount() > 0 || HasInfiniteAmount(); }

protected:
    void Inject(engine::Container& container) override;
    void OnEnabled() override;

    // Whether the player has come far enough for it.
    virtual bool IsReached() const;
    virtual float GetMaxTooltipArrowOffset() const = 0;
    virtual void UpdateCount();

    int GetAmount() const;
    engine::Text& GetCountText() const { return *m_count; }
    engine::SceneObject& GetPlusIcon() const { return *m_plusIcon; }
    bool IsUnlocked() const { return m_unlocked; }
    void OfferToPurchaseMore();
    void ToggleOrOpenTooltip();
    void SetTooltipText(std::string text) { m_tooltipData.text = std::move(text); }
    const ILocalization& GetLocalization() const { return *m_localization; }
    PopupManager& GetPopupManager() const { return *m_popupManager; }

private:
    void RefreshUnlockedness();

    engine::Ref<engine::Image> m_image;
    engine::Ref<engine::SceneObject> m_countContainer;
    engine::Ref<engine::Text> m_count;
    engine::Ref<engine::SceneObject> m_plusIcon;
    engine::Ref<engine::SceneObject> m_unlockedContainer;
    engine::Ref<engine::SceneObject> m_lockIcon;
    BOOST_DESCRIBE_CLASS(
        PowerUpButton, (Component), (), (), (m_image, m_countContainer, m_count, m_plusIcon, m_unlockedContainer, m_lockIcon, Clicked))

    const FeatureUnlockConfig* m_featureUnlockConfig = nullptr;
    const GameConfig* m_gameConfig = nullptr;
    const GameProgress* m_gameProgress = nullptr;
    const IconConfig* m_iconConfig = nullptr;
    const ILocalization* m_localization = nullptr;
    PopupManager* m_popupManager = nullptr;
    const ZarnInventory* m_inventory = nullptr;
    PowerUp m_powerUp = PowerUp::None;
    bool m_unlocked = false;
    engine::Ref<Tooltip> m_tooltip;
    Tooltip::TooltipData m_tooltipData;
};

}
