#pragma once
#include "engine/core/Callback.h"
#include "engine/scene/Component.h"
#include "foundation/Flags.h"
#include "foundation/definitions/ItemType.h"
#include <vector>

namespace engine {
class Element;
}

namespace zarn {

class IAudioWrapper;
class IServiceScreens;
class LivesCounter;
class PinataTokensProgressBar;
class PlayerProfileEntryPoint;
class PopupManager;
class StarPinataProgressBar;
class ValueToText;

// The bar across the top of the screen: what the player owns, with ways to get more. All screens share it; each says through the
// PopupManager which parts it wants to see.
class StatusBar : public engine::Component {
public:
    enum class Buttons {
        None = 0,
        Lives = 1,
        Gems = 2,
        Coins = 4,
        Settings = 8,
        Profile = 16,
        Banner = 32,
        MainHubCoins = 64,
        Stars = 128,
        MainHub = Lives | Gems | Coins | Settings | Banner,
        MainHubHome = Lives | Gems | Settings | Profile | Banner | MainHubCoins | Stars,
    };

    // Where things of one kind fly to, and the number that they raise.
    struct Counter {
        ItemType item = ItemType::Unknown;
        engine::Ref<engine::Element> place;
        engine::Ref<ValueToText> number;
        BOOST_DESCRIBE_CLASS(Counter, (), (item, place, number), (), ())
    };

    // Shows exactly these parts. Without interaction they only tell.
    void ShowButtons(Buttons visible, bool interactive);
    Buttons GetButtonsVisible() const { return m_buttonsVisible; }
    bool AreButtonsInteractive() const { return m_buttonsInteractive; }

    // Coins, gems and lives:
    //
    //     const StatusBar::Counter& gems = m_popupManager->GetStatusBar().GetCounter(ItemType::HardCurrency);
    //     ... .target = gems.place->GetWorldCenter(), .onGemReachedTarget = ... gems.number->SetValue(gems.number->GetValue() + amount)
    //
    // Whatever they show, the next InventorySync sets it right.
    const Counter& GetCounter(ItemType item) const;
    PlayerProfileEntryPoint& GetProfileEntryPoint() const { return *m_profileEntryPoint; }
    StarPinataProgressBar& GetStarPinataBar() const { return *m_starPinataBar; }

    void SyncCountersToInventory();
    // Tells what the coins are good for.
    void ShowPinataTooltip();
    // Lets the coins, stars and experience of a level fly in from this place of the world. Whoever wants to see that runs it.
    engine::Routine CoAnimateTokensGainingFlow(engine::Vec2 spawnPoint, engine::Callback<> onComplete = {});

private:
    struct Part {
        Buttons button = Buttons::None;
        engine::Ref<engine::SceneObject> object;
        BOOST_DESCRIBE_CLASS(Part, (), (button, object), (), ())
    };

    void Inject(engine::Container& container) override;
    void OnCreated() override;
    void OnEnabled() override { SyncCountersToInventory(); }

    void OnGemButtonTapped();
    void OnLivesButtonTapped();
    void OnSettingsButtonTapped();

    std::vector<Part> m_parts;
    // What leads to more of something.
    std::vector<engine::Ref<engine::SceneObject>> m_refillButtons;
    std::vector<Counter> m_counters;
    engine::OptionalRef<LivesCounter> m_lives;
    engine::OptionalRef<PinataTokensProgressBar> m_coins;
    engine::OptionalRef<PlayerProfileEntryPoint> m_profileEntryPoint;
    engine::OptionalRef<StarPinataProgressBar> m_starPinataBar;
    // In real seconds, so that what was won does not come all at once.
    float m_starsEffectDelay = 0.6F;
    float m_xpEffectDelay = 0.6F;
    BOOST_DESCRIBE_CLASS(StatusBar, (Component), (), (),
        (m_parts, m_refillButtons, m_counters, m_lives, m_coins, m_profileEntryPoint, m_starPinataBar, m_starsEffectDelay, m_xpEffectDelay,
            OnGemButtonTapped, OnLivesButtonTapped, OnSettingsButtonTapped))

    IAudioWrapper* m_audio = nullptr;
    IServiceScreens* m_screens = nullptr;
    PopupManager* m_popupManager = nullptr;
    Buttons m_buttonsVisible = Buttons::MainHub;
    bool m_buttonsInteractive = true;
};
constexpr bool IsSetOfFlags(StatusBar::Buttons) { return true; }
BOOST_DESCRIBE_ENUM(StatusBar::Buttons, None, Lives, Gems, Coins, Settings, Profile, Banner, MainHubCoins, Stars, MainHub, MainHubHome)

}
