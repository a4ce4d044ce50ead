#pragma once
#include "puzzle/level/Level.h"
#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace zarn {

class GameGrid;
class ITileObjectFactory;
struct LevelData;
struct LevelSegmentData;

// Turns a stored level into one that can be played. Levels come over the network, so everything in them is checked here, and nothing
// later.
namespace LevelBuilder {

// Taller pieces are refused: the longest chain of explosions must end within a phone's memory.
inline constexpr int MAX_HEIGHT = 200;

// None for a bad level; the log tells by this name what is wrong with it.
std::optional<Level> LoadLevel(const LevelData& data, std::string_view name);
// Puts short pieces under each other, the first one at the top.
std::optional<Level> LoadLevelFromSegments(std::span<const LevelSegmentData> segments, int turns, std::string_view name);
// None also for a file that cannot be read. Throws a JsonError when it holds no level data.
std::optional<Level> LoadLevelFromFile(const std::string& path);

void SetupGrid(GameGrid& grid, const Level& level, ITileObjectFactory& factory);

}

}
