#pragma once
#include "puzzle/level/Level.h"
#include "puzzle/level/LevelData.h"
#include <optional>
#include <span>

namespace zarn {

class IGameRandom;
class LevelSegmentDatabase;
struct EngineConfig;

// Levels that nobody has drawn: they are put together from short pieces, easy ones at the bottom, where the player begins, and hard ones at
// the top. They have no goal; whoever lets them be played gives them one.
namespace InfiniteLevel {

// Below the folder that the build makes of all levels.
inline constexpr const char* SegPath = "/LevelSegments";
// Of an ordinary endless level.
inline constexpr int TotalSegmentsCount = 90;

// The pieces of one difficulty that came with the game, named as in "easy/level_003-6". The folder is the one that the build makes of
// all levels.
std::vector<LevelSegmentData> LoadAllSegments(const std::string& levelDataFolder, const std::string& subfolder);
// None, with an error in the log, when there is no good piece of that name.
std::optional<LevelSegmentData> SegmentFromResource(const std::string& levelDataFolder, const std::string& name);
// By the whole name of its file. Throws a JsonError instead.
LevelSegmentData SegmentFromFile(const std::string& levelDataFolder, const std::string& name);

// What the player meets on the way up: the chosen pieces, then as many of each difficulty as the configuration says. Pieces may repeat.
std::optional<Level> FillLevelWithRandomSegments(const LevelSegmentDatabase& database, std::span<const char* const> allowedTags,
    std::vector<LevelSegmentData> chosen, const EngineConfig& engineConfig, IGameRandom& random);

// For development.
std::optional<Level> LoadFakeInfiniteTestLevel(
    const LevelSegmentDatabase& database, std::span<const char* const> allowedTags, const EngineConfig& engineConfig, IGameRandom& random);
// Begins with the pieces of a LevelSegmentSequence.
std::optional<Level> LoadInfiniteTestLevelFromSequence(const std::string& sequenceName, const LevelSegmentDatabase& database,
    std::span<const char* const> allowedTags, const EngineConfig& engineConfig, IGameRandom& random);

}

}
