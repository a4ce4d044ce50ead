/*
 * Turns level names into file paths in one folder and back again, and leaves the parsing to
 * LevelBuilder.
 */
#include "services/levels/LevelResources.h"
#include "engine/core/Files.h"
#include "puzzle/level/LevelBuilder.h"

namespace zarn {

namespace {

constexpr std::string_view SUFFIX = ".level";

}

LevelResources::LevelResources(std::string folder)
    : m_folder(std::move(folder))
{
}

std::vector<std::string> LevelResources::GetNames() const
{
    std::vector<std::string> names;
    // Files with another ending are skipped, and the suffix is cut off: "bonus.level" gives
    // "bonus", which LoadLevelFromResources accepts.
    for (const std::string& file : engine::ListFiles(m_folder))
        if (file.ends_with(SUFFIX))
            names.push_back(file.substr(0, file.size() - SUFFIX.size()));
    return names;
}

std::optional<Level> LevelResources::LoadLevelFromResources(std::string_view name) const
{
    return LevelBuilder::LoadLevelFromFile(m_folder + "/" + std::string(name) + std::string(SUFFIX));
}

}
