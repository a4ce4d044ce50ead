#include "engine/core/Enumeration.h"
#include "puzzle/goals/LevelObjective.h"
#include "puzzle/level/LevelBuilder.h"
#include "tests/Folders.h"
#include "tests/puzzle/PlayedLevel.h"
#include <filesystem>
#include <gmock/gmock.h>
#include <set>

namespace zarn {
namespace {

std::vector<std::filesystem::path> ListLevels()
{
    std::vector<std::filesystem::path> levels;
    for (const auto& entry : std::filesystem::directory_iterator(CONTENT_FOLDER + "/levels"))
        if (entry.path().extension() == ".level")
            levels.push_back(entry.path());
    return levels;
}

// A player who has done nothing yet should find every level as it was drawn, and something to do in it.
TEST(Levels, BeginWholeAndUnwon)
{
    const GameData gameData = GameData::Load(CONTENT_FOLDER + "/balance");
    for (const std::filesystem::path& path : ListLevels()) {
        SCOPED_TRACE(path.stem());
        const std::optional<Level> level = LevelBuilder::LoadLevelFromFile(path.string());
        ASSERT_TRUE(level);
        EXPECT_GT(level->turns, 0);
        EXPECT_TRUE(level->stars.IsValid());

        PlayedLevel played(*level, gameData);
        const std::string before = played.Draw();
        EXPECT_FALSE(played.logic->GetWinCondition().IsGameWon());
        played.logic->RoundEnd();
        EXPECT_EQ(played.Draw(), before) << "something hangs on nothing";
    }
}

// So that whoever changes how a tile looks or behaves finds a level that shows it.
TEST(Levels, HoldEveryTile)
{
    using enum TileObjectType;
    std::set<TileObjectType> missing;
    for (int i = 0; i < TILE_TYPE_COUNT; i++) {
        const auto type = static_cast<TileObjectType>(i);
        const bool isStored = GetInfo(type).storedCode != TileTypeInfo::NOT_STORED;
        if (isStored && type != Empty && !IsAnyType(type) && !IsTirloBooster(type) && type != GroupObject && type != MaxValue)
            missing.insert(type);
    }
    for (const std::filesystem::path& path : ListLevels()) {
        const std::optional<Level> level = LevelBuilder::LoadLevelFromFile(path.string());
        ASSERT_TRUE(level);
        for (const TileObjectSpec& tile : level->tiles)
            missing.erase(tile.type);
    }

    std::vector<std::string> names;
    for (const TileObjectType type : missing)
        names.emplace_back(engine::GetEnumeratorName(type));
    EXPECT_THAT(names, testing::IsEmpty());
}

}
}
