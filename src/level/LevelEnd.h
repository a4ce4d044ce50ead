#pragma once
#include "engine/core/Callback.h"
#include "presentation/cutscenes/CutsceneConfig.h"
#include <string>

namespace engine {
class Container;
}

namespace zarn {

class AnalyticsEvents;
class Bot;
class GameHud;
class GameManager;
class GameViewEffects;
class IChapterDatabase;
class LevelManager;
class PopupLoading;
class PopupManager;
class Scenes;
enum class ExtraTurnSource;
struct GameStateObject;
struct LevelPlace;

// What follows the last turn: more turns, a cutscene or a celebration, the results, and the way out of the level.
class LevelEnd {
public:
    explicit LevelEnd(LevelManager& level);
    void Inject(engine::Container& container);

    // The states at the end of a level. Each answers the level manager with an event, or leaves the level.
    void OfferMoreTurns();
    void PlayCutscene();
    void CelebrateVictory();
    void CompleteLevel(bool skipPopups);
    void FailLevel();

    const CutsceneConfig::CutscenePlacement* FindCutscene() const;
    // The victory is written down, and what follows only shows it.
    bool IsWon() const { return m_isWon; }
    void SendLevelEndAnalyticsEvent(const std::string& exitScreen);

private:
    bool TakeFreeTurns();
    void AcceptGameEnd();
    void WriteDownVictory();
    void ContinueWithMoreTurns(int count, ExtraTurnSource source);
    void WaitForServer(engine::Callback<> goOn);
    void OnProgressSynced(bool skipPopups);
    // The bot writes down how its level has ended.
    void AddBotData(const std::string& exitScreen);
    void LetBotPlayOn();
    void LeaveWonLevel();
    void GoToNextLevel();
    void GoToSagaLevel(LevelPlace place);

    LevelManager& m_level;
    engine::Container* m_services = nullptr;
    AnalyticsEvents* m_analytics = nullptr;
    // None in a build for players.
    Bot* m_bot = nullptr;
    IChapterDatabase* m_chapterDatabase = nullptr;
    GameHud* m_gameHud = nullptr;
    GameManager* m_gameManager = nullptr;
    GameStateObject* m_gameStateObject = nullptr;
    GameViewEffects* m_gameViewEffects = nullptr;
    PopupManager* m_popupManager = nullptr;
    Scenes* m_scenes = nullptr;
    engine::Ref<PopupLoading> m_loading;
    bool m_isWon = false;
};

}
