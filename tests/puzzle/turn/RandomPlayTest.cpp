/*
 * Plays random levels with random shots and demands that two players with the same seed leave
 * exactly the same event log. RandomLevel fills a LevelData, and RandomPlayer loads it, picks
 * characters and then shoots, hammers or launches a booster for up to 30 rounds. Both draw from
 * the player's one generator, so the seed fixes the levels as well as the moves, and one draw more
 * or less shifts all that follow. A level that does not load, or an object no longer found at its
 * own cell, ends the test with an exception.
 */
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "foundation/signals/ExtraTurnSource.h"
#include "puzzle/boosters/IChargingBooster.h"
#include "puzzle/level/LevelBuilder.h"
#include "puzzle/level/LevelData.h"
#include "puzzle/level/TileDataEncoder.h"
#include "puzzle/tiles/TileTypeEncoder.h"
#include "tests/puzzle/EventLog.h"
#include "tests/puzzle/PlayedLevel.h"
#include <gmock/gmock.h>
#include <set>

namespace zarn {
namespace {

using enum TileObjectType;

// Draws level files from everything that they can hold.
class RandomLevel {
public:
    // The height comes first because positions are drawn from it. Then the conveyor and the groups
    // take their cells, and the loose tiles fill what is left.
    explicit RandomLevel(engine::Random& random)
        : m_random(random)
    {
        // Most levels have a goal that is out of reach, so that they are played to the last tile.
        static constexpr std::array OBJECTIVES{LevelObjectiveType::ScoreLimit, LevelObjectiveType::ScoreLimit, LevelObjectiveType::PopAllBubbles,
            LevelObjectiveType::OpenAllLocks, LevelObjectiveType::DefeatEnemies};
        m_data.moveLimit = 5;
        m_data.levelObjectiveType = random.Pick(OBJECTIVES);
        m_data.scrollLocks = {LockObjectiveType::CollectKeys, LockObjectiveType::DefeatEnemies};
        m_data.stars.oneStarScore = 1000000;
        m_data.segmentData.height = random.Range(5, 16);
        // Each row gets WIDTH entries, even if GetRowWidth is smaller for it. Cells without a
        // loose tile keep the initial value.
        m_data.segmentData.tileData.resize(static_cast<std::size_t>(m_data.segmentData.height * Level::WIDTH));

        AddConveyor();
        for (const TileObjectType type : {PortalColor1, PortalColor2, LaserGateColor2, RubberWire4, StoneRubberWire})
            AddGroup(type);
        for (int y = 0; y < m_data.segmentData.height; y++)
            for (int x = 0; x < GameGrid::GetRowWidth(y, Level::WIDTH); x++)
                AddTile({x, y});
    }

    const LevelData& GetData() const { return m_data; }

private:
    void AddConveyor()
    {
        const IntVec2 start{m_random.Range(0, 5), m_random.Range(0, m_data.segmentData.height)};
        std::vector<StoredTile> pieces;
        for (int i = 0; i < 6; i++)
            pieces.push_back(Store(ConveyorPortal, start + IntVec2{i, 0}, i == 0 || i == 5 ? 0 : 1));
        m_data.segmentData.groupData.push_back({.tiles = pieces});
        // Only the two ends are reserved. With a start of {2, 3} these are x = 2 and x = 7, while
        // other objects may still be placed on the pieces from 3 to 6.
        m_taken.insert({start, start + IntVec2{5, 0}});
    }

    // Makes up to three tries. A try that hits a taken cell is dropped and not repeated, so a
    // group can come out smaller or empty, and it is stored even then.
    void AddGroup(TileObjectType type)
    {
        StoredGroup group;
        for (int i = m_random.Range(0, 4); i > 0; i--) {
            // The row has to be drawn before the column, since its width limits x.
            const int y = m_random.Range(0, m_data.segmentData.height);
            const IntVec2 pos{m_random.Range(0, GameGrid::GetRowWidth(y, Level::WIDTH)), y};
            if (m_taken.insert(pos).second)
                group.tiles.push_back(Store(type, pos, 0));
        }
        m_data.segmentData.groupData.push_back(group);
    }

