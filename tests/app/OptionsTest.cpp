/*
 * Checks how command line arguments become Options, and which ones are refused.
 */
#include "app/Options.h"
#include <gtest/gtest.h>
#include <stdexcept>

namespace zarn {
namespace {

TEST(Options, AreReadInAnyOrder)
{
    const Options options = Options::Read({"--tap", "Next", "--size", "1080x1920", "--headless", "--frames", "60", "--tap", "Previous"});
    EXPECT_TRUE(options.headless);
    EXPECT_EQ(options.width, 1080);
    EXPECT_EQ(options.height, 1920);
    EXPECT_EQ(options.frames, 60);
    EXPECT_EQ(options.taps, (std::vector<std::string>{"Next", "Previous"}));
    // Neither a scene nor a level was given, so the default scene stays.
    EXPECT_EQ(options.scene, Options().scene);
}

TEST(Options, ALevelIsPlayedUnlessASceneIsToShowIt)
{
    // A level alone empties the scene's name.
    EXPECT_EQ(Options::Read({"--level", "two-locks"}).scene, "");
    const Options options = Options::Read({"--scene", "shot-path", "--level", "two-locks"});
    EXPECT_EQ(options.level, "two-locks");
    EXPECT_EQ(options.scene, "shot-path");
}

TEST(Options, RefuseWhatMakesNoSense)
{
    using Arguments = std::vector<std::string>;
    // In turn: an unknown name, a missing value, a size without its height, a width of zero, and a
    // number with text behind it.
    for (const Arguments& arguments : {Arguments{"--levle", "two-locks"}, {"--level"}, {"--size", "1080"}, {"--size", "0x960"}, {"--frames", "2s"}}) {
        SCOPED_TRACE(arguments.back());
        EXPECT_THROW(Options::Read(arguments), std::invalid_argument);
    }
}

}
}
