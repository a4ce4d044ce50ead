/*
 * Fills in the steps that GameLogic leaves to the game: boosters, goal spawners, scroll locks and
 * the condition for winning. Their order matters, because MakeObjective counts its targets on the
 * grid as it stands and takes the locks from m_scrollLockProgress. Spawners therefore have to be
 * converted, and locks set up, before SetupLevelWinCondition. The lock progress made here is also
 * what TurnResolution consults to decide whether a lock may open.
 */
#include "puzzle/turn/ZarnGameLogic.h"
#include "engine/core/Enumeration.h"
#include "engine/core/Log.h"
#include "puzzle/boosters/ChargingBoosterTirlo.h"
#include "puzzle/boosters/MockBooster.h"
#include "puzzle/boosters/grobs/GrobBoosters.h"
#include "puzzle/config/GameData.h"
#include "puzzle/goals/ScrollLockProgress.h"
#include "puzzle/goals/ZarnLevelWinCondition.h"
#include "puzzle/objects/TileObjectFactory.h"
#include "puzzle/objects/blocks/ScrollLockTileObject.h"
#include "puzzle/shot/ZarnShotPathCalculator.h"
#include "puzzle/tiles/TileObjectTypeExtensions.h"
#include <algorithm>

namespace zarn {

namespace {

// So many rows fall when their lock opens.
constexpr int ROWS_OF_A_LOCK = 11;

// The test sees the type alone, so an object counts whatever its health or state.
int CountObjects(const GameGrid& grid, const DisposeObjectTypeObjective::Test& test)
{
    return static_cast<int>(std::ranges::count_if(grid.GetTileObjects(), test, &TileObject::GetTileObjectType));
}

}

// The factory gets Tolk's level here, and SetCharacters does not pass it a new one later. The path
// calculator is set in the body because it takes this object, whose base has to exist first.
ZarnGameLogic::ZarnGameLogic(
    const Level& level, const GameData& gameData, const LevelCharacters& characters, const Surroundings& surroundings, GameMode mode)
    : GameLogic(level, gameData.engineConfig,
        std::make_unique<TileObjectFactory>(gameData.engineConfig, level.numRandomGroupsUsed, surroundings.random, characters.tolk), surroundings)
    , m_gameData(gameData)
    , m_characters(characters)
    , m_mode(mode)
{
    SetShotPathCalculator(std::make_unique<ZarnShotPathCalculator>(gameData.engineConfig, *this));
}

// Defined here because the header merely declares ScrollLockProgress, and unique_ptr needs the
// whole type to delete it.
ZarnGameLogic::~ZarnGameLogic() = default;

void ZarnGameLogic::SetCharacters(const LevelCharacters& characters)
{
    // Stored first, as SetupBoosters reads the characters from the member.
    m_characters = characters;
    SetupBoosters();
}

void ZarnGameLogic::SetupBoosters()
{
    const ChargingBoosterConfig& left = m_characters.left.boosterConfig;
    // A level without a shooter still gets a booster object, so that place is filled either way.
    if (m_characters.left.type == CharacterType::None)
        SetTirloBooster(std::make_unique<MockBooster>(), left.DamagePerShot);
    else
        SetTirloBooster(std::make_unique<ChargingBoosterTirlo>(left, *this), left.DamagePerShot);
    SetGrobBooster(m_characters.right.type, m_characters.right.boosterConfig);
}

void ZarnGameLogic::SetGrobBooster(CharacterType grob, const ChargingBoosterConfig& config)
{
    // The base's name has to be spelled out, as this overload hides it. m_characters is left
    // alone, so the next SetupBoosters brings back the right character's own booster.
    GameLogic::SetGrobBooster(GrobBoosters::Create(grob, config, *this));
}

void ZarnGameLogic::ConvertGoalSpawners()
{
    GameGrid& grid = GetGrid();
    const TileObjectGroup* group = grid.FindTileObjectGroup(GameGrid::GoalSpawnerGroup);
    if (!group)
        return;
    const std::vector<int>& heights = m_gameData.bonusConfig.GoalSpawnHeights;
    // A copy, so that removing objects from the grid cannot disturb the walk.
    const std::vector<TileObject*> spawners = group->GetObjects();
    std::size_t goals = 0;
    for (auto spawner = spawners.rbegin(); spawner != spawners.rend(); spawner++) {
        // Walks from the group's last spawner to its first, and each goal made moves on to the
        // next height. With 50 rows and heights 10 and 20, row 45 (5 up) becomes a collectible,
        // row 38 (12) a goal, row 35 (15) a collectible and row 28 (22) a goal. Once the heights
        // are used up, the rest become collectibles.
        const bool isGoal = goals < heights.size() && grid.GetHeight() - (*spawner)->GetTileY() > heights[goals];
        goals += isGoal ? 1 : 0;
        grid.RemoveTileObject(**spawner);
        GetTileObjectFactory().CreateTileObject({.type = isGoal ? TileObjectType::Goal : TileObjectType::FloatingCollectible,
                                                    .pos = (*spawner)->GetTilePos(),
                                                    .modifier = (*spawner)->GetModifier()},
            grid);
    }
    grid.RemoveTileObjectGroup(GameGrid::GoalSpawnerGroup);
}

void ZarnGameLogic::SetupScrollLocks()
{
    const std::vector<TileObject*>& locks = GetGrid().GetScrollLocks();
    const std::vector<LockObjectiveType>& objectives = GetCurrentLevel().scrollLocks;
    const LevelObjectiveType levelObjective = GetCurrentLevel().levelObjectiveType;
    // Locks that get no progress here or below do not block the level: OpenScrollLocks opens them
    // when their turn comes.
    if (levelObjective != LevelObjectiveType::OpenAllLocks && !locks.empty()) {
        engine::LogError("Scroll locks found on " + std::string(engine::GetEnumeratorName(levelObjective)) + " level. Please use "
            + std::string(engine::GetEnumeratorName(LevelObjectiveType::OpenAllLocks)) + " objective type.");
        return;
    }
    for (std::size_t i = 0; i < locks.size(); i++) {
        if (i >= objectives.size()) {
            engine::LogError("Scroll lock " + std::to_string(i) + " does not have objective");
            continue;
        }
        const int row = locks[i]->GetTileY();
        // Held by unique_ptr so that the address given to the lock stays good while the vector
        // grows.
        ScrollLockProgress& progress = *m_scrollLockProgress.emplace_back(std::make_unique<ScrollLockProgress>(objectives[i], static_cast<int>(i)));
        // A lock in row 20 has rows 21 to 31.
        progress.SetRows(row + 1, row + ROWS_OF_A_LOCK);
        // Targets are sought as far as the next lock's row, or the last row of the grid. This
        // expects the locks in order from top to bottom.
        progress.FindTargets(GetGrid(), i + 1 < locks.size() ? locks[i + 1]->GetTileY() : GetGrid().GetHeight() - 1);
        locks[i]->AsScrollLock()->SetProgress(&progress);
    }
}

std::unique_ptr<LevelWinCondition> ZarnGameLogic::SetupLevelWinCondition()
{
    auto winCondition = std::make_unique<ZarnLevelWinCondition>(GetCurrentLevel(), m_gameData, *this);
    std::unique_ptr<LevelObjective> objective = MakeObjective();
    // Has to be read before the objective is moved away in the next step.
    m_minGoalsRequiredToPass = GetCurrentLevel().levelObjectiveType == LevelObjectiveType::ScoreLimit ? 0 : objective->GetTarget();
    winCondition->AddObjective(std::move(objective));
    return winCondition;
}

std::unique_ptr<LevelObjective> ZarnGameLogic::MakeObjective()
{
    const auto disposeAll = [this](const DisposeObjectTypeObjective::Test& test) {
        return std::make_unique<DisposeObjectTypeObjective>(test, CountObjects(GetGrid(), test));
    };
    switch (GetCurrentLevel().levelObjectiveType) {
    case LevelObjectiveType::PopAllBubbles:
        return std::make_unique<PopAllBubblesObjective>(CountObjects(GetGrid(), PopAllBubblesObjective::IsGoalType), GetSignals());
    case LevelObjectiveType::CollectAllCollectibles: {
        auto objective = disposeAll([](TileObjectType type) { return type == TileObjectType::FloatingCollectible; });
        objective->UseBasicCollectionAnimation(GetSignals());
        return objective;
    }
    case LevelObjectiveType::DefeatEnemies:
        return disposeAll(IsEnemyType);
    case LevelObjectiveType::ScoreLimit:
        return std::make_unique<ScoreLimitObjective>(GetCurrentLevel().stars.oneStarScore);
    case LevelObjectiveType::OpenAllLocks: {
        std::vector<ScrollLockProgress*> locks;
        // The objective gets bare pointers, and ownership stays with this class. Locks that were
        // skipped for lack of an objective are not among them.
        for (const auto& progress : m_scrollLockProgress)
            locks.push_back(progress.get());
        return std::make_unique<OpenAllLocksObjective>(std::move(locks));
    }
    default:
        return disposeAll([](TileObjectType type) { return type == TileObjectType::Goal; });
    }
}

}