    void AddTile(IntVec2 pos)
    {
        static const std::vector<TileObjectType> TYPES = ListTypes();
        const TileObjectType type = m_random.Chance(0.5F) ? static_cast<TileObjectType>(m_random.Range(1, 6)) : m_random.Pick(TYPES);
        const IntVec2 next = pos + IntVec2{1, 0};
        // An object two cells wide needs its right neighbor inside the row and free. Rows are
        // filled from left to right, so that cell can only be taken by a conveyor end or a group.
        const bool fits = !IsMultiTileType(type) || (next.x < GameGrid::GetRowWidth(pos.y, Level::WIDTH) && !m_taken.contains(next));
        // The insert comes last because it reserves the cell, which must happen only if a tile
        // really goes there.
        if (!fits || m_random.Chance(0.15F) || !m_taken.insert(pos).second)
            return;
        // If a wide tile lies at {3, 2}, the later call for {4, 2} finds its cell taken and leaves
        // it alone.
        if (IsMultiTileType(type))
            m_taken.insert(next);
        m_data.segmentData.tileData[static_cast<std::size_t>(pos.y * Level::WIDTH + pos.x)]
            = TileDataEncoder::Encode({.type = type, .variant = m_random.Range(0, 2)});
    }

    // Lists the types that may lie loose in a level. ConveyorPortal is left out because
    // AddConveyor places it as a group.
    static std::vector<TileObjectType> ListTypes()
    {
        std::vector<TileObjectType> types;
        for (int i = 1; i < TILE_TYPE_COUNT; i++)
            if (const auto type = static_cast<TileObjectType>(i); GetInfo(type).storedCode != TileTypeInfo::NOT_STORED && !IsAnyType(type)
                && !IsTirloBooster(type) && type != ConveyorPortal && type != MaxValue)
                types.push_back(type);
        return types;
    }

    static StoredTile Store(TileObjectType type, IntVec2 pos, int variant)
    {
        return {.x = pos.x, .y = pos.y, .variant = variant, .tileObjectType = TileTypeEncoder::Encode(type)};
    }

    // Belongs to the player, whose draws continue where the level's ended.
    engine::Random& m_random;
    LevelData m_data;
    // Ordered by row and then column. The comparison covers both coordinates, so two positions
    // count as equal only if they are the same cell.
    std::set<IntVec2, decltype([](IntVec2 a, IntVec2 b) { return std::pair(a.y, a.x) < std::pair(b.y, b.x); })> m_taken;
};

// Plays without any sense, but within the rules.
class RandomPlayer {
public:
    explicit RandomPlayer(std::uint64_t seed)
        : m_random(seed)
    {
    }

    void PlayLevel()
    {
        const std::optional<Level> level = LevelBuilder::LoadLevel(RandomLevel(m_random).GetData(), "random");
        if (!level)
            throw std::logic_error("a random level was refused");
        GameData data{.engineConfig = MakeEngineConfig()};
        data.engineConfig.FireworkRocketConfig.explosionPattern = ExplosionStyle::radius_1_0;
        data.bonusConfig.GoalSpawnHeights = {3, 6};
        PlayedLevel played(*level, data);
        played.logic->SetCharacters(PickCharacters());
        // The log starts only after the characters are set. It belongs to the player and runs on
        // through all levels.
        played.logic->GetEvents().AddHandler(m_log);
        m_isAiming = m_random.Chance(0.5F);
        // The limit matters because PlayTurn buys new moves when they run out, so a level with a
        // goal out of reach would not end by itself.
        for (int i = 0; i < 30 && !played.logic->IsGameCompleted(); i++) {
            PlayTurn(played);
            // After each round, a living object that does not float has to be what the grid
            // returns for its position. Otherwise the grid and the object disagree about where it
            // is.
            for (const TileObject* t : played.logic->GetGrid().GetTileObjects())
                if (t->IsAlive() && !t->IsFloatingOverGrid() && played.logic->GetGrid().GetTileObjectAtPosition(t->GetTilePos()) != t)
                    throw std::logic_error("something has lost its cell " + t->GetTilePos().ToString());
        }
    }

