/*
 * Offers one entry point for each way in which a level can end. Each reads the level from the
 * injected GameStateObject and leaves its results there, so the level has to be prepared before
 * the call.
 */
#pragma once
#include "engine/scene/Service.h"
#include "services/levels/GameStateObject.h"

namespace engine {
class Container;
}

namespace zarn {

class AnalyticsEvents;
class BadgeManager;
class CalendarEventManager;
class FeatureUnlockConfig;
class GameConfig;
class GameProgress;
class Mailbox;
class NetworkManager;
class TutorialManager;
class ZarnInventory;

// Writes down how the prepared level has ended: its results, the record that it set, what it pays, and the news of which the map tells.
class LevelSettlement : public engine::Service {
public:
    using Service::Service;
    void Inject(engine::Container& services);

    void HandleLevelCompleted(int score);
    void HandleLevelFailed();
    void HandleCheatLevelCompleted(int score);
    // Works from the given results alone and does not look at the game state.
    void AnnounceNews(const GameStateObject::LevelResults& results);
    // Does not check whether there are enough stars; that is up to the caller.
    void SendStarPinataMessage();

private:
    GameStateObject::LevelResults& BeginResults(int score);
    void RecordSagaLevel(GameStateObject::LevelResults& results);
    void HandleNewLevelBeaten(GameStateObject::LevelResults& results);
    // Needs levelPlayedBefore to be set already, since a first victory is written down in any
    // case.
    void RecordStars(const GameStateObject::LevelResults& results);
    void AddToStarTournament(int newStars);
    void PayForLevel(const GameStateObject::LevelResults& results);

    // Inject fills these pointers, and the methods use them unchecked, so it must run before
    // anything else.
    AnalyticsEvents* m_analytics = nullptr;
    const BadgeManager* m_badgeManager = nullptr;
    CalendarEventManager* m_calendarEvents = nullptr;
    const FeatureUnlockConfig* m_featureUnlocks = nullptr;
    GameStateObject* m_gameState = nullptr;
    const GameConfig* m_gameConfig = nullptr;
    GameProgress* m_gameProgress = nullptr;
    ZarnInventory* m_inventory = nullptr;
    Mailbox* m_mailbox = nullptr;
    NetworkManager* m_networkManager = nullptr;
    TutorialManager* m_tutorialManager = nullptr;
};

}
