/*
 * Paints a red square through a driver without framebuffer objects and expects the screen to show
 * it.
 */
#include "TestScreen.h"
#include <cstdlib>
#include <gtest/gtest.h>

namespace engine {

TEST(ScreenTest, DoesWithoutACardThatCannotDrawIntoTextures)
{
    const auto paint = [] {
        // The driver reads it once in a process.
        setenv("MESA_EXTENSION_OVERRIDE", "-GL_ARB_framebuffer_object -GL_EXT_framebuffer_object", 1);
        TestScreen screen;
        const Color red{1, 0, 0, 1};
        screen.GetPainter().DrawPlain(TestScreen::CANVAS, Rect::Around({}, {100, 100}), {.color = red});
        screen.Photograph();
        return screen.At({}) == red;
    };
    // This style starts the program anew for the child, whose driver has not read the variable
    // yet.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    EXPECT_EXIT(std::exit(paint() ? 0 : 1), testing::ExitedWithCode(0), "");
}

}
