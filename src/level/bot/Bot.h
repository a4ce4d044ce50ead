#pragma once
#include "engine/core/Geometry.h"
#include "engine/core/OrderedMap.h"
#include "engine/scene/Service.h"
#include "foundation/signals/BotSetup.h"
#include "puzzle/tiles/TileObjectType.h"
#include <set>
#include <string>
#include <vector>

namespace engine {
class Container;
}

namespace zarn {

class GameManager;
class GridInput;
class IChapterDatabase;
class Orvel;
struct GameStateObject;

// What the bot writes down about one level.
struct BotLevelLog {
    engine::OrderedMap<std::string, std::string> data = {};
    std::vector<std::string> errors = {};

    bool IsEmpty() const { return data.empty() && errors.empty(); }
    std::string ToString() const;
};

// Plays level after level in the player's place, and writes down how they went. Each turn it aims from the left to the right, looks at what
// every shot would take away, and takes one by its mode. The level's input asks it for all this, so it has no time of its own.
class Bot : public engine::Service {
public:
    using Service::Service;
    void Inject(engine::Container& services);
    // Hears of its orders, and of how levels end, before the level itself does.
    void Initialize();

    // Starts it or stops it, in the middle of a level or before one.
    void BotActivation(const BotSetup& setup);
    bool IsAiming() const { return m_setup.mode != BotMode::Inactive; }
    const BotSetup& GetSetup() const { return m_setup; }
    // The level that is played now.
    void EnterLevel(GridInput& gridInput);

    // One turn. While it evaluates, there are more points to aim at.
    void SetUpNewShot();
    bool IsEvaluating() const { return m_isEvaluating; }
    engine::Vec2 GetNextAimDirection();
    void AddToPossibleShot(engine::Vec2 aim) { m_possibleShots.push_back(aim); }
    // Only if it takes away more than the best one so far.
    void StoreBestShot(engine::Vec2 aim, int groupSize, TileObjectType shotType);
    // Empty when no shot takes anything away.
    TileObjectType GetBestShotType() const { return m_bestShotType; }
    engine::Vec2 RandomShotFromPossibleShots();
    engine::Vec2 GetRandomDirection();
    // It knows what to shoot, and waits for the right bubble.
    bool IsShotCalculated() const { return m_isShotCalculated; }
    void SetShotCalculated(bool isCalculated) { m_isShotCalculated = isCalculated; }

    const BotLevelLog& GetCurrentLevelLog() const { return m_currentLevelLog; }
    // Which level it is.
    void CollectLevelBaseData();
    void AddLevelData(const engine::OrderedMap<std::string, std::string>& data);
    // Puts the level's log to those that the summary shows.
    void StoreCurrentLogs();
    void NewLevelLog() { m_currentLevelLog = {}; }
    int GetLogCount() const { return static_cast<int>(m_levelLogs.size()); }
    // The number in the saga of the level that it plays next.
    int NextLevel();
    void WriteFinalLogs() const;

private:
    void Note(const std::string& key, const std::string& value) { m_currentLevelLog.data[key] = value; }
    void NoteErrors();
    // Whether the bubbles that can be shot make sense on this grid.
    void ValidateShootableBubbles();
    void ReportError(const std::string& error);
    void PostSummary(const std::string& summary) const;

    GameManager* m_gameManager = nullptr;
    const GameStateObject* m_gameState = nullptr;
    const IChapterDatabase* m_chapterDatabase = nullptr;
    const Orvel* m_orvel = nullptr;
    BotSetup m_setup;
    engine::Ref<GridInput> m_gridInput;
    int m_levelNumber = 0;

    bool m_isEvaluating = false;
    bool m_isShotCalculated = false;
    float m_aimPosX = 0;
    std::vector<engine::Vec2> m_possibleShots;
    int m_bestShotGroupSize = 0;
    TileObjectType m_bestShotType = TileObjectType::Empty;
    // Bubbles in the catapult that were found on the grid, or complained about.
    std::set<TileObjectType> m_validatedShots;

    BotLevelLog m_currentLevelLog;
    std::vector<BotLevelLog> m_levelLogs;
};

}
