/*
 * Declares the collector of values that AnalyticsEvents holds as a member. The public methods
 * return a fresh set of values or extend one given by the caller, and the private ones each fill
 * in a part of such a set. They are const and keep no values between calls; what they read lives
 * in the services behind the pointers.
 */
#pragma once
#include "engine/core/OrderedMap.h"
#include "services/levels/LevelInfoConfig.h"
#include <memory>
#include <string>
#include <vector>

namespace engine {
class Container;
}

namespace zarn {

class BadgeManager;
class BadgeState;
class CalendarEventManager;
class CharacterDatabase;
class FPS;
class GameGrid;
class GameManager;
class GameProgress;
class LevelLoader;
class LevelWinCondition;
class Orvel;
class PlaytestStatistics;
class ZarnInventory;
struct GameStateObject;

// Gathers from all services what the larger events tell: how a level went, and how the player stands.
class AnalyticsParameters {
public:
    // What happened more exactly: texts by name.
    using Values = engine::OrderedMap<std::string, std::string>;

    // Fills in the pointers below, which are null until then.
    void Inject(engine::Container& services);

    // Already contains the player state, so AddPlayerState need not be called on the result.
    Values GetLevelEnd(const LevelWinCondition& winCondition, const LevelInfoConfig::LevelMetaData* levelMeta, const GameGrid& gameGrid,
        const std::string& exitScreen) const;
    // Carries the same "level_end_key" as GetLevelEnd for the same attempt, but no player state.
    Values GetLevelEndProgress(const std::vector<std::shared_ptr<BadgeState>>& leveledUpBadges) const;
    Values GetAppStart() const;
    // Most events tell how the player stands.
    void AddPlayerState(Values& parameters) const;

private:
    void AddTurns(Values& parameters, const LevelWinCondition& winCondition) const;
    void AddObjective(Values& parameters, const LevelWinCondition& winCondition) const;
    void AddUseOfHelp(Values& parameters, const LevelWinCondition& winCondition) const;
    // Leaves out names whose source is not available, so callers cannot count on them.
    void AddLevel(Values& parameters) const;
    void AddPossessions(Values& parameters) const;

    // The services are borrowed and have to outlive this object.
    const Orvel* m_orvel = nullptr;
    const LevelLoader* m_levelLoader = nullptr;
    const PlaytestStatistics* m_playtestStatistics = nullptr;
    const CalendarEventManager* m_calendarEvents = nullptr;
    ZarnInventory* m_inventory = nullptr;
    const CharacterDatabase* m_characterDatabase = nullptr;
    const BadgeManager* m_badgeManager = nullptr;
    const GameStateObject* m_gameStateObject = nullptr;
    const GameProgress* m_gameProgress = nullptr;
    const GameManager* m_gameManager = nullptr;
    const FPS* m_fps = nullptr;
};

}
