#pragma once
#include "meta/gacha/GachaRewardType.h"
#include "ui/popups/Popup.h"

// What the status bar and the map's menu bar lead to. They know no screen: each theme registers its own with ServiceScreens, and opens it
// with the properties that stand here.
namespace zarn {

struct ShopScreen {
    Popup::Properties properties = {};
    bool showPlayerGemsAndCoins = false;
    // From where the player came, for our statistics.
    std::string originScreen = {};
    // When it has closed, if the player has bought something.
    engine::Callback<> onDidPurchase = {};
};

// Lets the player buy lives, or wait for them.
struct OutOfLivesScreen { };

struct ProfileScreen { };

// Explains a piñata: how the player gets it, and what is in it.
struct PinataInfoScreen {
    LootTableCategory category = LootTableCategory::Basic;
};

}
