/*
 * Reads the saga's levels from their archive and the samples from a folder, and checks them as a
 * whole. One test looks at each level before the first shot, one compares the first appearance of
 * a feature with the level whose button announces it, and one looks for tile types that no level
 * holds. All three start from ReadLevels, which reports a level that cannot be built as a failure
 * and leaves it out, so that the others are still checked.
 */
#include "engine/core/Enumeration.h"
#include "engine/core/Files.h"
#include "engine/core/Record.h"
#include "puzzle/goals/LevelObjective.h"
#include "puzzle/level/LevelBuilder.h"
#include "puzzle/level/LevelData.h"
#include "services/ZipArchive.h"
#include "services/config/RemoteAppConfigData.h"
#include "services/levels/LevelInfoConfig.h"
#include "services/levels/LevelResources.h"
#include "tests/Folders.h"
#include "tests/puzzle/PlayedLevel.h"
#include <gmock/gmock.h>
#include <set>

namespace zarn {
namespace {

const std::string LEVEL_DATA = CONTENT_FOLDER + "/LevelData";

// Those of the saga, and the samples.
std::map<std::string, Level> ReadLevels()
{
    // Sorted by name, which the search for a feature's first level relies on.
    std::map<std::string, Level> levels;
    // The first level of a name stays: a sample called like a level of the saga would not replace
    // it.
    const auto add = [&levels](const std::string& name, std::optional<Level> level) {
        if (level)
            levels.emplace(name, std::move(*level));
        else
            ADD_FAILURE() << name << " cannot be played; the log says why";
    };
    const auto saga = engine::Record<LevelInfoConfig::LevelPack>::ReadFile(LEVEL_DATA + "/levels_manifest.json");
    const ZipArchive pack(engine::ReadFile(LEVEL_DATA + "/levels.zip").value());
    for (const LevelInfoConfig::Chapter& chapter : saga.chapters)
        for (const LevelInfoConfig::LevelMetaData& known : chapter.levels) {
            // A level that the manifest names but the archive lacks throws here and ends the test,
            // unlike one that is there but cannot be built.
            const auto data = engine::Record<LevelData>::ReadText(pack.Read(known.levelName).value(), known.levelName);
            add(known.levelName, LevelBuilder::LoadLevel(data, known.levelName));
        }
    const LevelResources samples(LEVEL_DATA + "/Levels");
    for (const std::string& name : samples.GetNames())
        add(name, samples.LoadLevelFromResources(name));
    return levels;
}

// A player who has done nothing yet should find every level as it was drawn, and something to do in it.
TEST(Levels, BeginWholeAndUnwon)
{
    const GameData gameData = GameData::Load(CONTENT_FOLDER + "/balance");
    const std::map<std::string, Level> levels = ReadLevels();
    // Without a lower bound, a manifest that lost its chapters would leave the loop little or
    // nothing to check, and the test would pass.
    EXPECT_GE(levels.size(), 120U);
    for (const auto& [name, level] : levels) {
        SCOPED_TRACE(name);
        EXPECT_GT(level.turns, 0);
        EXPECT_TRUE(level.stars.IsValid());

        PlayedLevel played(level, gameData);
        // The picture has to be taken before the round ends, since it is what the board is
        // compared with afterwards.
        const std::string before = played.Draw();
        EXPECT_FALSE(played.logic->GetWinCondition().IsGameWon());
        // Ends a round without a shot. Whatever falls or changes now was not held by anything in
        // the level as drawn, and makes the pictures differ.
        played.logic->RoundEnd();
        EXPECT_EQ(played.Draw(), before) << "something hangs on nothing";
    }
}

// The map promises what is new on a level's button.
TEST(Levels, ShowWhatIsNewWhereTheMapPromisesIt)
{
    using enum TileObjectType;
    // The kinds from one to the other.
    const std::map<std::string, std::pair<TileObjectType, TileObjectType>> kinds{
        {"feat_glass", {Glass, Glass2x1}},
        {"feat_tnt", {TNT, TNT}},
        {"feat_acorn", {FloatingCollectible, FloatingCollectible}},
        {"feat_wood", {Wood, Wood2x1}},
        {"feat_charger", {BoosterChargerA, BoosterChargerB}},
        {"feat_portal", {PortalColor1, PortalColor3}},
        {"feat_ice", {IceBubble1, RandomIceBubble6}},
        {"feat_blast", {HorizontalBlast, VerticalBlast}},
        {"feat_rubber", {Rubber1x1, Rubber2x1}},
        {"feat_beetle", {MovingEnemy, MovingEnemy}},
        {"feat_glue", {GlueBubble1, RandomGlueBubble6}},
        {"feat_turnbonus", {TurnBonus, TurnBonus}},
        {"feat_moth", {FlyingEnemy, FlyingEnemy}},
        {"feat_fuse", {MatchExplodingBubble1, RandomMatchExplodingBubble6}},
        {"feat_wheel", {RotatingWheel, RotatingWheel}},
        {"feat_soap", {SoapBubble, SoapBubble}},
        {"feat_stone", {Stone, Stone2x1}},
        {"feat_lock", {ScrollLock, ScrollLock}},
        {"feat_rubberwire", {RubberWire1, RubberWire6}},
        {"feat_kegbeetle", {ExplodingEnemy, ExplodingEnemy}},
        {"feat_lasergate", {LaserGateColor1, LaserGateColor6}},
        {"feat_colorbomb", {ColorBomb, ColorBomb}},
        {"feat_conveyor", {ConveyorPortal, ConveyorPortal}},
        {"feat_rocket", {FireworkRocket, FireworkRocket}},
    };
    // Keeps the samples out of the search, unless their names begin the same way. The number of
    // the level follows this prefix.
    const std::string SAGA_LEVEL = "level_";
    const std::map<std::string, Level> levels = ReadLevels();
    const auto rules = RemoteAppConfigData::Load(CONTENT_FOLDER + "/balance").gameConfig;
    for (const auto& [sagaLevel, feature] : rules->levelButtonUnlocks) {
        // Buttons can announce other things too, and those have no tile to look for.
        if (!feature.starts_with("feat_"))
            continue;
        // A feature without a row in the table above throws, so a new one needs its kinds added
        // there.
        const auto [first, last] = kinds.at(feature);
        // Levels come in the order of their names, so the first match is the earliest level only
        // while the numbers have leading zeros: level_012 comes after level_009, but level_12
        // would come before level_9. The kinds are compared by their place in the enumeration, so
        // a type put between the two ends of a row counts as that feature.
        const auto found = std::ranges::find_if(levels, [&, first = first, last = last](const auto& level) {
            return level.first.starts_with(SAGA_LEVEL)
                && std::ranges::any_of(level.second.tiles, [&](const TileObjectSpec& tile) { return tile.type >= first && tile.type <= last; });
        });
        // Has to stop the test, because the next line reads the level that was found.
        ASSERT_NE(found, levels.end()) << feature;
        // The leading zeros do no harm: "012" is read as 12.
        EXPECT_EQ(std::stoi(found->first.substr(SAGA_LEVEL.size())), sagaLevel) << feature;
    }
}

// So that whoever changes how a tile looks or behaves finds a level that shows it.
TEST(Levels, HoldEveryTile)
{
    using enum TileObjectType;
    // Begins with all types a level should show, and the levels then strike out what they hold.
    // What is left over is shown nowhere.
    std::set<TileObjectType> missing;
    for (int i = 0; i < TILE_TYPE_COUNT; i++) {
        const auto type = static_cast<TileObjectType>(i);
        const bool isStored = GetInfo(type).storedCode != TileTypeInfo::NOT_STORED;
        // Left out are types without a stored code, and some that have one but are not expected as
        // a tile in a level, such as Empty and the end marker MaxValue.
        if (isStored && type != Empty && !IsAnyType(type) && !IsTirloBooster(type) && type != GroupObject && type != MaxValue)
            missing.insert(type);
    }
    for (const auto& [name, level] : ReadLevels())
        for (const TileObjectSpec& tile : level.tiles)
            missing.erase(tile.type);

    // Names instead of numbers, so that a failure lists all missing types in a readable way at
    // once.
    std::vector<std::string> names;
    for (const TileObjectType type : missing)
        names.emplace_back(engine::GetEnumeratorName(type));
    EXPECT_THAT(names, testing::IsEmpty());
}

}
}
