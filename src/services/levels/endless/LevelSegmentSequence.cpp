/*
 * Reads the named sequence from its JSON file below the level data folder, and turns a standard
 * exception on the way into a logged error and an empty result.
 */
#include "services/levels/endless/LevelSegmentSequence.h"
#include "engine/core/Log.h"
#include "engine/core/RecordCode.h"

template struct engine::Record<zarn::LevelSegmentSequence>;

namespace zarn {

std::optional<LevelSegmentSequence> LevelSegmentSequence::FromFile(const std::string& levelDataFolder, const std::string& name)
{
    try {
        return engine::Record<LevelSegmentSequence>::ReadFile(levelDataFolder + "/LevelSegmentSequences/" + name + ".json");
    } catch (const std::exception& error) {
        engine::LogError("Can't load segment " + name + ": " + error.what());
        return std::nullopt;
    }
}

}
