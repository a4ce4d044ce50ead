#include "engine/core/Json.h"
#include "tests/Folders.h"
#include <boost/json.hpp>
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <map>
#include <regex>

namespace fs = std::filesystem;

namespace {

// The sounds that a file names. One that ends in / or _ is only the beginning of several names.
void FindSounds(const fs::path& file, std::map<std::string, fs::path>& sounds)
{
    static const std::regex NAME("\"((?:sfx|music|ambience|tavrel)/\\w[\\w/]*[^\\W_])\"");
    std::ifstream stream(file);
    const std::string text{std::istreambuf_iterator<char>(stream), {}};
    for (std::sregex_iterator found(text.begin(), text.end(), NAME); found != std::sregex_iterator(); found++)
        sounds.emplace((*found)[1].str(), file);
}

}

// A wrong name is only a line in the log, and silence; so is a recording that nobody asks for.
TEST(Content, EverySoundExistsAndIsHeard)
{
    const boost::json::value file = engine::ReadJsonFile(CONTENT_FOLDER + "/sound/events.json");
    const boost::json::object& events = file.get_object();
    std::map<std::string, fs::path> sounds;
    for (const char* folder : {"/../src", "/templates", "/clips", "/sequences", "/balance", "/tile-views"})
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(CONTENT_FOLDER + folder))
            if (entry.is_regular_file())
                FindSounds(entry.path(), sounds);
    for (const auto& [name, place] : sounds)
        EXPECT_TRUE(events.contains(name)) << place << " names " << name << ", which events.json does not have";
    for (const auto& [name, event] : events)
        EXPECT_TRUE(!name.starts_with("sfx/") || sounds.contains(name)) << name << " is never heard";
}
