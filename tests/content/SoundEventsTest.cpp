#include "engine/core/Json.h"
#include "tests/Folders.h"
#include <filesystem>
#include <fstream>
#include <gtest/gtest.h>
#include <regex>

namespace fs = std::filesystem;

namespace {

// The sounds that a file names. One that ends in / or _ is only the beginning of several names.
void ExpectSounds(const fs::path& file, const boost::json::object& events)
{
    static const std::regex NAME("\"((?:sfx|music|ambience|tavrel)/\\w[\\w/]*[^\\W_])\"");
    std::ifstream stream(file);
    const std::string text{std::istreambuf_iterator<char>(stream), {}};
    for (std::sregex_iterator found(text.begin(), text.end(), NAME); found != std::sregex_iterator(); found++)
        EXPECT_TRUE(events.contains((*found)[1].str())) << file << " names " << (*found)[1] << ", which events.json does not have";
}

}

// A wrong name is only a line in the log, and silence.
TEST(Content, EverySoundThatIsNamedExists)
{
    const boost::json::value events = engine::ReadJsonFile(CONTENT_FOLDER + "/sound/events.json");
    for (const char* folder : {"/../src", "/templates", "/clips", "/sequences", "/balance", "/tile-views"})
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(CONTENT_FOLDER + folder))
            if (entry.is_regular_file())
                ExpectSounds(entry.path(), events.get_object());
}