    int GetShots() const { return m_shots; }
    const std::string& GetLog() const { return m_log.GetText(); }

private:
    void PlayTurn(PlayedLevel& level)
    {
        const GameGrid& grid = level.logic->GetGrid();
        if (level.logic->IsOutOfTurns())
            level.logic->ContinueFailedGameWithNewMoves(5, ExtraTurnSource::GemsWhenOutOfMoves);
        // Does not replace the shot: after the booster's turn the method goes on, so one call can
        // play two turns.
        if (IChargingBooster& grob = level.logic->GetGrobBooster(); grob.IsReady() && grob.CanShoot(*level.logic)) {
            level.logic->LaunchGrobBooster();
            level.FinishTurn();
        }
        // Drawn after the booster, so that the height is the current one.
        const int y = m_random.Range(0, grid.GetHeight());
        const IntVec2 cell{m_random.Range(0, grid.GetRowWidth(y)), y};
        // A bubble can only end in an empty cell, so an occupied one gets the hammer instead. This
        // does not count as a shot.
        if (grid.GetTileObjectAtPosition(cell)) {
            level.HitWithHammer(cell);
            return;
        }
        static constexpr std::array SHOTS{BubbleColor1, BubbleColor2, BubbleColor3, BubbleColor4, BubbleColor5, RainbowBubble, BoosterShot1,
            BoosterShot2, BoosterShot3, BoosterShot4, BoosterShot5, BoosterShot6, BoosterShot7};
        if (m_isAiming)
            level.ShootAt(m_random.Pick(SHOTS), cell);
        else
            level.Shoot(m_random.Pick(SHOTS), cell, MeetSomething(grid), m_random.Chance(0.2F) ? Modifiers::KaldoBooster : Modifiers::None);
        m_shots++;
    }

    LevelCharacters PickCharacters()
    {
        ChargingBoosterConfig booster;
        booster.ChargeThreshold = 5;
        booster.ShotCount = 3;
        booster.BlastRadius = 1;
        booster.ExplosionStyle = ExplosionStyle::radius_1_5;
        booster.ExplosionStyleSecondary = ExplosionStyle::radius_1_0;
        booster.replacesPriority = {BubbleColor1, BubbleColor2, BubbleColor3};
        booster.replacesFallback = {Wood, Stone2x1, MovingEnemy, RotatingWheel};
        // Draws from the enum's numbers, so a character inserted between these two would join the
        // draw.
        const auto grob
            = static_cast<CharacterType>(m_random.Range(static_cast<int>(CharacterType::GrobTolk), static_cast<int>(CharacterType::GrobVorrik)));
        return {.left = {CharacterType::TirloKavu, booster}, .right = {grob, booster}, .tolk = {}};
    }

    // Makes up a path with at most one event, on an object from anywhere in the grid. Collectibles
    // and rubber wires get the event that belongs to them, and other objects get one of four at
    // random. An empty grid returns early, as there is nothing to pick from.
    std::vector<PathPoint> MeetSomething(const GameGrid& grid)
    {
        if (grid.GetTileObjects().empty())
            return {};
        TileObject* t = m_random.Pick(grid.GetTileObjects());
        if (t->GetTileObjectType() == FloatingCollectible)
            return {{.pathEvent = PathEvent::CollectItem, .collisionObject = t}};
        if (IsRubberWire(t->GetTileObjectType()))
            return {{.pathEvent = PathEvent::SnapRubberWire, .collisionObject = t}};
        static constexpr std::array EVENTS{
            PathEvent::Bounce, PathEvent::DealDamagePassing, PathEvent::DealSecondaryTirloExplosion, PathEvent::FlyOver};
        return {{.pathEvent = m_random.Pick(EVENTS), .collisionObject = t}};
    }

    engine::Random m_random;
    EventLog m_log;
    // In every second level the shots fly by the rules; in the others they meet what they never would.
    bool m_isAiming = false;
    int m_shots = 0;
};

TEST(RandomPlay, RepeatsAThousandShotsExactly)
{
    // Has to be a named object to last until the end of the test.
    const engine::LogCapture quiet;
    RandomPlayer first(7);
    RandomPlayer second(7);
    // Both play the same number of levels, and the last one is played out even if it passes 1000
    // shots. They take turns in one process, so state kept outside the players can also make the
    // logs differ.
    while (first.GetShots() < 1000) {
        first.PlayLevel();
        second.PlayLevel();
    }
    EXPECT_EQ(first.GetLog(), second.GetLog());
}

}
}
