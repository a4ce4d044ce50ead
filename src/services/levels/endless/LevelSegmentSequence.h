#pragma once
#include "engine/core/Describe.h"
#include <optional>
#include <string>
#include <vector>

namespace zarn {

// Pieces that an endless level begins with, in the order in which the player meets them.
struct LevelSegmentSequence {
    // Such as "easy/level_003-6".
    std::vector<std::string> segments = {};

    // None, with an error in the log, when there is no good sequence of that name. The folder is the one that the build makes of all levels.
    static std::optional<LevelSegmentSequence> FromFile(const std::string& levelDataFolder, const std::string& name);
};
BOOST_DESCRIBE_STRUCT(LevelSegmentSequence, (), (segments))

}
