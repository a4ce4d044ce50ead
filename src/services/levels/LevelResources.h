#pragma once
#include "puzzle/level/Level.h"
#include <optional>

namespace zarn {

// The levels that come with the game, one file each.
class LevelResources {
public:
    explicit LevelResources(std::string folder);

    // Sorted.
    std::vector<std::string> GetNames() const;
    // None for a bad level, or when there is none of that name; the log tells why.
    std::optional<Level> LoadLevelFromResources(std::string_view name) const;

private:
    std::string m_folder;
};

}
