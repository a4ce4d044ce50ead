#pragma once
#include "engine/draw/Figure.h"
#include "meta/gacha/PinataDraw.h"
#include "screens/gifts/PopupRewardScene.h"
#include "ui/bars/StatusBar.h"
#include <array>

namespace engine {
class Figures;
}

namespace zarn {

class AnalyticsEvents;
class GachaManager;
class IServiceScreens;

// A piñata hangs on the stage. The player pays for it, breaks it, and sees one by one what was in it; then there may be another one.
class PopupPinata : public PopupRewardScene {
public:
    using PopupRewardScene::Open;
    void Open(const PinataOffer& offer);
    // The callback comes when a piñata that stars pay for is paid.
    void Open(const Pinata& pinata, engine::Callback<> onStarPinataOpened);
    void DebugOpen() override;

private:
    struct DebugReward {
        GachaItem item{};
        CharacterState stateBefore{};
        CharacterState stateAfter{};
        BOOST_DESCRIBE_CLASS(DebugReward, (), (item, stateBefore, stateAfter), (), ())
    };

    void Inject(engine::Container& container) override;
    void UpdateView() override;

    bool GetForceOpening() const override;
    void OpenClaimScreen() override;
    void ClaimRewards() override;
    void SkipOrContinue() override;
    void OnCharacterUnlocked(const CharacterConfig& charConfig) override;
    void OnCharacterUpgraded(const CharacterConfig& charConfig) override;

    // What the buttons call.
    void TryBuyPinata();
    void ToggleInfo();
    void Reopen();

    bool IsStar() const { return m_pinata.category == LootTableCategory::Star; }
    bool CanPay() const;
    // Tells the player what is in the way, unless it is to be silent.
    bool TryOpenPinataOffer(bool silent);
    void BuyPinata();
    void BreakPinata();
    void CreatePinata();
    void SetAnimationVisible(bool visible);
    void ShowOffer(bool visible);
    void RefreshPriceTag();
    void ShowStatusBar(StatusBar::Buttons buttons);
    StatusBar::Buttons GetCurrencyCounter() const;

    // The keys of its texts begin alike. Meanwhile the piñata is out of the way.
    void ShowObstacle(const std::string& key, std::optional<std::string> buttonLabel, engine::Callback<> onClosed);
    void OpenGemShop();
    engine::Callback<> ShowAgain();

    // What falls out is the player's before anything is broken.
    void WithdrawFromLootTable();
    void PrepareDebugRewards();

    engine::Ref<engine::SceneObject> m_infoButton;
    engine::Ref<engine::SceneObject> m_priceContainer;
    engine::Ref<engine::SceneObject> m_openLabel;
    engine::Ref<engine::SceneObject> m_priceLabel;
    engine::Ref<engine::Text> m_priceTag;
    engine::Ref<engine::SceneObject> m_openMorePanel;
    engine::Ref<engine::Button> m_openMoreButton;
    engine::Ref<engine::Text> m_openMorePrice;
    // The piñata is made here, and breaks here.
    engine::Ref<engine::SceneObject> m_pinataRoot;
    engine::TemplateName m_basicPinata;
    engine::TemplateName m_starPinata;
    // In the order of their categories.
    std::array<engine::TemplateName, 3> m_breakEffects;
    std::vector<DebugReward> m_debugRewards;
    BOOST_DESCRIBE_CLASS(PopupPinata, (PopupRewardScene), (), (),
        (m_infoButton, m_priceContainer, m_openLabel, m_priceLabel, m_priceTag, m_openMorePanel, m_openMoreButton, m_openMorePrice, m_pinataRoot,
            m_basicPinata, m_starPinata, m_breakEffects, m_debugRewards, TryBuyPinata, ToggleInfo, Reopen))

    engine::Container* m_services = nullptr;
    GachaManager* m_gachaManager = nullptr;
    AnalyticsEvents* m_analytics = nullptr;
    IServiceScreens* m_screens = nullptr;
    engine::Figures* m_figures = nullptr;

    Pinata m_pinata;
    // Only the first one that is opened here can be free.
    PinataPrice m_price;
    bool m_pinataBroken = false;
    engine::Ref<engine::Figure> m_animation;
    bool m_debugMode = false;
};

}
