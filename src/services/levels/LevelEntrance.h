#pragma once
#include "engine/core/Callback.h"
#include "engine/scene/Service.h"
#include "services/levels/SagaProgress.h"
#include <string>

namespace engine {
class Container;
}

namespace zarn {

class AnalyticsEvents;
class AssetBundleManager;
class GameManager;
class IChapterDatabase;
class IServiceScreens;
class ZarnInventory;

// Lets the player buy lives, or wait for them. One of the two is called, when the screen has closed.
struct OutOfLivesScreen {
    engine::Callback<> onDidRefillLives = {};
    engine::Callback<> onCancel = {};
};

// The way from any screen on the map to the start dialog of a level. What the player lacks, a life or the chapter itself, comes first; and
// whoever leaves the dialog without playing is back on the map.
class LevelEntrance : public engine::Service {
public:
    using Service::Service;
    void Inject(engine::Container& services);

    void OpenLevelOpenDialogue(LevelPlace place);
    // Levels of events cost no life, and need no chapter.
    void OpenEventLevelDialogue(const std::string& eventId, const std::string& levelName, int eventLevelNumber);

private:
    void OpenPreLevelInfoPopup(LevelPlace place);
    engine::Callback<> GetWayBack();

    AnalyticsEvents* m_analytics = nullptr;
    AssetBundleManager* m_assetBundleManager = nullptr;
    const IChapterDatabase* m_chapterDatabase = nullptr;
    GameManager* m_gameManager = nullptr;
    ZarnInventory* m_inventory = nullptr;
    SagaProgress* m_progress = nullptr;
    IServiceScreens* m_screens = nullptr;
};

}
