#pragma once
#include "ui/popups/Popup.h"

// The tabs of the map's menu bar. Whoever has such a screen registers it with ServiceScreens, and opens it with these properties.
namespace zarn {

class ServiceScreens;

void RegisterMapScreens(ServiceScreens& screens);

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
