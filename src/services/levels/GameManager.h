#pragma once
#include "engine/core/Callback.h"
#include "engine/core/Name.h"
#include "engine/scene/Service.h"
#include "meta/inventory/InventoryItems.h"
#include "services/levels/ChapterConfig.h"
#include "services/levels/GameStateObject.h"
#include "services/levels/LevelInfoConfig.h"
#include "services/levels/LevelPlace.h"
#include "services/levels/LevelSettlement.h"
#include <memory>
#include <optional>
#include <string>

namespace engine {
class Container;
class Runtime;
}

namespace zarn {

class CalendarEventManager;
class CharacterConfig;
class CharacterDatabase;
class FPS;
class GameConfig;
class GameProgress;
class IChapterDatabase;
class IScenes;
class IServiceScreens;
class WinStreakEventState;
class ZarnInventory;
struct GoalConfig;

// The level that is about to be played: its goal, and who goes into it with what.
struct PreLevelInfoScreen {
    // The player goes into the level.
    engine::Callback<> onPlayLevel = {};
    engine::Callback<> onCancel = {};
    // Otherwise it belongs to an event, and has no numbers.
    bool sagaLevelMode = true;
    int chapterNumber = 0;
    int levelNumber = 0;
    LevelInfoConfig::LevelMetaData level = {};
    engine::ImageName goalImage = {};
    engine::TemplateName animatedCharacterIcon = {};
    // The key of the text.
    std::string goalText = {};
    int starsAchieved = 0;
    // Points to the button that begins the level.
    bool showPlayIndicator = false;
    bool sameLevelAsLastTime = false;
    // For watching an advertisement.
    PowerUp adPowerUp = PowerUp::None;
};

// Stands between the map and the levels: it prepares the level that is played next, takes a life for it, and has the result written down.
class GameManager : public engine::Service {
public:
    explicit GameManager(engine::Runtime& runtime);
    void Inject(engine::Container& services);

    // Chapters and levels count from 1. True when another level was prepared before.
    bool PrepareSagaLevel(int chapterNumber, int levelNumber);
    // By its number in the whole saga; nothing happens beyond the last level.
    void PrepareSagaLevel(int sagaLevelNumber);
    // True when another level was prepared before.
    bool PrepareEventLevel(const std::string& eventId, const std::string& levelName, int eventLevelNumber);
    // For development: any level that there is.
    void PrepareLevelByName(const std::string& levelName);
    // The prepared level belongs to the event for those who have finished the saga.
    bool IsEocEventLevel() const;
    // What is known of the prepared level without reading it; none for one that is not among the game's levels.
    const LevelInfoConfig::LevelMetaData* GetCurrentLevelMetaData() const;
    // How the prepared level looks; none for one without scenery.
    const ChapterConfig::Chapter* GetCurrentChapterConfig() const;
    // Those whom the player has chosen last, as strong as they are now.
    void PrepareCharacters();

    // These prepare the level, and let the player choose with whom and with what to go into it.
    void OpenSagaPreLevelInfoPopup(int chapterNumber, int levelNumber, engine::Callback<> onCancel, PowerUp adPowerUp = PowerUp::None);
    void OpenEventPreLevelInfoPopup(const std::string& eventId, const std::string& levelName, int eventLevelNumber, engine::Callback<> onCancel,
        PowerUp freePowerUp = PowerUp::None);
    // The same level once more, or else the map.
    void OpenReplayLevelDialog(PowerUp adPowerUp = PowerUp::None);

    // The player goes into the level that was prepared.
    void HandleLevelStart();
    // With the first turn the level counts: it costs a life.
    void HandleTurnEnded();
    // The tier that the level has put at stake; 0 without such an event.
    int GetWinStreakBeforeLevelStart() const { return m_winStreakBefore; }
    // The player gets the life back.
    void HandleLevelCompleted(int score);
    void HandleLevelFailed();
    // Lets the map tell what these results have opened.
    void AnnounceNews(const GameStateObject::LevelResults& results);
    // For development: the prepared level counts as won, and pays nothing.
    void HandleCheatLevelCompleted(int score);

    // What the character adds to the collectibles gathered in a level.
    int CalculateCollectibleBonus(int collectibles, const CharacterConfig* character) const;
    // Of the level that was prepared; 0 for one that is not in the saga.
    int GetSagaLevelNumber() const;
    // Numbers beyond the last level count on in the last chapter.
    LevelPlace GetLevelIndexAndChapterIndex(int sagaLevelNumber) const;
    void RecalculateLocalStars();
    // The player has earned a star piñata, and learns on the map what that is.
    void SendStarPinataMessage();

private:
    void ConsumeLivesAndWinStreak();
    void RestoreLivesAndWinStreak();
    void ShowPreLevelInfo(PreLevelInfoScreen screen, LevelObjectiveType objective);
    void GoToLevel();

    CalendarEventManager* m_calendarEvents = nullptr;
    const ChapterConfig* m_chapterConfig = nullptr;
    FPS* m_fps = nullptr;
    GameStateObject* m_gameState = nullptr;
    const IChapterDatabase* m_chapterDatabase = nullptr;
    CharacterDatabase* m_characterDatabase = nullptr;
    const GameConfig* m_gameConfig = nullptr;
    GameProgress* m_gameProgress = nullptr;
    const GoalConfig* m_goalConfig = nullptr;
    ZarnInventory* m_inventory = nullptr;
    IScenes* m_scenes = nullptr;
    IServiceScreens* m_screens = nullptr;

    bool m_isFirstTurn = false;
    // As it was before the level took a life.
    std::optional<LivesInventoryItem> m_livesBefore;
    // What the level has put at stake.
    std::shared_ptr<WinStreakEventState> m_winStreak;
    int m_winStreakBefore = 0;
    LevelSettlement m_settlement;
};

}
