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

struct ProfileScreen { };

// Explains a piñata: how the player gets it, and what is in it.
struct PinataInfoScreen {
    LootTableCategory category = LootTableCategory::Basic;
};

// A tab of the map's menu bar.
struct TabScreen {
    // It fills the window below the bars, and only another tab closes it.
    Popup::Properties properties = {.suppressBackButton = true, .overlayType = OverlayType::None, .orderInLayer = Popup::UI_LAYER};
};

// Why the map is shown, which decides what the player sees of it first.
enum class MapDirection {
    FromPreviousChapter,
    FromNextChapter,
    ApplicationStart,
    BackFromLevel,
    BackFromOtherMenu,
    Progression,
    FromChapterSelection,
};

// Also comes while the map is open, which then goes to where it should be.
struct MainHubScreen : TabScreen {
    MapDirection direction = MapDirection::BackFromOtherMenu;
};

// The trophy trail, for players at the end of the saga.
struct EndOfContentHubScreen : TabScreen { };

struct CharacterCollectionScreen : TabScreen { };

struct DailyQuestScreen : TabScreen { };

struct PinataOffersTabScreen : TabScreen { };

}
