#pragma once
#include "engine/core/Callback.h"
#include "engine/scene/Component.h"

namespace engine {
class Image;
}

namespace zarn {

class GachaManager;
class GainingFlow;
class ILocalization;
class IServiceScreens;
class TooltipSpawner;
class ValueToText;
class ZarnInventory;

// The player's coins, on their way to the next piñata. What was won in a level is held back until it has flown in.
class PinataTokensProgressBar : public engine::Component {
public:
    void SyncCountersToInventory();
    bool HasGainedCoins() const { return m_gainedCoins > 0; }
    void StartCoinsGainingAnimation(engine::Vec2 spawnPoint, engine::Callback<> onComplete);
    // Tells for so many seconds what the coins are good for.
    void ShowTooltip(float seconds);

private:
    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnEnabled() override { Setup(); }
    // The price can change with a new configuration.
    void Setup();
    void RefreshProgress();
    void OnTapped();
    void OnBasicPinataInfoMessage();

    engine::Ref<ValueToText> m_coinsCounter;
    engine::Ref<engine::Image> m_coinsProgressBar;
    engine::Ref<GainingFlow> m_flow;
    engine::Ref<TooltipSpawner> m_tooltip;
    BOOST_DESCRIBE_CLASS(
        PinataTokensProgressBar, (Component), (), (), (m_coinsCounter, m_coinsProgressBar, m_flow, m_tooltip, OnTapped, OnBasicPinataInfoMessage))

    const GachaManager* m_gachaManager = nullptr;
    const ILocalization* m_localization = nullptr;
    IServiceScreens* m_screens = nullptr;
    ZarnInventory* m_inventory = nullptr;
    int m_tokenRequirement = 0;
    int m_gainedCoins = 0;
};

}
