#pragma once
#include "engine/scene/Component.h"
#include "foundation/Flags.h"
#include <vector>

namespace zarn {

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

    // Shows exactly these parts. Without interaction they only tell.
    void ShowButtons(Buttons visible, bool interactive);
    Buttons GetButtonsVisible() const { return m_buttonsVisible; }
    bool AreButtonsInteractive() const { return m_buttonsInteractive; }

private:
    struct Part {
        Buttons button = Buttons::None;
        engine::Ref<engine::SceneObject> object;
        BOOST_DESCRIBE_CLASS(Part, (), (button, object), (), ())
    };

    std::vector<Part> m_parts;
    // What leads to more of something.
    std::vector<engine::Ref<engine::SceneObject>> m_refillButtons;
    BOOST_DESCRIBE_CLASS(StatusBar, (Component), (), (), (m_parts, m_refillButtons))

    Buttons m_buttonsVisible = Buttons::MainHub;
    bool m_buttonsInteractive = true;
};
constexpr bool IsSetOfFlags(StatusBar::Buttons) { return true; }
BOOST_DESCRIBE_ENUM(StatusBar::Buttons, None, Lives, Gems, Coins, Settings, Profile, Banner, MainHubCoins, Stars, MainHub, MainHubHome)

}
